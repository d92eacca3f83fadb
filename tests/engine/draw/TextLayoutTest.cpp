/*
 * Lays out texts of several scripts and checks their lines, sizes, characters and carets. A layout
 * can be used again: each Set replaces what it held. Widths depend on the fonts, so they are
 * mostly compared with a tolerance or with each other. The last two tests watch the glyph atlas,
 * which is shared by the layouts and can begin anew while a layout still holds its letters.
 */
#include "engine/draw/TextLayout.h"

#include "engine/base/Log.h"
#include "engine/draw/GlyphAtlas.h"
#include "engine/draw/Graphics.h"
#include "tests/engine/draw/support/Stage.h"

using TextLayoutTest = Stage;

TEST_F(TextLayoutTest, MeasuresThreeScripts) {
  struct Case {
    const char* text;
    size_t characters;
    float width;
    bool isRightToLeft;
  };
  TextStyle style{.size = 20};
  for (auto& [text, characters, expectedWidth, isRightToLeft] :
       {Case{"Townhouse", 9, 108, false}, Case{"قصر البحيرة", 11, 102, true}, Case{"湖の家", 3, 60, false}}) {
    TextLayout layout;
    layout.Set(text, style, {300, 60});
    // Counts characters of the text and not shapes: joined Arabic letters still count one by one,
    // and so does the blank.
    EXPECT_EQ(layout.Characters().size(), characters);
    EXPECT_NEAR(layout.TextSize().x, expectedWidth, 3) << text;
    EXPECT_EQ(layout.Characters()[0].isRightToLeft, isRightToLeft);
    Rect first = layout.Characters().front().area, last = layout.Characters().back().area;
    // Characters stay in reading order, so in Arabic the first one has the larger x.
    EXPECT_EQ(first.x > last.x, isRightToLeft);
    // The default style centres a line in the 300 units.
    EXPECT_NEAR(layout.Lines()[0].area.Center().x, 150, 0.5);
    // At twice the pixels the same text takes the same place.
    TextLayout sharp;
    sharp.Set(text, style, {300, 60}, 2);
    EXPECT_NEAR(sharp.TextSize().x, layout.TextSize().x, 0.5);
  }
}

TEST_F(TextLayoutTest, StandsWhereItsStyleSays) {
  TextLayout layout;
  TextStyle style{.size = 20, .align = TextAlign::Left, .place = TextPlace::Top};
  layout.Set("one\ntwo", style, {100, 100});
  ASSERT_EQ(layout.Lines().size(), 2u);
  EXPECT_FLOAT_EQ(layout.Lines()[0].area.x, 0);
  // y grows upwards: the top of the first line touches 100 and the second baseline is lower.
  EXPECT_FLOAT_EQ(layout.Lines()[0].area.y + layout.Lines()[0].area.height, 100);
  EXPECT_LT(layout.Lines()[1].baseline, layout.Lines()[0].baseline);
  layout.Set("قصر", style, {100, 100});
  EXPECT_NEAR(layout.Lines()[0].area.x + layout.Lines()[0].area.width, 100, 0.1) << "Arabic begins at the right";
  // For Latin text this is plainly the right edge, with the last line standing on 0.
  style.align = TextAlign::Right;
  style.place = TextPlace::Bottom;
  layout.Set("one", style, {100, 100});
  EXPECT_NEAR(layout.Lines()[0].area.x + layout.Lines()[0].area.width, 100, 0.1);
  EXPECT_FLOAT_EQ(layout.Lines()[0].area.y, 0);
}

