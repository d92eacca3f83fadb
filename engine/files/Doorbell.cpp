/*
 * Passes a word between processes through a file. Ring writes it and waits for it to vanish;
 * Answer reads and removes it, which is the whole reply.
 */
#include "engine/files/Doorbell.h"

#include <thread>

#include "engine/files/Files.h"

static std::filesystem::path WordIn(const std::filesystem::path& folder) { return folder / "doorbell"; }

bool Doorbell::Ring(const std::filesystem::path& folder, const std::string& word) {
  using namespace std::chrono_literals;
  auto file = WordIn(folder);
  Files::Write(file, word, Files::For::OwnerOnly);
  for (int i = 0; i < 40; ++i) {
    std::this_thread::sleep_for(50ms);
    if (!exists(file)) return true;
  }
  // Taken back, so that a later Answer doesn't find it.
  remove(file);
  return false;
}

std::optional<std::string> Doorbell::Answer(const std::filesystem::path& folder) {
  auto word = Files::Read(WordIn(folder));
  if (word) remove(WordIn(folder));
  return word;
}
