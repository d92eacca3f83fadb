/*
 * Sends the server a long series of sample calls with fixed, made-up arguments when "calls" is
 * typed in the console. Send starts with those that have a function of their own in FriendCalls,
 * BingoCalls or NetworkRequest, and then builds the remaining requests itself and hands them to
 * the controller. No result is looked at here, so what the server made of a call has to be read
 * elsewhere, such as in the log.
 */
#include "game/features/devtools/EveryCall.h"

#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/features/bingo/BingoCalls.h"
#include "game/features/bingo/BingoRequests.h"
#include "game/features/locations/ExpeditionRequests.h"
#include "game/features/promotions/SlotQuestRequests.h"
#include "game/features/purchases/RewardRequests.h"
#include "game/features/rndquests/SeaJourneysRequests.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/FriendRequests.h"
#include "game/features/social/NewsRequests.h"
#include "game/features/stickerbook/StickerbookRequests.h"
#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/ProfileRequests.h"

namespace {

// The controller is fetched when the command runs, not when it is registered, so it needn't exist
// at the start of the program. What follows the command's name is ignored.
const AtStart command([] {
  DeveloperConsole::Register("calls", "Send one call of each kind that no feature sends yet", [](const std::string&) {
    EveryCall::Send(*NetworkController::Instance());
    return "";
  });
});

constexpr int one = 1;  // a quest, a slot, a friend ...

// These functions build and send their requests by themselves. Those of FriendCalls and BingoCalls
// need no server object; the others are called on the one passed in.
void SendFacade(NetworkRequest& server) {
  FriendCalls::GetFriendsShortInfo({one}, {});
  // GetFriends has a form with names and a network and one without, and both are called.
  FriendCalls::GetFriends({"a friend"}, Socials::Facebook, {});
  FriendCalls::GetFriends({});
  FriendCalls::GetRecommendedFriends({});
  FriendCalls::RemoveFriend(one);
  FriendCalls::DeclineFriendRequest(one);
  FriendCalls::GetRequests();
  FriendCalls::GetWakeUpState({});
  server.HelpFriend(one, one, one, true, one);
  // Only the name is given; the other fields keep their defaults.
  FriendCalls::SendSocialData({.name = "Ada"});
  FriendCalls::CheckSocialLink(Socials::Facebook, "id", {});
  FriendCalls::AttachProfile(Socials::Facebook, "id", true, {}, {});
  FriendCalls::DetachProfile(Socials::Facebook, "id", {});
  server.FinishEvent(one, {});
  // Both forms again, with and without the flag.
  server.GetDailyBonusChoose(true, {});
  server.GetDailyBonusChoose({});
  BingoCalls::GetBingo({});
  BingoCalls::GetBingoTable(false, {}, {});
  BingoCalls::CompleteBingo({});
  BingoCalls::BingoDropTableTimer();
  BingoCalls::GetBingoQuest(one, false, {});
  BingoCalls::BingoQuestComplete(one, {});
  BingoCalls::BingoCollectExcercise(one, 0, 1, 1, {});
  BingoCalls::BingoQuestSkip(one, 5, {}, {});
  BingoCalls::Track(MainTrackType::bingo, "window", 0);
}

}  // namespace

// From the console this gets the game's own controller, so the calls go out for the profile that
// is playing. A further request needs just one more line with send.
void EveryCall::Send(NetworkController& net) {
  SendFacade(net.Request());
  // Takes over the bare pointer at once, so each request made with new below has an owner before
  // the controller gets it. The two flags are the same for all of them.
  auto send = [&net](Request* call) { net.SendRequest(std::unique_ptr<Request>(call), true, false); };
  // A function that returns the list {1}, not the list itself: the two requests that use it take
  // something to call for their numbers.
  auto ids = [] { return std::vector{one}; };
  send(new GetUserHashRequest({}));
  send(new GetUserByHashRequest("hash", {}));
  send(new SendFriendRequestRequest(one, false, {}));
  send(new SendRequestRequest({one}, one, true));
  // These three come from factory functions, whose result the controller takes as it is. They
  // can't go through send, which expects a bare pointer.
  net.SendRequest(ResolveRequestRequest::AcceptRequest(one), true, false);
  net.SendRequest(ResolveRequestRequest::ReceiveGift(one, {}), true, false);
  net.SendRequest(ResolveRequestRequest::Expire(one), true, false);
  send(new WakeUpRequestRequest(one));
  send(new WakeUpRequest({}));
  send(new GetWakeUpAwardRequest(one, {}));
  send(new GetEncouragementsRequest({}));
  send(new ResolveEncouragementsRequest(one, {}));
  send(new UseCodeRequest("code", true, {}));
  send(new MarkNewsReadRequest());
  send(new GetNewsAwardRequest(one, {}));
  send(new GetGroupInfoRequest(one, {}));
  send(new GetGroupScoresRequest(one, {}));
  send(new GetLeaderboardAwardRequest(one, {}));
  send(new UnlockStickerbookRequest());
  send(new LearnStickerRequest({one}));
  send(new SeeStickerRequest({one}));
  send(new PasteStickerRequest(one, {}));
  send(new FinishStageRequest(one, {}));
  send(new FinishCollectionRequest(one, {}));
  send(new ExpeditionGetFreeEnergy({}));
  send(new GhostShootRequest("def", one, {}, one));
  // The time is that of the moment of sending, while the other values written in this list are
  // constants.
  send(new GhostRespawnRequest({}, one, "def", Clock::Now()));
  send(new GhostWasSeenRequest(ids, "def"));
  send(new DamageEntityRequest(one, {}, "def", one, {}));
  send(new BuyChestRequest(one, {}));
  send(new GetWheelRequest({}));
  send(new SpinWheelRequest({}, "item"));
  send(new BuyScratchCardRequest(one, {}));
  send(new ScratchSlotRequest(one, 0));
  send(new GetCardAwardsRequest(one));
  send(new PromotionRequests::GiveQuestRequest(one, one, one, true, {}));
  send(new PromotionRequests::PromotionCollectExerciseRequest(one, one, 0, 1, 1));
  send(new PromotionRequests::PromotionSkipExerciseRequest(one, one, 0, 5, {}));
  // 2.5 is a fraction, unlike the whole amounts in the calls around it. The bingo counterpart
  // further down sends the same.
  send(new PromotionRequests::UnitCostExerciseRequest(one, one, 0, 2.5f));
  send(new PromotionRequests::PromotionCompleteQuestRequest(one, one));
  send(new PromotionRequests::PromotionRemoveQuestRequest(one, one));
  send(new PromotionRequests::PromotionSpeedUpQuestRequest(one, one));
  send(new PromotionRequests::PlaceEntitiesRequest(one, ids));
  send(new PromotionRequests::DistributeToLeaderboardRequest(one));
  send(new SeaJourneysGetStateRequest());
  send(new SeaJourneysGiveQuestRequest(one, one, false));
  send(new SeaJourneysCompleteQuestRequest(one));
  send(new SeaJourneysRemoveQuestRequest(one));
  send(new SeaJourneysSkipQuestCooldownRequest(one));
  send(new BingoRemoveQuestRequest(one));
  send(new BingoUnitCostExerciseRequest(one, 0, 2.5f));
  send(new AcceptPrivacyRequest());
  send(new RateAppRequest(RateAppRequest::Type::rate));
  send(new TrackZoneUnlockedRequest("def", one));
}
