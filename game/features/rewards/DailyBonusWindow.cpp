/*
 * Shows the five days of presents and carries out the player's choice. A day element sends the
 * request and reads the answer; the window hands out the awards and closes. On the fifth day the
 * player may take a chip instead, which goes through DailyBonusWindow::ChooseChip(), and a full
 * set of chips is exchanged for a casino in DailyBonusCasinoPanel. The chips held in the inventory
 * are the state that day element, panel and window share.
 */
#include "game/features/rewards/DailyBonusWindow.h"

#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/EntityController.h"
#include "game/city/hud/AwardController.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/net/Awards.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/rules/DailyBonus.h"
#include "game/rules/records/DbDailyBonus.h"
#include "game/ui/IconsManager.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr float roomOfButton = 66;  // below today's present

NetworkRequest& Server() { return NetworkController::Instance()->Request(); }

Moment EndOf(const DailyRollAutoApi& data) {
  // A roll with a day but no start can't be dated, so building it fails here with an error that
  // names the field.
  if (!data.DailyRollStartTime) throw DataError("dailyRollAuto.start", "is missing");
  // One day less than the total, because the start is itself day 1: four days after it, day 5
  // begins.
  return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*data.DailyRollStartTime) +
         std::chrono::days(DailyRoll::DaysTotal - 1);
}

}  // namespace

DailyRoll::DailyRoll(const DailyRollAutoApi& data) : DaySessionStarted(data.CurrentDay.value()), EndRollDateTime(EndOf(data)) {}

bool DailyRoll::CanHaveMoreCasino() {
  // Without a record for the casino there is none to offer. DailyBonusCasinoPanel::Init() relies
  // on this check having been made.
  if (!DataBaseController::Instance().GetEntityData(EntityID::CASINO)) return false;
  // Casinos still in the inventory count like those in the city: one standing and one held make
  // two.
  int casinos = Player::City().GetEntityCount(EntityID::CASINO, false, false) + Player::Held().GetItemCount(ItemID::CASINO_ID);
  return casinos < DailyBonus::CASINO_MAX;
}

std::vector<Resource> DailyRoll::AwardsOf(int day) {
  auto& bonuses = DataBaseController::Instance().dailyBonusDB->db.bonuses;
  auto bonus = std::ranges::find(bonuses, day, &DbBonus::id);
  if (bonus != bonuses.end()) return Resource::CreateAll(bonus->resources);
  // A day missing from the table is reported and gives an empty list, so its element just shows no
  // awards.
  Report::Error(fmt::format("DailyRoll: nothing is given on day {}", day));
  return {};
}

std::optional<Resource> DailyRoll::NextChip() {
  auto& chips = DailyBonus::Chips();
  // The first chip in list order that the player lacks: with the first and third held it is the
  // second. The day element shows this chip and ChooseChip() later gives it, so both must ask
  // here.
  auto next = std::ranges::find_if(chips, [](auto& chip) { return !Player::Held().HaveItems(chip); });
  return next == chips.end() ? std::nullopt : std::optional(*next);
}

void DailyBonusDayElement::Init(const DailyRoll& roll) {
  // On day 3, days 1 and 2 are past, 3 is today, and 4 and 5 are neither, which makes them next.
  bool isToday = Day == roll.DaySessionStarted, isPast = Day < roll.DaySessionStarted;
  DayField->SetText(isToday ? Localization::Loc(TodayKey()) : Localization::LocEx("#DAILY_BONUS_DAY", Day));
  auto awards = DailyRoll::AwardsOf(Day);
  // Runs over the slots, not the awards: with two slots and one award the second slot is hidden,
  // and awards beyond the last slot aren't shown. Icons are reached by the same index, so there
  // must be one for each count.
  for (size_t i = 0; i < AwardsCounts.size(); ++i) {
    bool isThere = i < awards.size();
    AwardsIcons[i]->Object().SetActive(isThere);
    AwardsCounts[i]->SetText(isThere ? "+" + ChangingCounter::Format(awards[i].count) : "");
    if (!isThere) continue;
    if (awards[i].IsItem()) IconsManager::SetItemIconToImage(AwardsIcons[i].Get(), *awards[i].id);
    else IconsManager::SetIconToImageBig(AwardsIcons[i].Get(), awards[i].type);
  }
  PrevDayBg->SetActive(isPast);
  ReceivedMark->SetActive(isPast);
  TodayBg->SetActive(isToday);
  NextDayBg->SetActive(!isPast && !isToday);
  Awards->SetActive(!isPast);
  ReceiveButtonPanel->SetActive(isToday);
  Loader->SetActive(false);
  ReceiveButtonText->SetActive(true);
  if (!isToday) return;
  auto& present = RectTransform::Of(*Awards);
  // Makes room for the button below. With a centred pivot, taking 66 off the height and moving up
  // by 33 leaves the top edge where it was. Both changes start from the present layout, so a
  // second Init() today would shrink it again.
  present.SetSizeDelta(present.SizeDelta() - Vector2(0, roomOfButton));
  present.SetAnchoredPosition(present.AnchoredPosition() + Vector2(0, roomOfButton / 2));
}