TEST_F(TextLayoutTest, WrapsCutsAndFits) {
  const char* text = "A long line that has to wrap into several lines of text";
  TextLayout layout;
  TextStyle style{.size = 20};
  layout.Set(text, style, {200, 40});
  size_t lines = layout.Lines().size();
  // Three lines are higher than the 40 units given, but without cuts none is dropped.
  EXPECT_GE(lines, 3u);
  EXPECT_NEAR(layout.PreferredHeight(200), layout.TextSize().y, 0.1);
  // The preferred size is that of the text on a single line.
  EXPECT_GT(layout.PreferredSize().x, 400);

  // What was measured fits into what was measured.
  Vector2 preferred = layout.PreferredSize();
  layout.Set(text, style, preferred);
  EXPECT_EQ(layout.Lines().size(), 1u);

  style.cuts = true;
  layout.Set(text, style, {200, 60});
  // 60 units have room for two lines of this size, and the rest is left out.
  EXPECT_EQ(layout.Lines().size(), 2u);
  style.cuts = false;
  style.wraps = false;
  layout.Set(text, style, {200, 60});
  EXPECT_EQ(layout.Lines().size(), 1u);

  style.wraps = true;
  // The smallest size allowed, while style.size is the largest. The long text ends up between
  // them, and the short one keeps 20.
  style.bestFit = 6;
  layout.Set(text, style, {200, 60});
  EXPECT_LT(layout.ChosenSize(), 20);
  EXPECT_GT(layout.ChosenSize(), 6);
  EXPECT_LE(layout.TextSize().y, 60.1f);
  layout.Set("short", style, {200, 60});
  EXPECT_EQ(layout.ChosenSize(), 20);

  // No word stands alone in the last line if others can join it.
  layout.Set("Tap the house and lend a hand", {.size = 20}, {260, 60});
  ASSERT_EQ(layout.Lines().size(), 2u);
  EXPECT_GT(layout.Lines()[1].area.width, layout.Lines()[0].area.width / 2);

  // Without blanks a text breaks between any two characters, but rather between phrases.
  layout.Set("街が新しくなりました。続けるには更新してください。", style, {200, 60});
  EXPECT_GT(layout.Lines().size(), 1u);
  EXPECT_GT(layout.ChosenSize(), 12);
  EXPECT_LE(layout.TextSize().y, 60.1f);
  // Joins the first characters of the lines, so one string tells where a text was broken. At size
  // 20 a width of 200 holds ten characters: the first text breaks after its nine-character
  // sentence, and the twelve that follow need two more lines.
  auto begins = [&](const char* text, float width) {
    layout.Set(text, {.size = 20}, {width, 100});
    std::u32string all;
    for (auto& line : layout.Lines()) all += layout.Characters()[line.first].code;
    return all;
  };
  EXPECT_EQ(begins("製材所にあります。親指に気をつけましょう！", 200), U"製親つ");
  EXPECT_EQ(begins("ようこそ、市長さん！エイダと申します。", 290), U"よエ");
  EXPECT_EQ(begins("谷への小道が散歩に出たまま帰ってきません。", 200), U"谷散帰");
  EXPECT_EQ(begins("起きたときにおなかがすきます。", 200), U"起お");
  EXPECT_EQ(begins("「木材ひと山」を作る", 165), U"「作");
  EXPECT_EQ(begins("市役所の階段でサンドイッチを食べています。でも、木が一本もないんです。", 290), U"市食で");
}

TEST_F(TextLayoutTest, ReadsMarksAndShowsWhatIsNone) {
  struct Case {
    const char* text;
    const char32_t* seen;
  };
  TextStyle style;
  TextLayout layout;
  // Known marks vanish even when they are not closed. Unknown ones, a closing mark without its
  // opening, lone brackets and a mark split by a word joiner stay as text. Each of the two bytes
  // of a broken UTF-8 character becomes one replacement character.
  for (auto& [text, seen] :
       {Case{"<color=#c6e745>12</color> of <b>20</b>", U"12 of 20"}, Case{"1 < 2 > 1", U"1 < 2 > 1"},
        Case{"<color=yellow><i>a</i>b", U"ab"}, Case{"<\u2060b>a", U"<\u2060b>a"}, Case{"a\r\nb", U"a\r\nb"},
        Case{"broken \xE6\xB9", U"broken \uFFFD\uFFFD"}, Case{"<colour=red>x</b>", U"<colour=red>x</b>"}, Case{"<", U"<"}}) {
    layout.Set(text, style, {500, 50});
    std::u32string read;
    for (auto& character : layout.Characters()) read += character.code;
    EXPECT_EQ(read, seen);
  }
  layout.Set("<b>ab</b>c", style, {500, 50});
  // Bytes are counted in the source with its marks: "a" follows the 3 of <b>, and "c" comes at 3 +
  // 2 + 4 = 9.
  EXPECT_EQ(layout.Characters()[0].byte, 3u);
  EXPECT_EQ(layout.Characters()[2].byte, 9u);
  style.hasMarks = false;
  layout.Set("<b>", style, {500, 50});
  EXPECT_EQ(layout.Characters().size(), 3u);
}

