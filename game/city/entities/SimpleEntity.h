#pragma once
#include "game/city/entities/BuildingEntity.h"
#include "game/rules/DecorBonus.h"

class DecorEntity;

// A house. It earns its income over a while, waits until the player collects, and starts again. Decor around it makes it richer.
class SimpleEntity : public BuildingEntity {
 public:
  static constexpr int MAX_DECOR_RAD = DecorBonus::reach;
  static constexpr int MAX_PERCENT_BONUS = DecorBonus::most;

  using BuildingEntity::BuildingEntity;
  void Init(const Place& place, const EntityData& data, const Json::Object* adInfo) override;
  void InitSimple(Moment endTime);  // of its income

  bool CanGetBonusFromDecor() const;
  int TotalBonus() const;                   // in percent, by the decor it is linked with
  int GetCurrentSimpleEntityBonus() const;  // by the decor around it right now
  bool IsAffectedBy(const DecorEntity& decor) const;
  void UpdateBonus();
  void OnDecorAdded(DecorEntity& decor);
  void OnDecorRemoved(DecorEntity& decor);
  void ClearBonus();

  void Destroy() override;

 protected:
  void SetFirstState() override;
  void NetworkSendLoot(Callback<> callback) override;
  void TellCollected() override;

 private:
  void MakeTimerState(Moment endTime);
  void MakeLootState();

  std::vector<Ref<DecorEntity>> closestDecorWithBonus;
};
