#pragma once
#include "engine/base/Living.h"

// The base of what is asked of a part of the game that comes after whoever asks. That part derives from the interface and makes itself
// `current`; until then the interface's own answers hold, and nothing ever happens in it.
//
//   class IQuests : public Later<IQuests> { ... };
//   if (IQuests::Current().IsQuestFinished(3010)) Open();
template <class T>
class Later : public Living {
 public:
  virtual ~Later() = default;

  static T& Current() {
    static T none;
    return current ? *current : none;
  }
  static inline Ref<T> current;
};
