#pragma once
#include "engine/audio/AudioSource.h"

// A sound that never ends, from here.
class AmbientSound : public AudioSource {
 public:
  void OnEnable() override;

  template <class Fields>
  void Describe(Fields& f) {
    AudioSource::Describe(f);
    f("clip", clipPath);
  }

 private:
  std::string clipPath;
};
