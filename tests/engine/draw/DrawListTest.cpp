/*
 * Counts the calls and triangles a DrawList makes of its graphics, without drawing them. Graphics
 * of one page may share a call although others were added between them, as long as no overlap
 * forbids it. Begin starts the count anew.
 */
#include "engine/draw/DrawList.h"

#include <gtest/gtest.h>

namespace {

// Textures without a graphics context are nameless, and nameless pages would all be one.
struct Page {
  std::shared_ptr<Texture> texture = Texture::Make(Bitmap::Filled(8, 8, Color::White));
  Sprite sprite = *Sprite::Whole(texture);
};

}  // namespace

TEST(DrawList, DrawsTogetherWhatNothingBetweenThemTouches) {
  Page icons, letters;
  DrawList list;
  list.Begin({0, 0, 800, 400});
  ColorEffect grey;
  grey.matrix = Matrix(0.3f);
  auto split = std::make_shared<Material>("Custom/ETC1AlphaShader");
  // Cards are 200 apart and 150 wide, so a text lies over the picture of its own card alone. All
  // pictures fit into one call and all texts into a second one above it: 8 graphics of 2 triangles
  // make 16.
  for (int card = 0; card < 4; ++card) {
    list.Picture({card * 200.f, 0, 150, 100}, icons.sprite);
    list.Picture({card * 200.f + 10, 10, 50, 20}, letters.sprite, Color::White, split.get());
  }
  EXPECT_EQ(list.Calls(), 2u);
  EXPECT_EQ(list.Triangles(), 16u);

  list.Picture({5, 5, 60, 60}, icons.sprite);  // over a text: it can't join the pictures below
  EXPECT_EQ(list.Calls(), 3u);

  list.Begin({0, 0, 800, 400});
  for (int i = 0; i < 10; ++i) {
    grey.offset.x = i / 10.f;
    list.SetEffect(grey);
    list.Picture({i * 50.f, 0, 100, 100}, icons.sprite, {1, 1, 1, i / 10.f});
  }
  EXPECT_EQ(list.Calls(), 1u) << "effects and colours are data of each graphic";
}

TEST(DrawList, DropsWhatItsClipHides) {
  Page page;
  DrawList list;
  list.Begin({0, 0, 100, 100});
  list.PushClip({20, 20, 50, 50});
  list.Picture({0, 0, 15, 15}, page.sprite);
  EXPECT_EQ(list.Triangles(), 0u);
  EXPECT_TRUE(list.IsClipped({0, 0, 15, 15}));
  list.Picture({30, 30, 10, 10}, page.sprite);
  EXPECT_EQ(list.Triangles(), 2u);
  list.PushClip({60, 60, 500, 500});  // within the one around it
  // The outer clip ends at 70 and the inner one begins at 60, which leaves 60 to 70. A box from 65
  // to 75 still touches that, one from 75 doesn't.
  EXPECT_TRUE(list.IsClipped({75, 75, 10, 10}));
  EXPECT_FALSE(list.IsClipped({65, 65, 10, 10}));
  list.PopClip();
  list.PopClip();
  EXPECT_FALSE(list.IsClipped({0, 0, 15, 15}));
}
