/*
 * Gets a promotion its leaderboard in steps: it asks the server to assign a group, reads the
 * group's id back from the saved vars and fetches that leaderboard. Only when the fetch completes
 * is groupId set and LeaderboardActivated raised, so from then on Leaderboard() has an id to look
 * up. A groupId passed to the constructor makes all this unnecessary.
 */
#include "game/features/promotions/LeaderboardPromoComponent.h"

#include "engine/base/JsonMembers.h"
#include "game/features/promotions/PromotionRequests.h"
#include "game/features/promotions/SlotQuestRequests.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"

LeaderboardPromoComponent::LeaderboardPromoComponent(int promoId, const Json& leaderboardsData, std::optional<int> groupId,
                                                     bool leaderboardViewed)
    : promoId(promoId), groupId(groupId), leaderboardViewed(leaderboardViewed) {
  // Data that isn't an object leaves Stage at -1.
  if (auto* settings = leaderboardsData.As<Json::Object>()) Stage = Member<int>(*settings, "stage", -1);
}

LeaderboardPtr LeaderboardPromoComponent::Leaderboard() const {
  if (groupId) return LeaderboardsController::Current()->GetById(*groupId);
  Report::Error("LeaderBoardPromoComponent: can't request LeaderBoard before it is activated!");
  return nullptr;
}

// Both calls leave together, in this order.
void LeaderboardPromoComponent::ActivateLeaderboards() {
  // isAsking stays set, so calls made while the answer is on its way send nothing more.
  if (groupId || std::exchange(isAsking, true)) return;
  Send<PromotionRequests::DistributeToLeaderboardRequest>(promoId);
  auto request = std::make_unique<PromotionRequests::GetPromotionVarRequest>(
      promoId, "groupId", Callback<Json>(this, &LeaderboardPromoComponent::FetchLeaderboards));
  NetworkController::Instance()->SendRequest(std::move(request), true, true);
}

void LeaderboardPromoComponent::FetchLeaderboards(const Json& group) {
  int id = 0;
  if (!group.Get(id)) return Report::Error("the server has no group for a promotion");
  LeaderboardsController::Current()->Fetch(id).Completed(this, [this, id](auto&) {
    groupId = id;
    LeaderboardActivated.Raise();
  });
}

void LeaderboardPromoComponent::MarkViewed() {
  // A tab viewed in an earlier session comes in as true through the constructor and isn't reported
  // again.
  if (std::exchange(leaderboardViewed, true)) return;
  Send<PromotionRequests::SetPromotionVarRequest>(promoId, "leaderboardTabViewed", Json(true));
}
