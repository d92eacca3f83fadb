#pragma once
#include <functional>
#include <memory>

class BaseTutorial;

// Whoever asked doesn't care if it can't be planned; that is only reported.
void StartTutorialAtOnce(const std::function<std::shared_ptr<BaseTutorial>()>& plan);

// A way into the tutorials that others know by name. The script behind it comes from its own file, which fills in the maker:
//
//   static const AtStart script([] { TutorialController::ShowQuest.make = [](int id) { return std::make_shared<ShowQuestTutorial>(id); }; });
template <class... Args>
class TutorialEntry {
 public:
  std::function<std::shared_ptr<BaseTutorial>(Args...)> make;

  // At once, or not at all if another tutorial runs. False as long as there is no such script.
  bool operator()(Args... args) const {
    if (make) StartTutorialAtOnce([&] { return make(args...); });
    return bool(make);
  }
};
