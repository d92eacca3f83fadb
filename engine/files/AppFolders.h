#pragma once
#include <filesystem>

// Where the program keeps its files on this device, by the customs of the system.
struct AppFolders {
  static std::filesystem::path Settings();   // what developers and the system's owner set
  static std::filesystem::path Data();       // what must stay
  static std::filesystem::path Cache();      // what can be fetched again
  static std::filesystem::path Temporary();  // what nobody misses after this run

  // Everything below this folder instead: for scripts and tests.
  static void Use(std::filesystem::path root);
};
