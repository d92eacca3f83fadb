#pragma once
#include <vector>

// What a folder of the game brings along by itself: components for templates, commands for developers. It is called once, before the
// first scene:
//
//   static const AtStart components([] { ComponentClass::Register<ShopCard>("ShopCard"); });
class AtStart {
 public:
  explicit AtStart(void (*call)()) { All().push_back(call); }

  static void CallAll() {
    for (auto* call : All()) call();
  }

 private:
  static std::vector<void (*)()>& All() {
    static std::vector<void (*)()> all;
    return all;
  }
};
