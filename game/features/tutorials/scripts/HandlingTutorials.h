#pragma once
#include "game/features/tutorials/BaseTutorial.h"

class Button;
class Entity;
enum class ActionTooltipType;

// Lessons about the map and the buttons around it.
class MoveEntityTutorial : public BaseTutorial {
 public:
  MoveEntityTutorial();
};

class RotateEntityTutorial : public BaseTutorial {
 public:
  RotateEntityTutorial();
};

class ZoomTutorial : public BaseTutorial {  // for the quest that asks for it
 public:
  ZoomTutorial();
};

// Lets the player look at something, as in a film, and opens its panel.
class CameraTutorial : public BaseTutorial {
 public:
  explicit CameraTutorial(Entity& entity);
  CameraTutorial(Entity& entity, ActionTooltipType tooltipType);
};

class SwitchMusicTutorial : public BaseTutorial {
 public:
  SwitchMusicTutorial();
};

class HUDButtonTutorial : public BaseTutorial {
 public:
  explicit HUDButtonTutorial(Button& button);
};

class ButtonHudClickTutorial : public BaseTutorial {
 public:
  explicit ButtonHudClickTutorial(const std::vector<const char*>& paths);
  ButtonHudClickTutorial(std::function<SceneObject*()> getter, float angle);
};

class OneClickInUiTutorial : public ButtonHudClickTutorial {
 public:
  OneClickInUiTutorial(std::function<SceneObject*()> getter, float angle, bool closeWindowsBeforeStart)
      : ButtonHudClickTutorial(std::move(getter), angle) {
    CloseWindowsAutomaticly = closeWindowsBeforeStart;
  }
};

class ShowFortuneWheelTutorial : public BaseTutorial {
 public:
  ShowFortuneWheelTutorial();
};

class ActivateHideWallsModeTutorial : public BaseTutorial {
 public:
  ActivateHideWallsModeTutorial();
};
