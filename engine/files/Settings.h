#pragma once
#include <string>
#include <string_view>

// Hosts, keys and tokens: what differs from one installation to the next and has no place in the code. The environment variable
// BRIMSTEAD_GAME_HOST wins over "gameHost" in the file settings.json, and that wins over the value given here.
//
// What comes from here is never logged and stands in no error text.
class Settings {
 public:
  static std::string Get(std::string_view name, std::string_view otherwise = {});
  static void Reload();  // reads the file anew at the next call
};
