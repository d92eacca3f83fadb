/*
 * Checks the sticker album: pasting stickers, paying for full pages and stages, and the rule for
 * when its button calls for attention. The longer test plays through the album of a running town
 * and compares the calls that reach the server. The others build a controller or its tables
 * straight from small pieces of data, which makes single conditions easy to set.
 */
#include <gmock/gmock.h>

#include "game/features/stickerbook/StickerbookController.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;

namespace {

// A book of the player's own, in the form of the server's answer.
bool HasNews(const std::string& section) {
  auto json = Json::Parse(section);
  return StickerbookController(json.As<Json::Object>()).NeedNotification();
}

}  // namespace

class StickerbookTest : public Town {
 protected:
  static StickerbookController& Album() { return *StickerbookController::Current(); }
  static const StickerbookCollection& Page(int id) { return *Album().Book.TryGetCollection(id); }
  // Lets the waiting calls out first, then takes them and keeps the album's own. Taken calls are
  // gone, so the next use shows only what came after this one.
  std::vector<std::string> Sent() {
    TellAll();
    auto calls = TakeCalls();
    std::erase_if(calls, [](auto& call) { return !call.starts_with("Stickerbook"); });
    return calls;
  }
};

TEST_F(StickerbookTest, APageIsPastedAndPaysAndBringsTheNextSticker) {
  EXPECT_EQ(Album().Book.Collections.front().Id, 1) << "pages are in the order of their categories";
  EXPECT_TRUE(Album().IsLocked);
  EXPECT_FALSE(Album().NeedNotification());
  Album().Unlock();
  EXPECT_TRUE(Album().NeedNotification());
  EXPECT_EQ(Album().GetStickersCount(Page(1), StickerState::Achieved), 2) << "what stood in the city before the album";
  Album().SetCollectionViewed(Page(1));
  // Viewing the page again has nothing new to report, so the check below finds a single
  // SeeSticker.
  Album().SetCollectionViewed(Page(1));
  EXPECT_THAT(Sent(), ElementsAre("Stickerbook\\UnlockStickerbook", "Stickerbook\\SeeSticker"));

  EXPECT_TRUE(Album().TryPasteSticker(1, 1));
  // A sticker that is pasted can't be pasted again, and the refusal sends no call: two
  // PasteSticker are expected below for three tries.
  EXPECT_FALSE(Album().TryPasteSticker(1, 1));
  EXPECT_EQ(Album().GetCollectionAwardState(1), CollectionAwardState::NotAwarded);
  EXPECT_TRUE(Album().TryPasteSticker(1, 2));
  EXPECT_EQ(Album().GetCollectionAwardState(1), CollectionAwardState::CanBeAwarded);
  std::vector<int> brought;
  // The award arrives only with the answer, so the callback is attached before Sent lets that in.
  auto page = Album().GetCollectionAward(1);
  EXPECT_FALSE(Album().GetCollectionAward(1)) << "asked for twice while the answer is late";
  page->Completed(this, [&](auto& answer) { brought = answer.StickerIds; });
  EXPECT_THAT(Sent(), ElementsAre("Stickerbook\\PasteSticker", "Stickerbook\\PasteSticker", "Stickerbook\\FinishCollection"));
  EXPECT_THAT(brought, ElementsAre(3));
  EXPECT_EQ(Album().GetCollectionAwardState(1), CollectionAwardState::Awarded);
  EXPECT_FALSE(Album().GetCollectionAward(1));

  // The points that are left go on to the next stage, which as the last one never pays.
  Album().AddCollectionScore(20);
  ASSERT_TRUE(Album().CanGetStageAward());
  Album().GetCurrentStageAward();
  EXPECT_FALSE(Album().CanGetStageAward());
  // The stage changes with the server's answer. Of the 20 points the first stage takes 15, and 5
  // go on to the second.
  Sent();
  EXPECT_EQ(Album().CurrentStage().Id, 2);
  EXPECT_EQ(Album().CollectionScore(), 5);
  EXPECT_FALSE(Album().CanGetStageAward());

  // A page with something still to come stays open.
  Leave();
  Enter();
  EXPECT_EQ(Album().GetStickerState(3), StickerState::Achieved);
  Album().TryPasteSticker(2, 3);
  // Sticker 3 is pasted, but the page can't be paid yet, and the score stays at 5.
  EXPECT_EQ(Album().GetCollectionAwardState(2), CollectionAwardState::NotAwarded);
  EXPECT_EQ(Album().CollectionScore(), 5);
  EXPECT_FALSE(Album().HaveCollectionNotification(Page(1)));
  // Empties the list of calls, so that the last check sees only those of the second controller.
  Sent();
  auto json = Json::Parse(R"({"locked": false, "current_stage": 1})");
  StickerbookController before(json.As<Json::Object>());  // a new version has brought these stickers
  // Stickers that the section doesn't list as learned are reported with LearnSticker, where the
  // pages viewed earlier sent SeeSticker.
  before.SetCollectionViewed(Page(1));
  EXPECT_THAT(Sent(), ElementsAre("Stickerbook\\LearnSticker"));
}

TEST_F(StickerbookTest, TheButtonCallsWhenThereIsSomethingToDo) {
  // Left without its closing brace, so that a case can add its own fields before closing it. With
  // this alone there is no news, so what a case adds is what decides.
  const std::string known = R"({"locked": false, "current_stage": 1, "learned_stickers": [1, 2, 3])";
  EXPECT_FALSE(HasNews("{}")) << "locked";
  // Without a section there is no current stage. Even when unlocked, asking for a stage award must
  // then give a plain no.
  StickerbookController withoutStage(nullptr);
  withoutStage.Unlock();
  EXPECT_FALSE(withoutStage.CanGetStageAward());
  EXPECT_TRUE(HasNews(R"({"locked": false, "current_stage": 1})")) << "stickers he hasn't been shown";
  EXPECT_FALSE(HasNews(known + "}"));
  EXPECT_TRUE(HasNews(known + R"(, "achieved_stickers": [1], "unpasted_stickers": [1]})"));
  EXPECT_FALSE(HasNews(known + R"(, "achieved_stickers": [1]})"));
  EXPECT_TRUE(HasNews(known + R"(, "achieved_stickers": [1, 2]})")) << "a page to be paid";
  EXPECT_FALSE(HasNews(known + R"(, "achieved_stickers": [1, 2], "awarded_collections": [1]})"));
  // The first stage is paid from 15 points on, so 14 are still no news and 15 are.
  EXPECT_FALSE(HasNews(known + R"(, "stage_score": 14})"));
  EXPECT_TRUE(HasNews(known + R"(, "stage_score": 15})"));
}

TEST(StickerTables, KeepNobodyOutForASlip) {
  auto entity = DbStickers::DbStickerType::Entity;
  EXPECT_NO_THROW(StickersDB({.stickers = {{.id = 1, .type = entity}, {.id = 2, .type = entity}, {.id = 2}}}))
      << "of the same building, and one twice";
  EXPECT_NO_THROW(StickerbookData({.collections = {{.id = 1, .elements = {{}}}, {.id = 1}}})) << "an empty slot, and a page twice";
  // The list ends with a repeated 1, and the last stage is still 2.
  EXPECT_EQ(StickerbookData({.stages = {{.id = 1}, {.id = 2}, {.id = 1}}}).LastStageId, 2);
}
