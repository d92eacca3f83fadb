#pragma once
#include "engine/base/Streams.h"
#include "game/base/TimerManager.h"
#include "game/profile/ShowAdManager.h"
#include "game/rules/records/DbEnergyClient.h"

// One of the two energies: a currency that comes back with time, up to a maximum that grows with the level.
class Energy : public Living {
 public:
  Event<AwardType> OnEnergyLimitReached;
  Event<> OnEnergyLimitReachedByTimer;
  Subject<Unit> OnCanSeeAdObservable;  // another number of advertisements may be watched
  Event<ShowResult, std::optional<ShowAdResponse>> OnShowAdResult;

  Energy(AwardType energyType, const EnergyData& data, const AdPlacement& adPlacement, const EnergyUiData& uiData);

  AwardType EnergyType() const { return energyType; }
  const EnergyData& Data() const { return data; }
  const EnergyUiData& UiData() const { return uiData; }
  int MaxEnergy() const;
  int Value() const;
  int Missing() const { return std::max(0, MaxEnergy() - Value() - toCome); }  // beside what is on its way
  std::shared_ptr<IReadOnlyTimer> Timer() const { return timer; }
  ReadOnlyRxProperty<bool> EnergyIsRecovering() const { return isRecovering; }

  // Spends energy on an entity. If there is too little, the energy window opens and nothing happens.
  bool TryToUse(int sceneId, int count);
  bool HaveEnergy(int count);
  void RestoreEnergy();
  static void SetEnergyCount(int count);  // of both, for developers

  // A refill for an advertisement. The screen is locked until the reward has been given.
  void ShowAd();
  void RequestAdAward();  // without showing any
  AdPlacementType GetAdPlacementType() const;
  bool IsCanSeeAd() const { return currentAdsCount > 0; }
  std::shared_ptr<IReadOnlyTimer> NextAdTimer() const { return nextAdTimer; }
  void SetAdsInfo(const AdPlacement::CurrentAds& ads);

 private:
  friend class EnergyToCome;

  void OnCurrencyCountChanged(AwardType type, int count, int diff);
  void OnLevelChanged();
  void OnTimerEnd();
  void StartTimer(Duration duration);
  void StartNextAdTimer(Moment end);
  void OnNextAd();
  void AwaitAd(bool isClosed);
  void OnAdResult(const std::optional<ShowAdResponse>& response);

  AwardType energyType;
  EnergyData data;
  EnergyUiData uiData;
  AdPlacement::Settings adSettings;
  TimerPtr timer;
  Moment nextEnergyUpdate;
  Duration overTime{};  // of the next step, already over when the last one was noticed
  BehaviourSubject<bool> isRecovering;
  int toCome = 0;
  int currentAdsCount = 0;
  TimerPtr nextAdTimer;
  Subscription adResult;
};

// What awards bring of it, from when the server has booked them until they land. Meanwhile energy fills up as if it were there.
class EnergyToCome {
 public:
  EnergyToCome() = default;
  explicit EnergyToCome(const std::vector<Resource>& awards);
  EnergyToCome(EnergyToCome&&) = default;
  EnergyToCome& operator=(EnergyToCome&& other) noexcept {
    std::swap(parts, other.parts);
    return *this;
  }
  ~EnergyToCome() { Land(); }

  void Land();  // before it is counted

 private:
  std::vector<std::pair<Ref<Energy>, int>> parts;
};

struct EnergyHelper {
  static bool IsEnergyResource(const Resource& resource);
  static Energy& GetEnergy(const Resource& resource);
};
