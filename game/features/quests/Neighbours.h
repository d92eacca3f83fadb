#pragma once
#include "engine/base/Event.h"
#include "game/base/Later.h"
#include "game/rules/Resource.h"

enum class DisasterType;

// What quests watch in parts of the game that come after them.

class IFriendRequests : public Later<IFriendRequests> {
 public:
  Event<> OnSentToRecommended;
  virtual int RecommendedCount() const { return 0; }
};

class ISeaOrders : public Later<ISeaOrders> {
 public:
  Event<> OnFinished;
};

class IDisasters : public Later<IDisasters> {
 public:
  Event<DisasterType> OnDisasterCure;  // it is paid for
};

class IBingoCards : public Later<IBingoCards> {
 public:
  Event<> OnCompleted;
};

class IWheelOfFortune : public Later<IWheelOfFortune> {
 public:
  Event<bool> OnSpinFinished;  // whether it has brought Brimbucks
};

// Parts of an expedition that open one after the other.
class IExpeditions : public Later<IExpeditions> {
 public:
  virtual bool IsZoneOpen(int /*zoneId*/) const { return false; }                              // on the map on show
  virtual std::vector<int> LocksOfZone(int /*zoneId*/) const { return {}; }                    // editor ids of what keeps it closed there
  virtual bool IsRegularExpedition(const std::string& /*locationId*/) const { return false; }  // opened for a while only
  virtual std::vector<int> GetExpeditionsQuests(const std::string& /*locationId*/) const { return {}; }
};

// Quests that belong to promotions.
class IQuestPromotions : public Later<IQuestPromotions> {
 public:
  virtual int GetPromotionIdWithQuest(int /*questId*/) const { return 0; }
  virtual std::vector<int> GetQuestsHere() const { return {}; }  // of the first one that shows in the current location
};
