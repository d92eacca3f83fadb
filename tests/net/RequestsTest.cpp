/*
 * Holds calls to the exact text the server receives, and answers to what their callers are told.
 * On the way out, each case gets a fresh controller and session, makes one call and compares the
 * line behind the batch. On the way back, a request is handed its parsed answer directly, without
 * a network, and its handler writes what it learned into one string. A last test looks at the
 * names of the methods alone.
 */
#include <gmock/gmock.h>

#include "game/city/entities/BuildingRequests.h"
#include "game/features/social/FriendRequests.h"
#include "game/features/social/NewsRequests.h"
#include "game/net/StatisticsRequests.h"
#include "game/rules/PeriodOffers.h"
#include "tests/net/support/NetPlay.h"

// What calls look like on their way: method, keys, their order and the form of their values.
class RequestsTest : public NetPlay {
 protected:
  // Replaces net before opening a session, so that calls of an earlier case can't fall into this
  // batch. The lines are cleared after Open, whose own traffic would otherwise take the first
  // places.
  std::string LineOf(const std::function<void(NetworkRequest&)>& call) {
    net->Object().Add<NetworkController>();
    net = NetworkController::Instance();
    Open();
    lines.clear();
    call(net->Request());
    net->SendCurrentBatch();
    Run(0.2);
    std::lock_guard guard(lock);
    // The first line is the batch itself, the second the call. If no more than one line came, the
    // call sent nothing, as RateApplication(5) does.
    return lines.size() > 1 ? lines[1] : "nothing";
  }
};

TEST_F(RequestsTest, TheFacadeSendsItsTable) {
  // An empty argument isn't treated alike everywhere: ClickBuilding sends "bonus":null, while
  // GetAward leaves promotion_id out, and stop with it. BuyItem repeats the id for each piece, so
  // three of item 7 are [7,7,7] and none is []. The cheat for money drops the third argument, the
  // one for items sends it as itemId.
  const std::pair<std::function<void(NetworkRequest&)>, const char*> cases[] = {
      {[](auto& net) { net.ClickBuilding(0, {}); }, R"(Building\ClickBuilding {"sceneId":0,"bonus":null})"},
      {[](auto& net) { net.ClickBuilding(0, 50); }, R"(Building\ClickBuilding {"sceneId":0,"bonus":50})"},
      {[](auto& net) { net.DeactivateDisaster(DisasterType::flood, 12, 0); }, R"(Building\ClickBuilding {"sceneId":0,"disaster":[1,12]})"},
      {[](auto& net) { net.DoStartProduction(2, 19, 7); },
       R"(Building\StartProduction {"productionId":2,"entityId":19,"buildingSceneId":7})"},
      {[](auto& net) { net.BuyItem(7, 3); }, R"(BuyItems {"itemIds":[7,7,7]})"},
      {[](auto& net) { net.BuyItem(7, 0); }, R"(BuyItems {"itemIds":[]})"},
      {[](auto& net) {
         net.BuyItem(std::vector{ItemResource(5, 2), ItemResource(9, 1)});
       },
       R"(BuyItems {"itemIds":[5,5,9]})"},
      {[](auto& net) { net.UseItem(4, 1, 2, 8, "def", Direction::none, 30); },
       R"(UseItem {"x":1,"y":2,"itemId":4,"sceneId":8,"entityId":30,"location":"def","dir":"se"})"},
      {[](auto& net) { net.GetAward(3, {}, true); }, R"(GetAward {"award_id":3})"},
      {[](auto& net) { net.GetAward(3, 8, false); }, R"(GetAward {"award_id":3,"promotion_id":8})"},
      {[](auto& net) { net.GetAward(3, 8, true); }, R"(GetAward {"award_id":3,"promotion_id":8,"stop":true})"},
      {[](auto& net) { net.ClearVar("X"); }, R"(SetClientVar {"name":"X","value":null})"},
      {[](auto& net) { net.SaveSettigns(true, false, 2, true); },
       R"(SaveSettings {"sound":true,"music":false,"quality":2,"payConfirm":true})"},
      {[](auto& net) { net.FinishTutorial(); }, R"(UpdateTutorialStep {"step":999})"},
      {[](auto& net) { net.SetPushToken("d", Platform::Android, "t"); },
       R"(SetNotificationToken {"deviceId":"d","platform":1,"token":"t"})"},
      {[](auto& net) { net.DoCheat(CheatType::money, 100, 7); }, R"(Cheat {"type":"money","count":100})"},
      {[](auto& net) { net.DoCheat(CheatType::item, 3, 7); }, R"(Cheat {"type":"item","count":3,"itemId":7})"},
      {[](auto& net) { net.RateApplication(0); }, R"(RateApplication {"rate":0})"},
      {[](auto& net) { net.RateApplication(5); }, "nothing"},
  };
  for (auto& [call, line] : cases) EXPECT_EQ(LineOf(call), line);
}

