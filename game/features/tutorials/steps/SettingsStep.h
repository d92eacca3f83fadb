#pragma once
#include "game/features/tutorials/steps/WindowedTutorialStep.h"

// One control of the settings. The window comes after the tutorials and is known by its path.
class SettingsStep : public WindowedTutorialStep {
 public:
  enum class Target { Music, Facebook };

  explicit SettingsStep(Target target) : WindowedTutorialStep("Prefabs/UI/Windows/SettingsWindow/SettingsWindow", int(target)) {}
};