void DailyBonusDayElement::ShowAsPast() {
  DayField->SetText(Localization::LocEx("#DAILY_BONUS_DAY", Day));
  for (auto& part : {TodayBg, NextDayBg, Awards, ReceiveButtonPanel}) part->SetActive(false);
  PrevDayBg->SetActive(true);
  ReceivedMark->SetActive(true);
}

// Whoever has asked gets them, also if the window has gone meanwhile.
Callback<Answer> DailyBonusDayElement::AwaitAwards() {
  // Blocks a second tap while the request is under way.
  ReceiveButton->SetInteractable(false);
  ReceiveButtonText->SetActive(false);
  Loader->SetActive(true);
  // The window listens to this to let itself be closed from now on, as the awards no longer depend
  // on it.
  OnAwardsAsked.Raise();
  // The energy is announced when the present is asked for and landed when the answer comes. The
  // callback owns it, so it lasts as long as the wait, whatever happens to the element.
  return Callback<Answer>::OfValues([self = Ref(this), energy = std::make_shared<EnergyToCome>(DailyRoll::AwardsOf(Day))](auto& answer) {
    energy->Land();
    auto awards = ::Awards::Read(*answer);
    // Exactly one side gives the awards: the window, through the event, or this callback if the
    // element is gone.
    if (self) self->OnAwardsReceived.Raise(awards);
    else AwardController::GiveAwards(awards);
  });
}

void DailyBonusDayElement::Receive() {
  Server().GetDailyBonusChoose(AwaitAwards());
  AudioController::TryPlaySound(AudioClipType::AwardButtonClick);
}

void DailyBonusFifthDayElement::Init(const DailyRoll& roll) {
  auto chip = DailyRoll::CanHaveMoreCasino() ? DailyRoll::NextChip() : std::nullopt;
  // Must come before the base Init(), which asks TodayKey() for its text, and that looks at
  // whether the chip panel is active.
  ShowChips(chip.has_value());
  if (chip) IconsManager::SetItemIconToImage(ChipIcon.Get(), *chip->id);
  DailyBonusDayElement::Init(roll);
}

void DailyBonusFifthDayElement::ShowChips(bool on) {
  for (auto& part : {ChipReceiveButton, ChipPanel, Or}) part->SetActive(on);
}

void DailyBonusFifthDayElement::ReceiveCash() {
  // Takes the other choice away first, so that no chip can be picked while the cash is on its way.
  ShowChips(false);
  Server().GetDailyBonusChoose(true, AwaitAwards());
  AudioController::TryPlaySound(AudioClipType::GenericClick);
}

void DailyBonusFifthDayElement::ReceiveChip() {
  ShowAsPast();
  // Sends nothing itself: the window decides in ChooseChip() whether the server is told now or
  // with the casino.
  OnChipSelected.Raise();
  AudioController::TryPlaySound(AudioClipType::AwardButtonClick);
}

