#pragma once
#include <filesystem>

#include "engine/scene/Component.h"

// Gathers the log of one run, with the time of play, and leaves it in a folder when the player closes the game.
class SaveLogsToDirectoryOnExitPlay : public Component {
 public:
  void Init(std::filesystem::path saveDirectory);

  void OnApplicationQuit() override;

 private:
  std::filesystem::path saveDir;
  std::string logs;
  Subscription lines;
};
