/*
 * Declares the lessons about friends' towns and the step in which the player helps freely. Each
 * lesson's script is laid down in its constructor, so making one reads the state of that moment.
 */
#pragma once
#include "game/features/tutorials/BaseTutorial.h"
#include "game/features/tutorials/steps/MapTutorialStep.h"

class InTimeTutorialController;

// The player helps wherever he likes, as often as he still can.
class TStepHelpInFriendTown : public MapTutorialStep {
 public:
  // Dragging stays on because the player has to look for buildings himself.
  TStepHelpInFriendTown() {
    CanPass = false;
    canDrag = true;
  }

 protected:
  void OnStartStep() override;

 private:
  // maxHelps is set when the step starts; the step is finished once currentHelps reaches it.
  int currentHelps = 0, maxHelps = 0;
};

// Once each, on visits.
class HelpInFriendTownTutorial : public BaseTutorial {
 public:
  HelpInFriendTownTutorial();
};
class ViewRecommendedFriendTown : public BaseTutorial {
 public:
  ViewRecommendedFriendTown();
};
class HelperGoesToNextHelpfulFriend : public BaseTutorial {
 public:
  HelperGoesToNextHelpfulFriend();
};
class HelperGoesToNextNonHelpfulFriend : public BaseTutorial {
 public:
  HelperGoesToNextNonHelpfulFriend();
};
class HelperGoesHomeTutorial : public BaseTutorial {
 public:
  HelperGoesHomeTutorial();
};

// Subscribes to FriendVisits::Current(), which must exist by then.
void ArmLessonsOfVisits(InTimeTutorialController& controller);

// From the help buttons of tasks.
class HelpFriendTutorial : public BaseTutorial {
 public:
  HelpFriendTutorial();
};
class AddRandomFriendTutorial : public BaseTutorial {
 public:
  AddRandomFriendTutorial();
};
class HelpWillTutorial : public BaseTutorial {
 public:
  HelpWillTutorial();
};
