/*
 * Runs the wheel's window: it shows sectors, prices and ads, starts turns and presents the prize.
 * A paid turn blocks the window and starts the wheel; the server's answer sets the target sector
 * and the prize, and when the wheel rests the prize appears, until OnPrizeOk gives it and unblocks
 * everything. An ad follows the same end if it brings a single award. The flag isBlocked guards
 * the whole course, so that no refresh changes the wheel under a prize. The rules shown on the
 * first wheel block the window as well.
 */
#include "game/features/rewards/FortuneWheelWindow.h"

#include "engine/base/Waits.h"
#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/Player.h"
#include "game/ui/HintPanels.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/Utils.h"

namespace {

// Needs a living controller. OnClose asks for Current() itself, because the controller may be gone
// by then.
FortuneWheelController& Wheel() { return *FortuneWheelController::Current(); }
std::string Gain(int count) { return "+" + ChangingCounter::Format(count); }

}  // namespace

bool FortuneWheelRules::TryShow() {
  if (Player::Vars().GetVar<int>(CLIENT_VARS_KEY) == 1) return false;
  // Saved as soon as the rules open and not when they are read through, so leaving them early does
  // not bring them back.
  Player::Vars().SaveVar(CLIENT_VARS_KEY, 1);
  InTimeTutorialController::SetCompleted(InTimeTutorialController::SHOW_FORTUNE_WHEEL);  // nobody needs to show him the way any more
  Object().SetActive(true);
  SetStep(0);
  return true;
}

// A picture of it: nothing there can be touched.
void FortuneWheelRules::ShowContent(RectTransform& content, SceneObject& above) {
  // Each step gets its copy once; coming back to the step uses it again.
  if (!above.Children().empty()) return;
  auto& copy = Utils::CopyTo(content, above);
  copy.SetAnchors({});
  copy.SetSize(content.Size());
  copy.Place().SetPosition(content.Place().Position());
  for (auto* button : copy.Object().FindAllInChildren<Button>()) {
    if (auto* coloured = dynamic_cast<ExtButton*>(button)) coloured->SetGreyOnDisabled(false);
    button->SetTransition(Selectable::Transition::None);
    button->SetInteractable(false);
  }
}

void FortuneWheelRules::SetStep(int to) {
  stepIndex = to;
  ShowContent(*stepsContent.at(size_t(to)), stepsAnimators.at(size_t(to))->Object());
  bool isLast = stepIndex == STEPS_COUNT - 1;
  backButton->SetActive(stepIndex > 0);
  // The texts start at 2: step 0 takes the key that ends in 2, step 1 the one that ends in 3.
  rulesTextField->SetText(Localization::Loc("#MOBILE_TUTORIAL_FORTUNE_WHEEL_" + std::to_string(stepIndex + 2)));
  nextButtonTetField->SetText(Localization::Loc(isLast ? "#BINGO_FULL_RULES_CLOSE" : "#BINGO_FULL_RULES_NEXT"));
  for (int i = 0; i < int(stepsAnimators.size()); ++i) stepsAnimators[size_t(i)]->SetBool("close", i != stepIndex);
}

void FortuneWheelRules::NextStep() {
  EventSystem::IgnoreSecondTap();  // it would pass over the next step unread
  if (stepIndex == STEPS_COUNT - 1) Close();
  else SetStep(stepIndex + 1);
}

void FortuneWheelRules::OnTap() {
  auto& lit = *stepsContent.at(size_t(stepIndex));
  // Only a tap inside the part shown for this step leads on; the pointer is brought into that
  // part's own space for the test.
  if (lit.LocalRect().Contains(lit.FromScreen(Input::PointerPosition()))) NextStep();
}

void FortuneWheelRules::PrevStep() {
  if (stepIndex > 0) SetStep(stepIndex - 1);
}

void FortuneWheelRules::Close() {
  Object().SetActive(false);
  OnClosed.Raise();
}