TEST_F(RequestsTest, RequestClassesSendTheirKeys) {
  using Make = std::function<std::unique_ptr<Request>()>;
  // The type key is sent for BuildStep but not for Production, and a cash of 0 is still written.
  // SetSkinRequest with std::nullopt sends the scene alone.
  const std::pair<Make, const char*> cases[] = {
      {[] { return std::make_unique<FlushTimerRequest>(FlushTimerType::Production, 7, 3, std::nullopt, false); },
       R"(FlushTimer {"sceneId":7,"cash":3,"free_tutor":false})"},
      {[] { return std::make_unique<FlushTimerRequest>(FlushTimerType::BuildStep, 7, 0, std::nullopt, false); },
       R"(FlushTimer {"type":"flushStepCd","sceneId":7,"cash":0,"free_tutor":false})"},
      {[] { return std::make_unique<SetSkinRequest>(7, std::nullopt); }, R"(Skins\ChangeForSceneObject {"scene_id":7})"},
      {[] { return std::make_unique<CraftItemRequest>(7, 2); }, R"(Craft\CraftItem {"id":2,"sceneId":7})"},
      {[] { return std::make_unique<DamageEntityRequest>(7, std::nullopt, "def", -1, nullptr); },
       R"(Entity\DamageEntity {"sceneId":7,"energyCount":0,"locationName":"def","activeQuestId":-1})"},
  };
  for (auto& [make, line] : cases) {
    // The request goes through net, not through the lambda's argument. net is read when the lambda
    // runs, which is after LineOf has put the new controller there.
    EXPECT_EQ(LineOf([&](NetworkRequest&) { net->SendRequest(make(), true, false); }), line);
  }
}

