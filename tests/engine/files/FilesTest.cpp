/*
 * Checks reading and packing of zip archives, which names pass as plain file names, and the
 * writing of whole files. The archives are packed in memory, so their tests need no disk, while
 * the file test works in a temporary folder of its own and removes it at the end.
 */
#include <gtest/gtest.h>

#include "engine/files/FileName.h"
#include "engine/files/Files.h"
#include "engine/files/ZipArchive.h"

namespace {

// Going on behind the replacement keeps text just put in from being searched again, so "a" can
// become "aa" without end. `what` must not be empty, as find would then match at every position.
std::string Replaced(std::string text, std::string_view what, std::string_view with) {
  for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
  return text;
}

TEST(ZipArchive, FindsEntriesInAnyLetterCase) {
  std::string packed = ZipArchive::Pack({{"Items.xml", "<items/>"}, {"empty", ""}});
  ZipArchive archive(packed);
  EXPECT_EQ(archive.Read("items.XML"), "<items/>");
  EXPECT_EQ(archive.Read("empty"), "");
  EXPECT_EQ(archive.Read("other"), std::nullopt);
  // The same entries must pack to the same bytes, so nothing that changes from call to call may
  // get in.
  EXPECT_EQ(packed, ZipArchive::Pack({{"Items.xml", "<items/>"}, {"empty", ""}}));
}

TEST(ZipArchive, SurvivesHostileBytes) {
  std::string packed = ZipArchive::Pack({{"one.txt", std::string(1000, 'x') + "end"}, {"two.txt", "second"}});
  EXPECT_THROW(ZipArchive("PK"), std::runtime_error);
  EXPECT_THROW(ZipArchive(packed.substr(0, packed.size() / 2)), std::runtime_error);
  // Both names have seven characters, so the lengths and offsets stored in the archive still hold.
  // Lookup ignores case, so the two entries now share a name; 1000 and 3 bytes make 1003.
  EXPECT_EQ(ZipArchive(Replaced(packed, "two.txt", "ONE.txt")).Read("one.txt")->size(), 1003u);  // the first of two
  for (size_t i = 0; i < packed.size(); ++i) {
    std::string damaged = packed;
    // Inverting all bits makes sure that the byte changes. A damaged archive may still be
    // readable, so only another kind of exception or a crash fails here.
    damaged[i] = char(~damaged[i]);
    try {
      ZipArchive archive(damaged);
      for (auto& name : archive.Names()) archive.Read(name);
    } catch (std::runtime_error&) {
    }
  }
}

TEST(Files, OnlyPlainNamesBecomeFiles) {
  for (auto name : {"configs.db", "lang_english.json.zip", "..a", "a b"}) EXPECT_TRUE(IsPlainFileName(name)) << name;
  for (auto name : {"", ".", "..", "a/b", "../a", "a\\b", "c:a", "a\nb"}) EXPECT_FALSE(IsPlainFileName(name)) << name;
}

TEST(Files, AreWrittenWhole) {
  auto folder = std::filesystem::temp_directory_path() / ("brimstead_files_test_" + std::to_string(getpid()));
  Files::Write(folder / "below" / "file", "old");
  // The length is given because a string made from the bare literal would end before the zero
  // byte.
  Files::Write(folder / "below" / "file", std::string("new\0", 4));
  EXPECT_EQ(Files::Read(folder / "below" / "file"), std::string("new\0", 4));
  EXPECT_EQ(Files::Read(folder / "none"), std::nullopt);
  EXPECT_THROW(Files::Write(folder / "below" / "file" / "under", "x"), std::exception);
  std::filesystem::remove_all(folder);
}

}  // namespace
