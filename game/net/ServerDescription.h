#pragma once
#include <optional>
#include <string>

// Where the game server is found. Host and key are settings; they appear in no log.
struct ServerDescription {
  std::string Name = "prod";
  std::string HostUrl;  // ends with "/"
  std::string GameEntryName = "game.php";
  std::string ApplicationKey;  // signs every message

  std::string GameUri() const;

  // Chosen by developers only, for their own servers.
  std::optional<int> CurrentDevelopmentServer, CurrentDevelopmentDataFile;
  std::optional<std::string> CurrentDevelopmentSnapshot;
};