TEST_F(TextLayoutTest, ReportsAMissingFontOnceAndTakesAnother) {
  std::vector<std::string> lines;
  // Listens before the first Set, so that no report is missed.
  Log::OnLine().On(this, [&](const LogLine& line) { lines.push_back(line.text); });
  TextLayout layout;
  for (auto* text : {"one", "two"}) layout.Set(text, {.font = "Nowhere Sans"}, {200, 50});
  layout.Set("three", {}, {200, 50});
  EXPECT_EQ(lines, std::vector<std::string>{"There is no font \"Nowhere Sans\""});
  EXPECT_GT(layout.TextSize().x, 20);
}

TEST_F(TextLayoutTest, FindsTheCharacterUnderAPoint) {
  TextLayout layout;
  TextStyle style{.size = 20, .align = TextAlign::Left, .place = TextPlace::Top};
  layout.Set("abc\ndef", style, {100, 60});
  // Seven characters, the line break among them, have eight places for a caret; 7 is the one after
  // the end.
  for (size_t i : {0, 1, 2, 3, 4, 5, 6, 7}) {
    Rect caret = layout.Caret(i);
    EXPECT_EQ(layout.CharacterAt({caret.x + 0.5f, caret.y + 5}), i);
  }
  // Points outside go to the nearest end: far above to the start, far below to the end.
  EXPECT_EQ(layout.CharacterAt({-50, 500}), 0u);
  EXPECT_EQ(layout.CharacterAt({500, -500}), 7u);
  layout.Set("", style, {100, 60});
  EXPECT_EQ(layout.CharacterAt({10, 10}), 0u);
  // An empty text still needs a caret of some height to show where typing begins.
  EXPECT_GT(layout.Caret(0).height, 10);
}

TEST_F(TextLayoutTest, ACounterTakesNoNewLettersOnceItHasCountedToTen) {
  TextLayout layout;
  TextStyle style{.size = 20, .align = TextAlign::Left};
  DrawList list;
  GlyphAtlas& atlas = GlyphAtlas::Get();
  auto count = [&](int from, int to) {
    for (int i = from; i < to; ++i) {
      list.Begin(Screen::Area());
      layout.Set(std::to_string(i), style, {100, 30});
      layout.Draw(list, {0, 0});
    }
  };
  // By 3000 the last three places have shown each digit. The next round brings 3, 4 and 5 to the
  // front for the first time, so a growth of two is allowed.
  count(1000, 3000);
  size_t known = atlas.Size();
  count(3000, 6000);
  EXPECT_LE(atlas.Size(), known + 2);
}

TEST_F(TextLayoutTest, TextsKeepTheirLettersWhenTheAtlasBeginsAnew) {
  TextLayout steady, changing;
  // Set once and not again, so a later draw has to cope by itself with an atlas that has changed.
  steady.Set("steady", {.size = 30, .color = Color::White}, {200, 100});
  auto draw = [&] {
    auto target = Texture::MakeTarget(width, height);
    DrawList list;
    list.Begin(Screen::Area());
    steady.Draw(list, {0, 0});
    Graphics::Draw(list, target.get(), Color{0, 0, 0, 1});
    return target->Read();
  };
  Bitmap before = draw();
  int edition = GlyphAtlas::Get().Edition();
  // Each new size adds new letters until the atlas is full and begins anew. The limit of 400 keeps
  // the loop from running forever, and the check after it tells which of the two ended it.
  for (float size = 60; GlyphAtlas::Get().Edition() == edition && size < 400; size += 0.5f) {
    changing.Set("ABCDEFGHIJKLMNOPQRSTUVWXYZ", {.size = size}, {20000, 1000});
  }
  EXPECT_NE(GlyphAtlas::Get().Edition(), edition);
  EXPECT_EQ(draw().pixels, before.pixels);
}
