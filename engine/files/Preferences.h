#pragma once
#include <filesystem>
#include <string>

// What the device remembers between runs: texts under keys. Changes reach the disk a moment later, all at once; a crash in
// the middle of that leaves the state before it.
class Preferences {
 public:
  // Until a file is given, nothing outlives the program.
  static void Open(std::filesystem::path file);

  static bool Has(const std::string& key);
  static std::string Get(const std::string& key);  // empty if there is none
  static void Set(const std::string& key, std::string text);
  static void Delete(const std::string& key);

  static void Save();  // at once: before the program ends or sleeps
};