void DailyBonusCasinoPanel::Init() {
  // Keeps the marks right when a chip is added while the panel is open, as ChooseChip() does.
  Player::Held().OnItemCountChanged.On(this, [this](int, int, int) { UpdateValues(); });
  auto& chips = DailyBonus::Chips();
  for (size_t i = 0; i < ChipsIcons.size(); ++i) IconsManager::SetItemIconToImage(ChipsIcons[i].Get(), *chips.at(i).id);
  auto& productions = DataBaseController::Instance().GetEntityData(EntityID::CASINO)->buildingData->productions;
  // Whole hours, rounded down: 90 minutes would read as 1.
  int hours = int(std::chrono::duration_cast<std::chrono::hours>(productions.at(1).time).count());
  EveryTimeField->SetText(Localization::LocEx("#EVERY_TIME_DESC", hours));
  UpdateValues();
}

void DailyBonusCasinoPanel::UpdateValues() {
  auto& chips = DailyBonus::Chips();
  for (size_t i = 0; i < ChipsReceivedMarks.size(); ++i) {
    bool isHeld = Player::Held().HaveItems(chips.at(i));
    ChipsReceivedMarks[i]->SetActive(isHeld);
    ChipsIcons[i]->SetColor(isHeld ? Color::White : Color(1, 1, 1, 0.33f));
  }
  // The full set switches the panel from its explanation to the button for the casino.
  bool hasAll = Player::Currencies().HaveResources({chips.begin(), chips.end()});
  CasinoInfo->SetActive(!hasAll);
  ReceiveButton->SetActive(hasAll);
}

void DailyBonusCasinoPanel::ReceiveCasino() {
  waitingSpinner->SetWaiting(true);
  // Books the last chip before the casino is claimed. The exchange clears the flag at the same
  // time, so a second call doesn't send the choice again.
  if (std::exchange(isChoicePending, false)) Server().GetDailyBonusChoose(false);
  auto onReceived = [self = Ref(this)] {
    // The chips are taken only in the callback of the claim, and also if the panel has gone by
    // then; only the event needs it alive.
    for (auto& chip : DailyBonus::Chips()) Player::Held().AddItem(*chip.id, -1);
    if (self) self->OnCasinoReceived.Raise();
  };
  AwardController::ClaimAward(ActionAwardId::DAILY_BONUS, {}, false, ShowAwardType::hand, Callback<>::OfValues(onReceived));
}

void DailyBonusWindow::AddWindowToQueue(DailyRoll& roll) { Windows().Enqueue<DailyBonusWindow>(&roll); }

// Nothing leads back to it, and who misses a day begins anew: a tap beside it mustn't take the present away.
void DailyBonusWindow::Init(Ref<DailyRoll> roll) {
  BaseWindow::Init();
  CloseOnClickFree = false;
  for (auto& day : DayElements) {
    day->Init(*roll);
    // Once the present is asked for, a tap beside the window can't lose it: AwaitAwards() gives it
    // even without the window.
    day->OnAwardsAsked.On(this, [this] { CloseOnClickFree = true; });
    day->OnAwardsReceived.On(this, [this](const std::vector<Resource>& awards) {
      AwardController::GiveAwards(awards);
      Close();
    });
  }
  CloseButton->SetActive(false);
  bool hasCasino = DailyRoll::CanHaveMoreCasino();
  CasinoPanel->Object().SetActive(hasCasino);
  // The fifth day hides its chips under the same condition, so there is nothing to listen to.
  if (!hasCasino) return;
  CasinoPanel->Init();
  CasinoPanel->OnCasinoReceived.On(this, [this] { Close(); });
  // The list has to end with the fifth day's element, as the result of the cast is used as it is.
  auto* last = dynamic_cast<DailyBonusFifthDayElement*>(DayElements.back().Get());
  last->OnChipSelected.On(this, &DailyBonusWindow::ChooseChip);
}

// With the last chip the casino is the choice: until the player takes it, nothing is booked.
void DailyBonusWindow::ChooseChip() {
  // Asked before the chip is added; afterwards the answer would be the following one.
  auto chip = DailyRoll::NextChip();
  if (!chip) return;
  bool isLast = *chip == DailyBonus::Chips().back();
  CasinoPanel->isChoicePending = isLast;
  CloseOnClickFree = !isLast;
  // An earlier chip is booked at once and the window may be closed. The last one leaves the
  // request to ReceiveCasino() and the window stays shut to taps and without its close button.
  if (!isLast) Server().GetDailyBonusChoose(false);
  Player::Held().AddItem(*chip);
  CloseButton->SetActive(!isLast);
}