void FortuneWheelWindow::Init() {
  BaseWindow::Init();
  // From here on the controller holds prizes back for this window; OnClose ends that.
  Wheel().SetWatched(true);
  RotationHelper->Init();
  RotationHelper->OnStopSpin.On(this, &FortuneWheelWindow::OnWheelRests);
  AdButton->OnClick.SetListener(this, [this] { OnAdButton(); });
  Wheel().OnSpinWheelFinished.On(this, &FortuneWheelWindow::OnSpun);
  Wheel().OnShowAdComplete.On(this, &FortuneWheelWindow::OnAdHandled);
  Wheel().OnRefreshWheelWindow.On(this, [this] {
    // While a turn, a film or the rules are under way the refresh is skipped. Each of them
    // refreshes the wheel itself when it ends.
    if (isBlocked) return;
    Start(AllowClosing());
    RefreshWheelData();
  });
  bool isThere = RefreshWheelData();
  // An ad may still be awaited from an earlier opening of the window. This comes after the
  // refresh, which would hide the loader and enable the ad button again.
  if (Wheel().IsAdAwaited()) AwaitFilm();
  if (isThere && !Wheel().IsUpdatingData()) return;
  Loader->SetActive(true);
  CloseOnClickFree = false;
  // If a request is already running this call does nothing, and the loader waits for that answer.
  Wheel().UpdateData();
}

// The back key leaves the rules first.
void FortuneWheelWindow::TryClose() {
  if (Rules->Object().IsActive()) return Rules->Close();
  BaseWindow::TryClose();
}

void FortuneWheelWindow::OnClose() {
  RotationHelper->OnClose();
  DropTimer();
  // Gives whatever prize is still pending, even if the wheel has not come to rest.
  if (auto wheel = FortuneWheelController::Current()) wheel->SetWatched(false);
}

bool FortuneWheelWindow::RefreshWheelData() {
  RefreshTickets();
  RefreshAds();
  Loader->SetActive(false);
  for (size_t i = 0; i < SectorsIconList.size(); ++i) ShowSector(i);
  // False tells Init that there is nothing to show yet, so it puts the loader back and asks the
  // server.
  if (Wheel().GetSectorsCount() == 0) return false;
  TryShowRules();
  return true;
}

void FortuneWheelWindow::RefreshTickets() {
  int tickets = Wheel().GetTicketItemCount();
  TicketText->SetText(fmt::format("{} / {}", tickets, Wheel().GetTicketItemLimit()));
  cashPrice->SetPrice({AwardType::cash, Wheel().GetCashPrice()});
  // Just one of the two buttons is visible, in step with Spin, which takes a ticket whenever there
  // is one.
  TicketButton->Object().SetActive(tickets > 0);
  CashButton->Object().SetActive(tickets == 0);
}

void FortuneWheelWindow::ShowSector(size_t index) {
  auto* award = Wheel().GetSectorAward(int(index));
  auto* icon = SectorsIconList[index].Get();
  icon->Object().SetActive(award);
  if (index < SectorsTextList.size()) SectorsTextList[index]->SetText(award ? Gain(award->Count) : "");
  if (!award) return;
  Resource resource = award->ToResource();
  if (resource.IsItem()) IconsManager::SetItemIconToImage(icon, award->ItemId, WHEEL_ITEM_ICON_PATH, WHEEL_ITEM_ICON_SUFFIX);
  else IconsManager::SetIconToImageBig(icon, resource.type);
}

void FortuneWheelWindow::TryShowRules() {
  // Closing the rules refreshes the wheel and so comes back here, but TryShow then finds its mark
  // and returns false.
  if (!Wheel().IsFirstWheel() || !Rules->TryShow()) return;
  isBlocked = true;
  Rules->OnClosed.On(this, [this] {
    isBlocked = false;
    RefreshWheelData();
  });
}

