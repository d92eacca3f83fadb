/*
 * Pastes stickers for buildings and quests and collects the rewards for a page and a stage of the
 * album, each of them once. A sticker has to be earned before it can be pasted, pasted ones bring
 * points for the stages, and a page needs all its stickers. The steps build on one another: the
 * refusals come while something is still missing, and the same requests pass after it has been
 * added.
 */
#include "practice/actions/Actions.h"
#include "tests/practice/support/Bookkeeping.h"

using StickerbookTest = Bookkeeping;

TEST_F(StickerbookTest, TheAlbumPaysForEveryStickerPageAndStageOnce) {
  auto ask = [](const char* name, int id) { return fmt::format(R"({{"{}": {}}})", name, id); };
  auto paste = [&](int sticker) { return Refused("Stickerbook\\PasteSticker", ask("stickerId", sticker)); };
  auto finishPage = [&] { return Refused("Stickerbook\\FinishCollection", ask("collectionId", 1)); };
  auto finishStage = [&](int stage) { return Refused("Stickerbook\\FinishStage", ask("stageId", stage)); };
  for (int landmark : {13, 3006, 99, 24}) player.entities.push_back({.sceneId = landmark, .entityId = landmark, .x = 50, .y = 94});
  // Finds the landmarks that were put into the city by hand and earns their stickers.
  Books(player, tables).CatchUp();
  for (int sticker : {1, 2, 3, 4}) EXPECT_EQ(paste(sticker), "");
  EXPECT_NE(paste(1), "") << "a second time";
  EXPECT_NE(paste(5), "") << "its building is missing";
  EXPECT_NE(finishPage(), "") << "a gap";
  EXPECT_NE(finishStage(1), "") << "40 points of 50";
  EXPECT_NE(Refused("Stickerbook\\AchieveSticker", ask("stickerId", 16)), "") << "its quest isn't complete";

  Books books(player, tables);
  // The sticker is handed out by the first call, so the second one for the same building finds
  // nothing.
  EXPECT_EQ(StickersForBuilding(books, 25), std::vector{5});
  EXPECT_TRUE(StickersForBuilding(books, 25).empty());
  EXPECT_EQ(paste(5), "");
  int cash = player.info.cash;
  // Four stickers gave 40 points, the fifth makes the 50 that the stage costs.
  EXPECT_EQ(finishStage(1), "");
  EXPECT_EQ(player.info.cash, cash + 3);
  EXPECT_NE(finishStage(1), "");
  EXPECT_NE(finishStage(2), "") << "the points are spent";
  EXPECT_EQ(finishPage(), "");
  EXPECT_NE(finishPage(), "");

  player.quests.active.push_back({.id = 3044});
  EXPECT_EQ(Refused("Quest\\CompleteQuest", ask("quest_id", 3044)), "");
  // Completing the quest earns the sticker by itself; AchieveSticker isn't called again.
  EXPECT_EQ(paste(16), "") << "also if the player leaves before he is shown it";
}