// What a feature hears of an answer that takes some reading. One that can't be read ends the session.
TEST_F(RequestsTest, AnswersAreReadForWhoeverAsked) {
  // Fixes the moment from which the expiry is counted: 1717200060 lies 60 s after it, hence "a1b2
  // for 60 s".
  main->SetServerTime(1717200000, false);
  std::string heard;
  auto list = [](const std::vector<int>& ids) { return fmt::format("[{}]", fmt::join(ids, " ")); };
  auto hash = [&](const GetUserHashRequest::Response& user) {
    heard = fmt::format("{} for {} s", user.Hash, (user.ExpirationTime - Clock::Now()) / std::chrono::seconds(1));
  };
  auto resolved = [&](const std::vector<int>& accepted, const std::vector<int>& granted) {
    heard = list(accepted) + " and " + list(granted);
  };
  auto whether = [&](bool is) { heard = is ? "yes" : "no"; };
  auto scores = [&](const std::optional<std::vector<PlayerScore>>& all) {
    // An empty optional is told as "none", so that a failed call differs from a list without
    // scores, which would leave the text empty.
    if (!all) heard = "none";
    for (auto& one : all.value_or(std::vector<PlayerScore>())) heard += fmt::format("{}: {} with {}. ", one.Rank, one.PlayerId, one.Score);
  };
  // An offer with one award and a period award of 2 gives "1 pays 1, then 2 ". Of those bought,
  // the one with an updateAt pays on, the one without it pays no more.
  auto offers = [&](const PeriodOffers::State& state) {
    // Each offer needs at least one period award: at(0) would throw std::out_of_range, which the
    // catch below doesn't take.
    for (auto& offer : state.offers)
      heard += fmt::format("{} pays {}, then {} ", offer.OfferId, offer.InstantAward.size(), offer.periodAward.Awards.at(0).count);
    for (auto& bought : state.boughtOffers)
      heard += fmt::format("{} pays {} ", bought.OfferId, bought.NextAwardTimestamp ? "on" : "no more");
  };

  using Make = std::function<std::unique_ptr<Request>()>;
  Make userHash = [&] { return std::make_unique<GetUserHashRequest>(Callback<GetUserHashRequest::Response>(this, hash)); };
  Make resolve = [&] {
    return std::make_unique<ResolveRequestRequest>(std::vector{1}, std::vector{2}, nullptr,
                                                   ResolveRequestRequest::ResponseHandler(this, resolved));
  };
  Make gift = [&] { return ResolveRequestRequest::ReceiveGift(9, {this, whether}); };
  Make wakeUp = [&] { return std::make_unique<GetWakeUpAwardRequest>(7, Callback<bool>(this, whether)); };
  Make groupScores = [&] { return std::make_unique<GetGroupScoresRequest>(3, GetGroupScoresRequest::OnScores(this, scores)); };
  Make periodOffers = [&] {
    auto request = std::make_unique<JsonRequest<PeriodOffers::State>>(NetworkRequestPeriodAwards::GetState);
    request->ObserveDeserialized().On(this, offers);
    return request;
  };

  struct Case {
    Make make;
    const char *answer, *told;
  };
  // What may be absent differs: a missing accepted is an empty list, but a missing friendIds or
  // expiration is unreadable. A gift counts only if its id is in granted; being in accepted isn't
  // enough. Among the scores the bare 8 is skipped, while an entry without a score spoils the
  // whole answer. An exception in the answer can be read, and tells the caller "no" or "none".
  for (auto& [make, answer, told] : std::vector<Case>{
           {userHash, R"({"hashInfo": {"hash": "a1b2", "expiration": 1717200060}})", "a1b2 for 60 s"},
           {userHash, R"({"hashInfo": {"hash": "a1b2"}})", "unreadable"},
           {userHash, R"({})", "unreadable"},
           {resolve, R"({"accepted": [1, 4], "granted": [2]})", "[1 4] and [2]"},
           {resolve, R"({"granted": [2]})", "[] and [2]"},
           {gift, R"({"granted": [9]})", "yes"},
           {gift, R"({"accepted": [9], "granted": []})", "no"},
           {wakeUp, R"({"friendIds": [5, 7]})", "yes"},
           {wakeUp, R"({"friendIds": [5]})", "no"},
           {wakeUp, R"({})", "unreadable"},
           {wakeUp, R"({"exception": {"code": 12}})", "no"},
           {gift, R"({"exception": {"code": 12}})", "no"},
           {groupScores, R"({"scores": [8, {"playerId": 5, "rank": 1, "score": 90}, {"playerId": 7, "rank": 2, "score": 40}]})",
            "1: 5 with 90. 2: 7 with 40. "},
           {groupScores, R"({"exception": {"code": 12}})", "none"},
           {groupScores, R"({"scores": [{"playerId": 5, "rank": 1}]})", "unreadable"},
           {periodOffers, R"({"offers": [{"id": 1, "IAP": {"google_play": "gems"}, "awards": [{"type": "cash", "count": 5}],
                                          "periodAwards": {"durationDays": 7, "awards": [{"type": "cash", "count": 2}]}}],
                              "boughtOffers": [{"id": 1, "daysLeft": 3, "updateAt": 1717200060}, {"id": 2, "daysLeft": 0}]})",
            "1 pays 1, then 2 1 pays on 2 pays no more "},
           {periodOffers, R"({"offers": []})", "unreadable"},
       }) {
    // The handlers for scores and offers append, so the text of the case before has to go.
    heard.clear();
    try {
      make()->OnResponse(std::make_shared<Json::Object>(*Json::Parse(answer).As<Json::Object>()));
    } catch (const DataError&) {
      // Only DataError stands for an answer that can't be read; another exception would leave the
      // loop and fail the test.
      heard = "unreadable";
    }
    EXPECT_EQ(heard, told) << answer;
  }
}

TEST(RequestMethod, NamesCarryThePrefixOfTheirGroup) {
  EXPECT_EQ(RequestMethod(NetworkRequetsSimple::CloseLocation).ServerMethodName(), "CloseLocation");
  EXPECT_EQ(RequestMethod(NetworkRequestBuilding::BuildBuilding).ServerMethodName(), "Building\\BuildBuilding");
  EXPECT_EQ(RequestMethod(NetworkRequestFortuneWheel::SpinWheel).ServerMethodName(), "LuckyWheel\\SpinWheel");
  EXPECT_EQ(RequestMethod(NetworkRequetsSimple::Log), RequestMethod::LogRequestMethod());
  // Both enumerators are called GiveQuest, so the group has to take part in the comparison.
  EXPECT_NE(RequestMethod(NetworkRequestQuest::GiveQuest), RequestMethod(NetworkRequestBingo::GiveQuest));
}
