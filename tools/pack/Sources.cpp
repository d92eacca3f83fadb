/*
 * Reads and writes the packer's files, collects what is wrong with them and spreads work over
 * threads. Mistakes takes in messages behind a lock; its overload for a DataError uses LineOf to
 * turn the path in the error into a line number. ReadJsonFile builds on both, so that broken JSON
 * ends up as a message instead of stopping the run.
 */
#include "tools/pack/Sources.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <sstream>
#include <thread>

#include "engine/base/DescribeJson.h"

// Blames the first place where `near` stands; if it isn't found, the message names the file alone.
// The set keeps a repeated message once and gives a sorted order, whichever thread came first.
void Mistakes::Add(const fs::path& file, const std::string& what, const std::string& near) {
  std::string text = near.empty() || !fs::exists(file) ? "" : ReadFile(file);
  size_t place = near.empty() ? text.npos : text.find(near);
  std::string line = place == text.npos ? "" : ":" + std::to_string(1 + std::count(text.begin(), text.begin() + place, '\n'));
  std::lock_guard lock(mutex);
  lines.insert(file.string() + line + ": " + what);
}

void Mistakes::Add(const fs::path& file, const DataError& error) {
  std::string what = error.what();
  size_t colon = what.find(": ");
  int line = colon == what.npos ? 1 : LineOf(ReadFile(file), what.substr(0, colon));
  Add(file.string() + ":" + std::to_string(line), what);
}

void Mistakes::Print() const {
  for (auto& line : lines) std::fprintf(stderr, "%s\n", line.c_str());
}

std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't read " + path.string());
  std::stringstream text;
  text << file.rdbuf();
  return std::move(text).str();
}

void WriteFile(const fs::path& path, std::string_view bytes) {
  if (fs::exists(path) && fs::file_size(path) == bytes.size() && ReadFile(path) == bytes) return;
  fs::create_directories(path.parent_path());
  // Written beside the target and then renamed, so that a failed write leaves the old file whole.
  fs::path fresh = path.string() + ".new";
  std::ofstream file(fresh, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  file.close();
  if (!file) throw std::runtime_error("can't write " + path.string());
  fs::rename(fresh, path);
}

std::vector<fs::path> FilesIn(const fs::path& folder) {
  std::vector<fs::path> files;
  if (!fs::exists(folder)) return files;
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.is_regular_file()) files.push_back(entry.path());
  }
  // Folders list their files in no fixed order.
  std::sort(files.begin(), files.end());
  return files;
}

Json::Array Numbers(std::initializer_list<double> numbers) {
  Json::Array list;
  for (double number : numbers) list.push_back(float(std::round(number * 1000) / 1000));
  return list;
}

// Walks to the named member or item, skipping values by their brackets and quotes.
int LineOf(const std::string& text, const std::string& errorPath) {
  size_t at = 0;
  auto skipSpace = [&] {
    while (at < text.size() && std::strchr(" \t\r\n,:", text[at])) ++at;
  };
  auto skipValue = [&] {
    int depth = 0;
    do {
      skipSpace();
      if (at >= text.size()) return;
      if (text[at] == '"') {
        // Steps over the character after a backslash, so that an escaped quote doesn't end the
        // string.
        for (++at; at < text.size() && text[at] != '"'; ++at) at += text[at] == '\\';
        ++at;
      } else if (std::strchr("[{", text[at])) {
        ++depth, ++at;
      } else if (std::strchr("]}", text[at])) {
        --depth, ++at;
      } else {
        while (at < text.size() && !std::strchr(" \t\r\n,:]}", text[at])) ++at;
      }
    } while (depth > 0);
  };
  // Each turn starts at the bracket of an object or list. For "parts[3].size" it enters the
  // object, finds "parts", enters the list, skips three items and looks for "size" in the fourth.
  for (size_t i = 0; i < errorPath.size();) {
    skipSpace();
    size_t before = at;
    if (at < text.size()) ++at;  // into the object or list
    if (errorPath[i] == '[') {
      int item = std::atoi(errorPath.c_str() + i + 1);
      i = errorPath.find(']', i) + 1;
      while (item-- > 0) skipValue();
      skipSpace();
    } else {
      i += errorPath[i] == '.';
      size_t end = std::min(errorPath.find_first_of(".[", i), errorPath.size());
      std::string key = "\"" + errorPath.substr(i, end - i) + "\"";
      i = end;
      for (;;) {
        skipSpace();
        // The object ends without the member, so the line where the object begins is blamed.
        if (at >= text.size() || text[at] != '"') return 1 + int(std::count(text.begin(), text.begin() + before, '\n'));
        bool isIt = text.compare(at, key.size(), key) == 0;
        skipValue();
        if (isIt) break;
        skipValue();
      }
      skipSpace();
    }
  }
  return 1 + int(std::count(text.begin(), text.begin() + std::min(at, text.size()), '\n'));
}

Json ReadJsonFile(const fs::path& path, Mistakes& mistakes) {
  try {
    return Json::Parse(ReadFile(path));
  } catch (const DataError& error) {
    mistakes.Add(path, error);
    return {};
  }
}

void InParallel(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::exception_ptr trouble;
  std::mutex mutex;
  std::vector<std::thread> threads;
  // hardware_concurrency may give 0, hence the minimum of 2, but there are no more threads than
  // items.
  for (size_t i = 0; i < std::min<size_t>(count, std::max(2u, std::thread::hardware_concurrency())); ++i) {
    threads.emplace_back([&] {
      for (size_t item; (item = next++) < count;) {
        try {
          work(item);
        } catch (...) {
          std::lock_guard lock(mutex);
          trouble = std::current_exception();
          // Keeps the other threads from taking more items; those begun are finished. If several
          // fail, the last one caught is thrown.
          next = count;
        }
      }
    });
  }
  for (auto& thread : threads) thread.join();
  if (trouble) std::rethrow_exception(trouble);
}
