/*
 * Takes a party house through its states: it waits, then an EventState counts down with its list
 * of members, then a loot state shows what the party brings. InitEvent starts both a party just
 * paid for and those that LoadParties restores from the profile. When the time is up, or was up
 * from the beginning, the same lambda puts the loot state in place. NetworkSendLoot tells the
 * server that the party is finished, and Looted reports it to the player's events.
 */
#include "game/features/social/Club.h"

#include "engine/base/JsonMembers.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/placement/BuildingKind.h"
#include "game/city/tooltips/TooltipType.h"
#include "game/config/DataBaseController.h"
#include "game/features/social/ClubWindow.h"
#include "game/features/social/SocialController.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbEvents.h"
#include "game/rules/records/DbSkins.h"

namespace {

// A party that is over shows what it brings.
class PartyLootState : public EntityState {
 public:
  explicit PartyLootState(const DbEventItem& party) : EntityState(EntityStateType::Loot), party(party) {}

  std::optional<TooltipType> Tooltip(const Entity& club) const override {
    switch (party.bonus->resource->itemId) {
      case ItemID::STAR_ITEM: return TooltipType::star;
      case ItemID::CUP_ITEM: return TooltipType::cup;
      case ItemID::HEART_ITEM: return TooltipType::heart;
      default: return EntityState::Tooltip(club);
    }
  }

 private:
  // Held by reference, so the record must outlive the state.
  const DbEventItem& party;
};

}  // namespace

// The player's own id goes in first, or 0 where it isn't known, and the guests follow in their
// order: guests {7, 9} make three members and leave two places free.
EventState::EventState(const DbEventItem& party, Moment endTime, const std::vector<int>& guests)
    : TimerState(endTime, EntityStateType::Timer), ClubEvent(party), members{ProfileController::Instance()->PlayerId().value_or(0)} {
  members.insert(members.end(), guests.begin(), guests.end());
}

void EventState::AddNewMember(int playerId) {
  // A full party turns the newcomer away without raising the event, so no listener redraws for
  // nothing.
  if (FreePlacesCount() <= 0) return;
  members.push_back(playerId);
  OnMembersChanged.Raise();
}

// He takes his place also where nobody knows him.
void EventState::HireBot() {
  Friend* bot = SocialController::Current()->Bot();
  AddNewMember(bot ? bot->PlayerId : PlayerID::BOT);
}

std::string EventState::WorkAnimation(const Entity& club) const {
  // A skin's own animation goes before the party's. A club without a skin, or with one that names
  // none, uses the record's.
  std::string skin = club.SkinData() ? club.SkinData()->WorkAnimationModel() : "";
  return skin.empty() ? ClubEvent.animation : skin;
}

const DbEventItem* ClubEntity::Party() const { return DataBaseController::Instance().GetEventDataByBuildingId(Data->id); }

// Also in the warehouse, where it may have come at the start, because other things had grown.
ClubEntity* ClubEntity::OfParty(int eventId) {
  auto* party = DataBaseController::Instance().GetEventDataById(eventId);
  return party ? dynamic_cast<ClubEntity*>(Player::City().GetEntityByEntityId(party->buildingId, false)) : nullptr;
}

void ClubEntity::LoadParties(const Json::Object& profile) {
  auto* parties = ObjectIn(profile, "events");
  for (auto& [id, json] : parties ? *parties : Json::Object()) {
    auto* record = json.As<Json::Object>();
    auto* club = record ? OfParty(std::atoi(id.c_str())) : nullptr;
    if (!club || !club->IsBuildingFinished()) continue;
    // "timeleft" is read as a server timestamp, not as a span, and must be moved to the client's
    // clock before InitEvent compares it with Now.
    Moment end = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(Member<int64_t>(*record, "timeleft"));
    club->InitEvent(end, Member<std::vector<int>>(*record, "friends"), false);
  }
}

void ClubEntity::InitEvent(Moment endTime, const std::vector<int>& guests, bool isNew) {
  auto end = [this] { SetState(std::make_unique<PartyLootState>(*Party())); };
  if (endTime <= Clock::Now()) return end();
  auto state = std::make_unique<EventState>(*Party(), endTime, guests);
  // The listener goes on before SetState, because the pointer is empty once it has been moved.
  state->OnTimer.On(this, end);
  SetState(std::move(state));
  if (isNew) Player::Events().StartEvent(Party()->id);
}

void ClubEntity::LetIn(int playerId) {
  // Another state may lie over the party, so the whole chain is searched from the top down, while
  // Running() looks at the top state alone. With no party in the chain, nothing happens.
  for (auto* state = State(); state; state = state->previousState.get()) {
    if (auto* party = dynamic_cast<EventState*>(state)) return party->AddNewMember(playerId);
  }
}

void ClubEntity::NetworkSendLoot(Callback<> callback) {
  NetworkController::Instance()->Request().FinishEvent(Party()->id, PayOut(std::move(callback)));
}

void ClubEntity::Looted() {
  BuildingEntity::Looted();
  Player::Events().LootEvent(Party()->id);
}

bool ClubInputHandler::Interact() {
  bool isOpen = building.IsBuildingFinished() && (IsReady(EntityStateType::Waiting) || IsReady(EntityStateType::Timer));
  if (!isOpen) return BuildingInputHandler::Interact();
  AddWindowToQueue(ClubWindow::TEMPLATE_PATH);
  return true;
}

static const auto club = BuildingKind::With<ClubEntity, ClubInputHandler>(BuildingType::Club);