void FortuneWheelWindow::RefreshAds() {
  bool hasAds = Wheel().CurrentAdsCount() > 0;
  AdButton->Object().SetActive(hasAds);
  AdButton->SetInteractable(hasAds);
  AdWaitPanel->SetActive(!hasAds);
  DropTimer();
  if (hasAds) return;
  // At least a second ahead: a time in the past would let the timer end at once and refresh
  // without a pause.
  Moment next = std::max(Wheel().NextAdTime(), Clock::Now() + std::chrono::seconds(1));  // it may be unknown
  timer = Player::Timers().MakeTimer(next, {this, [this] {
                                              if (!isBlocked) RefreshWheelData();  // else what has been won would leave the wheel
                                            }});
  AdWaitTimer->SetTimer(timer);
}

void FortuneWheelWindow::DropTimer() {
  if (timer) timer->Stop();
  timer = nullptr;
}

void FortuneWheelWindow::OnSpin() {
  if (!isBlocked) Wheel().Spin({this, &FortuneWheelWindow::OnSpinPaid});
}

// Runs once the turn is paid for and does not wait for the server's answer, so the wheel starts
// turning at once.
void FortuneWheelWindow::OnSpinPaid(bool isPaid) {
  if (!isPaid) return;
  Block();
  RefreshTickets();
  AdButton->SetInteractable(false);
  AudioController::TryPlaySound(AudioClipType::BingoChoose);
  // The spin must exist before OnSpun names the sector, since SetTargetSector drops it otherwise.
  RotationHelper->StartSpin();
}

// Closes the ways to spin, leave or open the help. OnPrizeOk undoes each of these.
void FortuneWheelWindow::Block() {
  isBlocked = true;
  CloseOnClickFree = false;
  SpinPanel->SetActive(false);
  CloseButton->SetInteractable(false);
  HelpButton->SetInteractable(false);
}

void FortuneWheelWindow::OnSpun() {
  RotationHelper->SetTargetSector(Wheel().CurrentSectorId());
  // The prize panel is filled while it is still hidden; ShowPrize opens it after the wheel has
  // come to rest.
  if (auto* award = Wheel().GetCurAward()) SetPrize(award->ToResource());
}

void FortuneWheelWindow::SetPrize(const Resource& award) {
  auto* icon = PrizeIcon.Get();
  PrizeText->SetText(Gain(award.count));
  switch (award.type) {
    case AwardType::money: return IconsManager::SetIconToImage(icon, MONEY_BIG_ICON_PATH, false);
    case AwardType::material: return IconsManager::SetIconToImage(icon, GOODS_BIG_ICON_PATH, false);
    case AwardType::cash: return IconsManager::SetIconToImage(icon, CASH_BIG_ICON_PATH, false);
    case AwardType::item: return IconsManager::SetItemIconToImage(icon, *award.id, BIG_ITEM_ICON_PATH, BIG_ITEM_ICON_SUFFIX);
    default: return IconsManager::SetIconToImageBig(icon, award.type);
  }
}

// Without a prize the server has passed over the call.
void FortuneWheelWindow::OnWheelRests() { Wheel().GetCurAward() ? ShowPrize() : OnPrizeOk(); }

void FortuneWheelWindow::ShowPrize() {
  DownPanel->SetActive(false);
  AudioController::TryPlaySound(AudioClipType::GenericAwardLoot);
  Start(PrizeAppears());
}

// A step a frame, as quick as the eye follows.
Routine FortuneWheelWindow::PrizeAppears() {
  SceneObject& panel = Prize->Object();
  // The panel starts at a tenth of its size and grows by a fifth each frame, so it is full after
  // 13 frames. The full size is read from the panel itself.
  Vector3 full = panel.transform.LocalScale(), scale = full * 0.1f;
  float alpha = 0;
  panel.SetActive(true);
  for (; scale.x < full.x; scale *= 1.2f, alpha += 0.004f) {
    panel.transform.SetLocalScale(scale);
    Prize->SetAlpha(alpha);
    co_await NextFrame();
  }
  // The last step would overshoot or fall short, so the exact size and full opacity are set at the
  // end.
  panel.transform.SetLocalScale(full);
  Prize->SetAlpha(1);
}

