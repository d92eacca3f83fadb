/*
 * Checks that a kept file falls back on the contents before when the newest are damaged, and that
 * a failed write costs nothing. The fixture's reader throws at text without a closing full stop,
 * which is how a cut file is told from a whole one.
 */
#include "engine/files/KeptFile.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/files/Files.h"

namespace {

class KeptFileTest : public testing::Test {
 protected:
  ~KeptFileTest() override { std::filesystem::remove_all(folder); }

  // The word is set after the check, so refused text leaves no trace, and "nothing" means that no
  // version was accepted.
  std::string Read() {
    std::string word = "nothing";
    KeptFile::Read(file, [&word](const std::string& text) {
      if (!text.ends_with('.')) throw std::runtime_error("it breaks off");
      word = text;
    });
    return word;
  }

  std::filesystem::path folder = std::filesystem::temp_directory_path() / ("brimstead_kept_" + std::to_string(getpid()));
  std::filesystem::path file = folder / "books";
};

TEST_F(KeptFileTest, TheCopyBeforeStandsInForADamagedOne) {
  EXPECT_EQ(Read(), "nothing");
  struct Damage {
    const char* name;
    void (*make)(const std::filesystem::path&);
  };
  const Damage damages[] = {
      {"cut", [](auto& file) { Files::Write(file, "tw"); }},
      {"empty", [](auto& file) { Files::Write(file, ""); }},
      {"gone", [](auto& file) { remove(file); }},
      {"a folder", [](auto& file) { remove(file), create_directory(file); }},
  };
  // Two writes in each round make "one." the copy before, whatever the last round left.
  for (auto& [name, make] : damages) {
    KeptFile::Write(file, "one.");
    KeptFile::Write(file, "two.");
    EXPECT_EQ(Read(), "two.") << name;
    make(file);
    EXPECT_EQ(Read(), "one.") << name;
    KeptFile::Write(file, "three.");
    EXPECT_EQ(Read(), "three.") << name;
  }
}

TEST_F(KeptFileTest, ADiskThatRefusesLeavesWhatWasThere) {
  KeptFile::Write(file, "one.");
  // A folder with something in it now holds the name books.new, and the write has to fail on it.
  create_directories(folder / "books.new" / "in the way");
  EXPECT_THROW(KeptFile::Write(file, "two."), std::exception);
  EXPECT_EQ(Read(), "one.");
}

}  // namespace
