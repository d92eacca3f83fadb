/*
 * Sends bitmaps through PNG and the packed format and back, and checks how sprites are found,
 * replaced and put on shared pages. Both formats are read by the same Bitmap::Decode.
 */
#include "engine/draw/Pictures.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/draw/PackedBitmap.h"

TEST(Pictures, KeepTheirPixelsThroughAFile) {
  Bitmap bitmap = Bitmap::Filled(3, 2, {1, 0.5f, 0, 1});
  // Makes the first pixel half transparent. Pixels hold colours already multiplied by alpha, so At
  // divides: 64 / 128 gives the 0.5 expected below. The stored bytes themselves must come back
  // unchanged.
  for (int part = 0; part < 4; ++part) bitmap.pixels[part] = uint8_t(part == 3 ? 128 : 64);
  std::string packed = PackBitmap(bitmap);
  for (auto file : {bitmap.EncodePng(), std::vector<uint8_t>(packed.begin(), packed.end())}) {
    Bitmap read = Bitmap::Decode(file);
    EXPECT_EQ(read.width, 3);
    EXPECT_EQ(read.pixels, bitmap.pixels);
    EXPECT_NEAR(read.At(0, 0).r, 0.5f, 0.01f);
  }
}

TEST(Pictures, AnswerBadFilesWithAnError) {
  Bitmap bitmap = Bitmap::Filled(40, 40, Color::White);
  std::string packed = PackBitmap(bitmap);
  for (auto file : {bitmap.EncodePng(), std::vector<uint8_t>(packed.begin(), packed.end())}) {
    // Eight bytes are no more than the signature of a PNG, and half a file breaks off within its
    // data.
    for (size_t size : {file.size() / 2, size_t(8)}) EXPECT_THROW(Bitmap::Decode(std::span(file).first(size)), std::runtime_error) << size;
  }
  EXPECT_THROW(Bitmap::Decode({}), std::runtime_error);
  EXPECT_THROW(Bitmap::Load("no/such/file.png"), std::runtime_error);
}

TEST(Pictures, ReportAMissingOneOnceAndShowAPlaceholder) {
  struct Ear : Living {
    std::vector<std::string> lines;
  } ear;
  // Has to listen before the first Get, which is when the missing file is reported.
  Log::OnLine().On(&ear, [&](const LogLine& line) { ear.lines.push_back(line.text); });
  SpriteHandle one("Icons/nothing"), two("Icons/nothing");
  EXPECT_EQ(one.Get(), Pictures::Placeholder().get());
  EXPECT_EQ(two.Get(), one.Get());
  // Takes exactly one line, so a second report would fail here.
  EXPECT_THAT(ear.lines, testing::ElementsAre(testing::HasSubstr("Icons/nothing")));
}

TEST(Pictures, ShareAPageWhileTheyAreSmall) {
  auto a = Pictures::Pack(Bitmap::Filled(100, 50, Color::White)), b = Pictures::Pack(Bitmap::Filled(30, 30, Color::White));
  // Too wide to share, it gets a page of its own.
  auto big = Pictures::Pack(Bitmap::Filled(1500, 20, Color::White));
  EXPECT_EQ(a->texture, b->texture);
  EXPECT_NE(big->texture, a->texture);
  EXPECT_FALSE(a->area.Overlaps(b->area));
  EXPECT_EQ(a->size, Vector2(100, 50));
}
