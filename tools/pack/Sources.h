#pragma once
#include <filesystem>
#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Json.h"

namespace fs = std::filesystem;

// What is wrong with the content. Everything is looked at before the packer gives up, so that one run shows all of it.
class Mistakes {
 public:
  // `near` is a piece of the file's text that stands on the line to blame.
  void Add(const fs::path& file, const std::string& what, const std::string& near = "");
  void Add(const fs::path& file, const DataError& error);  // of a JSON file
  bool HasAny() const { return !lines.empty(); }
  void Print() const;

 private:
  std::mutex mutex;
  std::set<std::string> lines;
};

std::string ReadFile(const fs::path& path);
void WriteFile(const fs::path& path, std::string_view bytes);  // in one step, and only if something changes
std::vector<fs::path> FilesIn(const fs::path& folder);         // with all folders below, in the order of their names

// Reads JSON. A mistake names the line and gives null.
Json ReadJsonFile(const fs::path& path, Mistakes& mistakes);

Json::Array Numbers(std::initializer_list<double> numbers);  // rounded to thousandths

// The line of what a DataError complains about: "parts[3].size" leads to the third part's size.
int LineOf(const std::string& text, const std::string& errorPath);

// Runs `work` for 0 to `count` - 1 on all cores.
void InParallel(size_t count, const std::function<void(size_t)>& work);
