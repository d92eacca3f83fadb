#pragma once
#include "engine/base/Event.h"
#include "game/rules/Resource.h"

enum class DisasterType;

// What quests watch in parts of the game that may not be there yet. Such a part derives from its interface and makes itself `current`;
// until then nothing ever happens in it.
template <class T>
class Neighbour : public Living {
 public:
  virtual ~Neighbour() = default;

  static T& Current() {
    static T none;
    return current ? *current : none;
  }
  static inline Ref<T> current;
};

class IFriendRequests : public Neighbour<IFriendRequests> {
 public:
  Event<> OnSentToRecommended;
  virtual int RecommendedCount() const { return 0; }
};

class ISeaOrders : public Neighbour<ISeaOrders> {
 public:
  Event<> OnFinished;
};

class IDisasters : public Neighbour<IDisasters> {
 public:
  Event<DisasterType> OnDisasterCure;  // it is paid for
};

class IBingoCards : public Neighbour<IBingoCards> {
 public:
  Event<> OnCompleted;
};

class IWheelOfFortune : public Neighbour<IWheelOfFortune> {
 public:
  Event<bool> OnSpinFinished;  // whether it has brought Brimbucks
};

// Parts of an expedition that open one after the other.
class IExpeditions : public Neighbour<IExpeditions> {
 public:
  virtual bool IsZoneOpen(int /*zoneId*/) const { return false; }                              // on the map on show
  virtual std::vector<int> LocksOfZone(int /*zoneId*/) const { return {}; }                    // editor ids of what keeps it closed there
  virtual bool IsRegularExpedition(const std::string& /*locationId*/) const { return false; }  // opened for a while only
  virtual std::vector<int> GetExpeditionsQuests(const std::string& /*locationId*/) const { return {}; }
};

// Quests that belong to promotions.
class IQuestPromotions : public Neighbour<IQuestPromotions> {
 public:
  virtual int GetPromotionIdWithQuest(int /*questId*/) const { return 0; }
  virtual std::vector<int> GetQuestsHere() const { return {}; }  // of the first one that shows in the current location
};
