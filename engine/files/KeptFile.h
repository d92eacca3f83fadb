#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

// A file with what the player can't get back: the city, purchases, the device's id. Beside it lies the copy before the last save, which counts when
// the newer one is damaged.
struct KeptFile {
  // Hands over the newest copy that `take` reads without throwing; a damaged one is put aside. False: there is none, or none that is whole.
  // Throws if one is there that the device can't read right now, since whoever took it for lost would write over it.
  static bool Read(const std::filesystem::path& file, const std::function<void(const std::string&)>& take);

  static void Write(const std::filesystem::path& file, std::string_view text);  // throws if the disk refuses
  static void KeepBefore(const std::filesystem::path& file);                    // what lies there becomes the copy before
  static std::filesystem::path Before(std::filesystem::path file) { return file += ".before"; }
};
