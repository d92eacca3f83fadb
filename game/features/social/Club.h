#pragma once
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/states/TimerState.h"
#include "game/city/placement/BuildingInputHandlers.h"

struct DbEventItem;

// A party that is on. The player is always the first one there.
class EventState : public TimerState {
 public:
  static constexpr int MAX_EVENT_MEMBERS = 5;

  Event<> OnMembersChanged;

  EventState(const DbEventItem& party, Moment endTime, const std::vector<int>& guests);

  const DbEventItem& ClubEvent;

  const std::vector<int>& Members() const { return members; }
  int FreePlacesCount() const { return MAX_EVENT_MEMBERS - int(members.size()); }
  void AddNewMember(int playerId);
  void HireBot();
  std::string WorkAnimation(const Entity& club) const override;

 private:
  std::vector<int> members;  // by their player ids
};

// A house for parties. It waits until the player starts one, and pays when that is over.
class ClubEntity : public BuildingEntity {
 public:
  ClubEntity() : BuildingEntity(std::make_unique<EntityState>(EntityStateType::Waiting)) {}

  static ClubEntity* OfParty(int eventId);  // null if the player has none
  static void LoadParties(const Json::Object& profile);

  const DbEventItem* Party() const;
  EventState* Running() const { return dynamic_cast<EventState*>(State()); }
  void InitEvent(Moment endTime, const std::vector<int>& guests, bool isNew);
  void LetIn(int playerId);  // if a party is on, also while the house burns

 protected:
  void SetFirstState() override { SetState(std::make_unique<EntityState>(EntityStateType::Waiting)); }
  void NetworkSendLoot(Callback<> callback) override;
  void Looted() override;
};

class ClubInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;
};
