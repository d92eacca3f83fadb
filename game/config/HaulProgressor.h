#pragma once
#include "engine/base/Streams.h"
#include "game/shell/Singleton.h"

// Follows all downloads together, for the loading screens.
class HaulProgressor : public SingletonBehaviour<HaulProgressor> {
 public:
  struct State {
    std::vector<std::string> Names;
    uint64_t TotalDownloadedBytes = 0;
    uint64_t TotalRequiredBytes = 0;
  };

  // While downloads run; then once nothing.
  const Stream<std::optional<State>>& StateObservable() const { return stateSubject; }

 private:
  Subject<std::optional<State>> stateSubject;
};
