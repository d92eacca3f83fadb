#pragma once
#include "engine/base/Callback.h"

class QuestCompleteWindow {
 public:
  struct Data {
    int questId = 0;
    Callback<> onClose;
  };
  static void AddWindowToQueue(const Data& data) { data.onClose(); }
};
