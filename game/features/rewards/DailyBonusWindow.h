/*
 * The daily presents as data, as a running roll and as the parts of their window. DailyRollAutoApi
 * is read from the profile and becomes a DailyRoll, which the window gets and passes to its day
 * elements. The elements and the casino panel don't know the window: they raise events, and the
 * window subscribes to them in Init(). Describe() binds the fields of each part to names in its
 * data.
 */
#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/profile/OfPlayer.h"
#include "game/rules/Resource.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

struct DailyRollAutoApi {
  std::optional<int64_t> DailyRollStartTime;  // in the server's seconds
  std::optional<int> CurrentDay;              // 1 to 5; none if today's present has been taken

  // Neither field is required here, so a section without a day can still be read.
  template <class Fields>
  void Describe(Fields& f) {
    f("start", DailyRollStartTime);
    f("day", CurrentDay);
  }
};

// Five days with a present each, for who comes back every day.
class DailyRoll : public OfPlayer<DailyRoll> {
 public:
  static constexpr int DaysTotal = 5;

  // Needs both the day and the start; it throws if either is missing.
  explicit DailyRoll(const DailyRollAutoApi& data);

  // Fixed for the life of the roll: it doesn't move on when a new day begins during play.
  const int DaySessionStarted;
  const Moment EndRollDateTime;  // when the last day begins

  // These three need no roll; they look at the tables and at what the player has now, so their
  // answers change with the inventory.
  static bool CanHaveMoreCasino();
  static std::vector<Resource> AwardsOf(int day);
  static std::optional<Resource> NextChip();  // none if the player has all of them
};

// One day of the five.
class DailyBonusDayElement : public Component {
 public:
  // Raised when the request is about to be sent, OnAwardsReceived when its answer is there.
  // Whoever listens to the second has to give the awards to the player.
  Event<> OnAwardsAsked;
  Event<std::vector<Resource>> OnAwardsReceived;

  // Meant for one call per element, as it changes the layout of today's present in place.
  virtual void Init(const DailyRoll& roll);
  void Receive();

  template <class Fields>
  void Describe(Fields& f) {
    f("day", Day, Required);
    f("dayField", DayField, Required);
    f("past", PrevDayBg, Required);
    f("today", TodayBg, Required);
    f("next", NextDayBg, Required);
    f("received", ReceivedMark, Required);
    f("awards", Awards, Required);
    f("receivePanel", ReceiveButtonPanel, Required);
    f("loader", Loader, Required);
    f("receiveText", ReceiveButtonText, Required);
    f("icons", AwardsIcons, Required);
    f("counts", AwardsCounts, Required);
    f("receiveButton", ReceiveButton, Required);
  }

 protected:
  // Shows the day as taken without waiting for the server.
  void ShowAsPast();
  Callback<std::shared_ptr<const Json::Object>> AwaitAwards();
  virtual const char* TodayKey() const { return "#BONUS_TODAY"; }

  int Day = 0;
  Ref<Label> DayField;
  Ref<SceneObject> PrevDayBg, TodayBg, NextDayBg, ReceivedMark, Awards, ReceiveButtonPanel, Loader, ReceiveButtonText;
  // Parallel to AwardsCounts: the same index is the same award, so the two must be equally long.
  std::vector<Ref<Image>> AwardsIcons;
  std::vector<Ref<Label>> AwardsCounts;
  Ref<Button> ReceiveButton;
};

// The last one, with a choice: its present, or a chip.
class DailyBonusFifthDayElement : public DailyBonusDayElement {
 public:
  // The chip isn't in the inventory yet when this is raised; the listener adds it.
  Event<> OnChipSelected;

  void Init(const DailyRoll& roll) override;
  void ReceiveCash();
  void ReceiveChip();

  template <class Fields>
  void Describe(Fields& f) {
    // The base fields come first and are all still required for the last day.
    DailyBonusDayElement::Describe(f);
    f("chipButton", ChipReceiveButton, Required);
    f("chipPanel", ChipPanel, Required);
    f("chipIcon", ChipIcon, Required);
    f("or", Or, Required);
  }

 protected:
  // Depends on the panel's state at the moment of the call, so the chips must be shown or hidden
  // beforehand.
  const char* TodayKey() const override { return ChipPanel->IsActive() ? "#BONUS_CHOOSE" : "#BONUS_TODAY"; }

 private:
  void ShowChips(bool on);

  Ref<SceneObject> ChipReceiveButton, ChipPanel, Or;
  Ref<Image> ChipIcon;
};

// Four chips are worth a casino.
class DailyBonusCasinoPanel : public Component {
 public:
  Event<> OnCasinoReceived;

  // Only for a player who can have another casino; it uses the casino's record without checking
  // for it.
  void Init();
  void ReceiveCasino();
  bool isChoicePending = false;  // the last chip is only told to the server with the casino

  template <class Fields>
  void Describe(Fields& f) {
    f("receiveButton", ReceiveButton, Required);
    f("info", CasinoInfo, Required);
    f("icons", ChipsIcons, Required);
    f("marks", ChipsReceivedMarks, Required);
    f("everyTime", EveryTimeField, Required);
    f("spinner", waitingSpinner, Required);
  }

 private:
  // Sets the marks and the button anew from the inventory, so it can run any number of times.
  void UpdateValues();

  Ref<SceneObject> ReceiveButton, CasinoInfo;
  std::vector<Ref<Image>> ChipsIcons;
  std::vector<Ref<SceneObject>> ChipsReceivedMarks;
  Ref<Label> EveryTimeField;
  Ref<WaitingSpinner> waitingSpinner;
};

// Hands out what the day elements receive and decides when it may be closed: not before a present
// is asked for or a chip other than the last is chosen.
class DailyBonusWindow : public DataWindow<Ref<DailyRoll>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/DailyBonusWindow";

  static void AddWindowToQueue(DailyRoll& roll);
  using DataWindow::Init;
  void Init(Ref<DailyRoll> roll) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("days", DayElements, Required);
    f("casino", CasinoPanel, Required);
    f("closeButton", CloseButton, Required);
  }

 private:
  void ChooseChip();

  // In order, with the fifth day's element at the end, where Init() looks for it.
  std::vector<Ref<DailyBonusDayElement>> DayElements;
  Ref<DailyBonusCasinoPanel> CasinoPanel;
  // Hidden from the start; ChooseChip() shows it after a chip that isn't the last.
  Ref<SceneObject> CloseButton;
};
