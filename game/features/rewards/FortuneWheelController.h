#pragma once
#include "game/base/TimerManager.h"
#include "game/profile/Energy.h"
#include "game/profile/OfPlayer.h"
#include "game/profile/PayData.h"
#include "game/profile/ShowAdManager.h"

enum class FortuneWheelAwardType { item, material, cash, money };
constexpr auto NamesOf(FortuneWheelAwardType) {
  using enum FortuneWheelAwardType;
  return Names<FortuneWheelAwardType>({{"item", item}, {"material", material}, {"cash", cash}, {"money", money}});
}

// What a sector of the wheel pays.
struct FortuneWheelAward {
  FortuneWheelAwardType Type{};
  int ItemId = 0, Count = 0;
  bool IsNeedItem = false;  // the player is looking for it

  Resource ToResource() const;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", Type, Required);
    f("itemId", ItemId);
    f("count", Count);
    f("needItem", IsNeedItem);
  }
};

// The wheel of fortune as the server gives it. The server decides which sector wins and what it pays; here a turn is paid for, and the prize
// waits until the player has seen it.
class FortuneWheelController : public OfPlayer<FortuneWheelController> {
 public:
  Event<> OnSpinWheelFinished;  // the answer is here: the wheel may come to rest
  Event<> OnRefreshWheelWindow;
  Event<std::optional<Resource>> OnShowAdComplete;  // nothing if no single award is left to be shown

  FortuneWheelController(const Json::Object* luckyWheel, const AdPlacement& ads);
  ~FortuneWheelController();

  void Spin(Callback<bool> callback);  // whether it was paid for
  void UpdateData();
  void ApplyCurAward();      // the player has seen the prize
  void SetWatched(bool to);  // a window shows the prizes; without one they count at once

  int GetSectorsCount() const { return int(sectors.size()); }
  const FortuneWheelAward* GetSectorAward(int sector) const;  // null if it has none
  int GetCashPrice() const { return cash; }
  int GetTicketItemId() const { return ticketItemId.value_or(0); }
  int GetTicketItemCount() const;
  int GetTicketItemLimit() const;
  const FortuneWheelAward* GetCurAward() const { return curAwards.empty() ? nullptr : &curAwards[0]; }
  int CurrentSectorId() const { return currentSectorId; }
  bool IsFirstWheel() const { return isFirstWheel; }
  bool IsUpdatingData() const { return isUpdatingData; }

  // Films that are worth a prize.
  void ShowAd();
  void RequestAdAward();  // without a film
  bool IsReadyToShowAd() const;
  bool IsAdAwaited() const { return adResult.has_value(); }  // a film runs, or its prize is on the way
  int CurrentAdsCount() const { return currentAdsCount; }
  Moment NextAdTime() const { return nextAdTime; }

 private:
  using Sector = std::vector<FortuneWheelAward>;

  void Send(const char* spinMethod);
  void OnSpun(const Json::Object& answer);
  void ReadWheel(const Json::Object& data);
  void ShowGrantedAwards(const Json::Object& data) const;
  void CheckNeededItems();
  void SetAdsInfo(const AdPlacement::CurrentAds& ads);
  void StartNextAdTimer(Moment end);
  void OnNextAd();
  void AwaitAd(bool isClosed);
  void OnAdResult(const std::optional<ShowAdResponse>& response);

  std::vector<Sector> sectors;
  std::optional<int> ticketItemId;
  int cash = 0;
  bool isFirstWheel = false, isUpdatingData = false, isWatched = false;
  int currentSectorId = 0;
  std::vector<FortuneWheelAward> curAwards;  // won, and not yet given
  std::optional<Resource> curAdAward;
  EnergyToCome adEnergy;

  AdPlacement::Settings adSettings;
  int currentAdsCount = 0;
  Moment nextAdTime;
  TimerPtr nextAdTimer;
  std::optional<Subscription> adResult;
};
