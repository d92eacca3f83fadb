#pragma once
#include <string>

#include "engine/base/Living.h"

// What the game asks of the tutorials. Without any, none runs and none waits.
class TutorialController : public Living {
 public:
  virtual ~TutorialController() = default;

  virtual bool IsActive() const { return false; }
  virtual bool IsThisNextWindow(const std::string&) const { return false; }  // whether the running one waits for this window
  virtual bool IsTutorsInQuery() const { return false; }

  static const TutorialController& Current() {
    static const TutorialController none;
    return current ? *current : none;
  }
  static inline Ref<TutorialController> current;
};
