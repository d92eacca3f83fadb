#pragma once
#include "game/base/RequestResult.h"
#include "game/base/Vector2i.h"
#include "game/config/ExpansionsDB.h"
#include "game/profile/OfPlayer.h"
#include "game/profile/PayData.h"

struct EntityData;
struct ExpansionData;

// Whose land is whose, in the city on show.
class IExpansionsManager {
 public:
  virtual bool IsExpansionUnlocked(int id) const = 0;
  virtual bool CanUnlock(int id) const = 0;                       // is it for sale, as far as its neighbours allow?
  bool IsOpen(Vector2i cell, const std::string& location) const;  // is it land, and this city's?

 protected:
  ~IExpansionsManager() = default;
};

// The land of one city. That of a friend is never for sale.
class CityLand : public IExpansionsManager {
 public:
  explicit CityLand(const Json::Object& profile);

  bool IsExpansionUnlocked(int id) const override;
  bool CanUnlock(int) const override { return false; }

 protected:
  std::vector<int> UnlockedExpansions, UnlockedExpansionsExtra;  // as they were bought
};

// A time in which land costs fewer gems. As long as this is null, there is none.
class IExpansionSale : public Living {
 public:
  Event<> OnOver;
  virtual ~IExpansionSale() = default;
  virtual float Discount() const = 0;  // the share that is still to pay

  static inline Ref<IExpansionSale> current;
};

// The land that the player owns, and what he may still buy.
class ExpansionsManager : public OfPlayer<ExpansionsManager>, public CityLand {
 public:
  Event<int> OnExpansionUnlocked;  // its id

  explicit ExpansionsManager(const Json::Object& profile) : CityLand(profile) {}

  const ExpansionReqData* GetExpansionCostData(int id) const;  // null if there are no more for sale
  IExpansionSale* SaleOf(int id) const;                        // null if it isn't cheaper now
  int PriceOf(int id, AwardType currency) const;
  bool IsExpansionLockedByLevel(int id) const;
  std::optional<int> IsExpansionLockedByBuilding(int id) const;  // the building that has to be finished first
  bool CanUnlock(int id) const override;

  RequestResult<PayResult> TryToBuyExpansion(int id, const Resource& price, PayConfirmType confirmType);  // as long as that is its price
  void Unlock(int id, bool extra);
  void ExpansionUnlocked(int id) { OnExpansionUnlocked.Raise(id); }

  int GetUnlockedExpansionsCount() const { return int(UnlockedExpansions.size() + UnlockedExpansionsExtra.size()); }
  int GetUnlockedExpansionsCount(const std::function<bool(int)>& filter) const;
  std::vector<const ExpansionData*> GetExpansions(const std::string& location) const;  // all land that can be owned there
  std::vector<const ExpansionData*> GetUnlockedExpansions(const std::string& location) const;
  int GetExpansionsCount() const;  // and everywhere

  // Some buildings want so much land for each of their kind.
  bool IsLimitedByExpansionsCount(const EntityData& building) const { return MissingFor(building, GetUnlockedExpansionsCount()) > 0; }
  int GetNeedExpansionsToUnlockCount(const EntityData& building) const { return MissingFor(building, GetUnlockedExpansionsCount()); }
  bool IsTotalExpansionLimitReached(const EntityData& building) const { return MissingFor(building, GetExpansionsCount()) > 0; }

 private:
  static int MissingFor(const EntityData& building, int land);
};