Routine FortuneWheelWindow::PrizeDisappears() {
  SceneObject& panel = Prize->Object();
  Vector3 full = panel.transform.LocalScale(), scale = full;
  for (int i = 1; i <= 6; ++i) {
    panel.transform.SetLocalScale(scale *= 0.8f);
    // Opacity falls by 0.2 a frame and reaches 0 at the fifth; the sixth would be negative and is
    // held at 0.
    Prize->SetAlpha(std::max(0.f, 1 - 0.2f * float(i)));
    co_await NextFrame();
  }
  // The hidden panel gets its size back because PrizeAppears takes it as the full size; left
  // shrunk, the next prize would appear smaller.
  panel.transform.SetLocalScale(full);
  panel.SetActive(false);
}

void FortuneWheelWindow::OnPrizeOk() {
  // A second tap, while the panel is already fading, must not run this again.
  if (!isBlocked) return;
  // The award is given before the refresh below, so a ticket that was just won is already counted
  // there.
  Wheel().ApplyCurAward();
  CloseOnClickFree = true;
  // This has to fall before RefreshWheelData, which may open the rules and block the window again.
  isBlocked = false;
  DownPanel->SetActive(true);
  SpinPanel->SetActive(true);
  CloseButton->SetInteractable(true);
  HelpButton->SetInteractable(true);
  RefreshWheelData();
  Start(PrizeDisappears());
  RotationHelper->SetReady();
}

void FortuneWheelWindow::OnAdButton() {
  if (isBlocked) return;
  // Blocks before the film or the message starts, so a second tap cannot ask twice. OnAdHandled
  // lifts the block, or OnPrizeOk if there is a prize to show.
  AwaitFilm();
  if (MainController::Instance()->ShowAdManager->IsReady(AdPlacementType::LuckyWheel)) return Wheel().ShowAd();
  MessageWindow::MakeOkMessage(Localization::Loc("#MOBILE_FORTUNE_RULES_NOT_ADV_TEXT_1"),
                               Callback<>::OfValues([] { Wheel().RequestAdAward(); }));
}

// Nothing else begins before its present is there.
void FortuneWheelWindow::AwaitFilm() {
  isBlocked = true;
  Loader->SetActive(true);
  AdButton->SetInteractable(false);
  CloseOnClickFree = false;
}

void FortuneWheelWindow::OnAdHandled(const std::optional<Resource>& award) {
  // The award is still held by the controller; OnPrizeOk gives it through ApplyCurAward, just like
  // the prize of a turn.
  if (award) {
    Block();
    Loader->SetActive(false);
    RotationHelper->HidePointer();
    SetPrize(*award);
    return ShowPrize();
  }
  // Nothing came, or the awards were shown in a window of their own, so this window simply goes
  // back to normal.
  isBlocked = false;
  Start(AllowClosing());
  RefreshWheelData();
}

void FortuneWheelWindow::OnShowHelp() {
  auto* help = ResourcesManager::Instance()->InstantiateTemplate<PagedHintTooltip>("Prefabs/UI/Windows/FortuneWheelWindow/FWHelpPanel",
                                                                                   HelpContainer.Get());
  help->Init({HelpButton.Get()});
  // The tap that closes the help would otherwise count as a tap beside the window and close that
  // too.
  CloseOnClickFree = false;
  help->OnDestroyed.On(this, [this] {
    // The help may be destroyed together with this window, and then nothing is left to be allowed.
    if (IsOn()) Start(AllowClosing());
  });
}

// The tap that closes a hint may have set the wheel going.
Routine FortuneWheelWindow::AllowClosing() {
  co_await Seconds(0.1);
  // Block hides the spin panel, so a turn begun during the pause keeps the window from being
  // closed by a tap beside it.
  CloseOnClickFree = SpinPanel->IsActive();
}
