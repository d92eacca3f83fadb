/*
 * Shows promotions as buttons with countdowns, exclamation marks and tooltips. PromotionButtons
 * compares its buttons with the active promotions whenever a status changes, and adds or destroys
 * what differs. A button's Init attaches a PromotionStatusHelper, which listens to the promotion
 * and keeps a set of reasons for a mark. Its messages go through
 * PromotionTooltipMessageController, which scrolls the strip to the button before it shows one. On
 * an expedition the strip also gets buttons for the competitions of the promotions that lead
 * there.
 */
#include "game/features/promotions/PromotionButton.h"

#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/config/TimeFormatter.h"
#include "game/features/locations/DayliExpeditionFreeEnergy.h"
#include "game/features/locations/ExpeditionFreeEnergyButton.h"
#include "game/features/promotions/LeaderboardPromoComponent.h"
#include "game/features/promotions/SimpleKinds.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

using enum PromotionStatus;
using enum PromotionStatusHelper::ExclamationStatus;

std::string PromotionButtonTimer::FormatString(Duration timeLeft) const {
  return TimeFormatter::RunningTimeToString(timeLeft, RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT);
}

std::string PromotionWindowTimer::FormatString(Duration timeLeft) const {
  // The flag changes only the static format; a running time is HHMMSS either way.
  auto longForm = shortDaysAndHours ? StaticTimeFormat::SHORT : StaticTimeFormat::NORMAL;
  return TimeFormatter::RunningTimeToString(timeLeft, RunningTimeFormat::HHMMSS, longForm);
}

void PromotionButton::Init(PromotionPtr shown, Align align) {
  // Must be set before the helper is created, because the helper's Init already reads Promotion().
  promotion = std::move(shown);
  statusHelper = &PromotionStatusHelper::Create(*this, align);
  InitInternal();
}

void PromotionButton::InitInternal() {
  // Without an IconKey the field stays as the template has it.
  if (Field && !promotion->IconKey.empty()) {
    Field->Object().SetActive(true);
    Field->SetAsLangKey(promotion->IconKey);
  }
  promotion->OnStatusChanged.On(this, &PromotionButton::UpdateTimer);
  UpdateTimer();
  Object().FindInChildren<Button>()->OnClick.On(this, &PromotionButton::OnClick);
}

void PromotionButton::UpdateTimer() {
  auto timer = promotion->Timer();
  // A promotion without an end has no timer, and outside started no countdown is shown even if a
  // timer exists.
  bool isRunning = promotion->Status() == started && timer;
  if (readyToTake) readyToTake->SetActive(isRunning);
  if (isRunning && timerElement) timerElement->SetTimer(timer);
}

void PromotionButton::OnClick() {
  // The button holds its promotion even after the end, so a late click has to be ignored here.
  if (promotion->GettingAward || PromotionStatusExt::IsOver(promotion->Status())) return;
  statusHelper->Clicked();
  promotion->ShowWindow();
}

static void ShowDiscount(LocalizationComponent& field, int percent) {
  field.Object().SetActive(true);
  field.Set({"#DISCOUNT_MINUS_TXT", percent});
}

void FirstPaymentPromotionButton::InitInternal() {
  PromotionButton::InitInternal();
  // Unlike the base class, the two discount buttons need a Field in their template. The cast
  // throws if the template is used for another kind of promotion.
  ShowDiscount(*Field, dynamic_cast<FirstPaymentPromotion&>(*Promotion()).Discount);
}

void ExpansionSalePromotionButton::InitInternal() {
  PromotionButton::InitInternal();
  // Here Discount is a fraction, so 0.25 is shown as 25; the first payment's is passed on as it
  // is.
  ShowDiscount(*Field, int(dynamic_cast<ExpansionSalePromotion&>(*Promotion()).Discount * 100));
}

void PromotionTooltipMessageController::Init(PromotionButton& button, PromotionsUIController& strip) {
  promotionButton = &button;
  promotionsUiController = &strip;
}

bool PromotionTooltipMessageController::CanShow() const {
  // While the player browses the strip himself, a message must not scroll it away from him.
  bool isBrowsed = promotionsUiController && promotionsUiController->IsBrowsed();
  return !isBrowsed && showRoutine.IsOver() && TooltipMessageController::CanShow();
}

void PromotionTooltipMessageController::ShowNext(TooltipMessage::Data data) {
  // Without a strip there is nothing to scroll, so the message is shown at once.
  if (!promotionsUiController) return TooltipMessageController::ShowNext(std::move(data));
  // The helper answers OnClearTooltips with ClearActive, which stops a running showRoutine. That
  // is why the strip is cleared before the new routine starts.
  promotionsUiController->ClearTooltips();
  showRoutine = Start(ScrollAndShow(std::move(data)));
}

Routine PromotionTooltipMessageController::ScrollAndShow(TooltipMessage::Data data) {
  constexpr double scrollTime = 0.15;
  co_await EndOfFrame();  // a new button has its place in the strip only then
  // The pause gives the strip time to arrive; if SmoothScrollTo returns false, the message follows
  // without it.
  if (promotionsUiController->SmoothScrollTo(RectTransform::Of(promotionButton->Object()))) co_await Seconds(scrollTime);
  TooltipMessageController::ShowNext(std::move(data));
}

void PromotionTooltipMessageController::ClearActive(bool showNext) {
  // As long as the routine runs, its message hasn't been passed to the base class, so stopping the
  // routine drops it.
  if (!showRoutine.IsOver()) showRoutine.Stop();
  else TooltipMessageController::ClearActive(showNext);
}

PromotionStatusHelper& PromotionStatusHelper::Create(PromotionButton& button, PromotionButton::Align align) {
  // A template may bring its own helper; only without one is a helper made, from the template that
  // suits the side.
  auto* helper = button.Object().FindInChildren<PromotionStatusHelper>();
  auto path = align == PromotionButton::Align::Left ? JOURNEY_TEMPLATE_PATH : TEMPLATE_PATH;
  if (!helper) helper = ResourcesManager::Instance()->InstantiateTemplate<PromotionStatusHelper>(path, &button.Object());
  helper->Init(button);
  return *helper;
}

void PromotionStatusHelper::Init(PromotionButton& button) {
  promotionButton = &button;
  button.Promotion()->OnStatusChanged.On(this, &PromotionStatusHelper::OnStatusChanged);
  promotionsUIController = button.Object().FindInParents<PromotionsUIController>();
  // A button outside a strip leaves TooltipMessages without one, and ShowNext then doesn't scroll.
  if (promotionsUIController) {
    promotionsUIController->OnClearTooltips.On(this, [this] { TooltipMessages->ClearActive(true); });
    promotionsUIController->OnBeginDrag.On(this, [this] { TooltipMessages->ClearActive(true); });
    TooltipMessages->Init(button, *promotionsUIController);
  }
  UpdateMark();
  // Only kinds that implement IPromotionProgress report progress; for the others the cast gives
  // null.
  if (auto* goal = dynamic_cast<IPromotionProgress*>(button.Promotion().get())) FollowProgress(*goal);
  if (button.Promotion()->IsTravel()) FollowEnergy();
  if (energySign) FollowFreeEnergy();
  auto& promotion = *button.Promotion();
  // The status is checked first, since TellNews() returns true only once and would otherwise be
  // used up in a state that shows no news.
  if (promotion.Status() == showed && promotion.TellNews()) MakeMessage(promotion.NewsKey, click);
  else if (promotion.Status() == showed || promotion.Status() == canTakeAward) Mark(click);  // he has been told before
  else SetDefault(click);                                                                    // strength alone is no news
}

void PromotionStatusHelper::FollowProgress(IPromotionProgress& promotion) {
  promotion.OnProgress.On(this, [this] { MakeMessage("#PROGRESS_TOOLTIP", quest); });
  promotion.OnNewQuest.On(this, [this] {
    // If the window is open or about to open, the player will see the quest there.
    bool isSeen = Windows().IsWindowInQueueOrOpen(promotionButton->Promotion()->WindowTemplatePath());
    if (!isSeen) MakeMessage("#NEW_QUEST", quest);
  });
  // Takes back only the quest mark; a click mark, for instance for a waiting award, remains.
  promotion.OnProgressViewed.On(this, [this] { SetDefault(quest); });
}

// Whoever has rested can travel on.
void PromotionStatusHelper::FollowEnergy() {
  auto& energy = Player::ExpeditionEnergy();
  auto tell = [this] {
    bool hasAward = promotionButton->Promotion()->Status() == canTakeAward;  // which comes first
    if (!hasAward && !MapController::Instance()->Map->IsExpedition()) MakeMessage("#EXPEDITION_TOOLTIP_ENERGY_RESTORED", click);
  };
  // The event tells of energy that fills up later, so energy that is already full has to be
  // noticed here.
  if (energy.Value() >= energy.MaxEnergy()) tell();
  energy.OnEnergyLimitReachedByTimer.On(this, tell);
}

void PromotionStatusHelper::FollowFreeEnergy() {
  auto daily = DayliExpeditionFreeEnergy::Current();
  if (!daily) return;
  daily->HaveAwardEnergy().On(this, [this](bool isThere) {
    if (isThere) OnHaveAwardEnergy();
    else SetDefault(new_energy);
  });
  // UpdateMark also asks FreeEnergyMark::IsShown(), whose answer can change without any change in
  // the set of reasons.
  Player::Locations().OnLocationStateChanged.On(this, [this](auto&) { UpdateMark(); });
}

void PromotionStatusHelper::MakeMessage(const std::string& tag, ExclamationStatus status) {
  // The mark outlasts the message: it stays until SetDefault removes its reason.
  Mark(status);
  // A click on the message does the same as one on the button. In a strip the message hangs on the
  // strip, otherwise on the button itself.
  TooltipMessages->Show({.Key = tag,
                         .Callback = [button = promotionButton] { button->OnClick(); },
                         .Parent = promotionsUIController ? &promotionsUIController->Object() : &promotionButton->Object(),
                         .Target = &RectTransform::Of(Object())});
}

void PromotionStatusHelper::Mark(ExclamationStatus status) {
  // A set, so a reason marked twice is still removed by a single SetDefault.
  exclamationStatuses.insert(status);
  UpdateMark();
}

void PromotionStatusHelper::SetDefault(ExclamationStatus status) {
  exclamationStatuses.erase(status);
  UpdateMark();
}

void PromotionStatusHelper::UpdateMark() {
  // The exclamation mark goes before the energy sign. With quest and new_energy set only the mark
  // is seen; once quest is gone the sign takes its place, unless FreeEnergyMark is shown already.
  bool isNew = exclamationStatuses.contains(quest) || exclamationStatuses.contains(click);
  ExclamationObj->SetActive(isNew);
  if (energySign) energySign->SetActive(!isNew && exclamationStatuses.contains(new_energy) && !FreeEnergyMark::IsShown());
}

void PromotionStatusHelper::Clicked() {
  // new_energy stays, because a click on the button doesn't collect the energy.
  SetDefault(click);
  SetDefault(quest);
}

void PromotionStatusHelper::OnHaveAwardEnergy() { Mark(new_energy); }

void PromotionStatusHelper::OnStatusChanged() {
  auto& promotion = *promotionButton->Promotion();
  if (promotion.Status() == canTakeAward) MakeMessage("#COMPLETE_TOOLTIP", click);
  // Started with a Stage above 0 means that a further round has begun; the first start gives no
  // message here.
  if (promotion.Status() == started && promotion.Staged && promotion.Stage > 0) {
    TooltipMessages->ClearAll();  // the gift of the stage before has been taken
    MakeMessage("#PROGRESS_TOOLTIP", click);
  }
}

// The list of those with whom the player competes in a promotion.
static void AddCompetition(Promotion& promotion, SceneObject& strip) {
  // Checked here again because this may run long after the strip was made, when the group arrives
  // at last.
  auto group = promotion.IsActive() ? promotion.Leaderboards->Leaderboard() : nullptr;
  auto* button = group ? group->CreateButton(strip) : nullptr;
  if (!button) return;
  button->FindInChildren<PromotionButtonTimer>()->SetTimer(promotion.Timer());
  button->FindInChildren<Button>()->OnClick.On(button, [&promotion] { promotion.Leaderboards->MarkViewed(); });
  // The strip's Update looks only at PromotionButtons, so this button has to remove itself when
  // the promotion is over.
  promotion.OnStatusChanged.On(button, [&promotion, button] {
    if (!promotion.IsActive()) button->Destroy();
  });
}

// Where a promotion has sent the player, its competition is at hand.
static void ShowCompetitions(const PromotionsController& promotions, PromotionButtons& strip) {
  auto& map = *MapController::Instance()->Map;
  if (!map.IsExpedition()) return;
  for (auto& promotion : promotions.ActivePromotions()) {
    auto* league = promotion->Leaderboards.get();
    // Only competitions of promotions that have this location among their TravelLocations are
    // listed, and only if they may be shown on expeditions.
    if (!league || !promotion->ShowInExpeditions || !std::ranges::count(promotion->TravelLocations, map.CurrentLocation->id)) continue;
    // Binds the promotion itself and not the loop variable, which no longer exists when
    // LeaderboardActivated is raised.
    auto add = [&strip, &promotion = *promotion] { AddCompetition(promotion, strip.Object()); };
    if (league->IsLeaderboardActive()) add();
    else league->LeaderboardActivated.On(&strip, add);
  }
}

void PromotionButtons::OnCreate() {
  auto promotions = PromotionsController::Current();
  if (!promotions) return;
  Update();
  // The journey strip leaves the competitions to the other one, so they don't appear twice.
  if (!isForJourney) ShowCompetitions(*promotions, *this);
  promotions->OnPromotionStatusChanged.On(this, [this](const PromotionPtr& changed) {
    Update();
    bool isOver = PromotionStatusExt::IsOver(changed->Status());
    if (auto* strip = Object().FindInParents<PromotionsUIController>()) strip->OnPromotionStatusChanged(isOver);
  });
}

void PromotionButtons::Update() {
  // Begins as all promotions that belong here and loses those that have a button already. If A and
  // B belong here and there are buttons for B and C, then B stays, C is destroyed and A is added.
  PromotionsController::Promotions missing;
  for (auto& promotion : PromotionsController::Current()->ActivePromotions()) {
    if (IsFor(*promotion)) missing.push_back(promotion);
  }
  for (auto* button : Object().FindAllInChildren<PromotionButton>()) {
    // erase returns how many entries it removed; 0 means that the button's promotion is no longer
    // wanted here.
    if (!std::erase(missing, button->Promotion())) button->Object().Destroy();
  }
  for (auto& promotion : missing) Add(promotion);
}

bool PromotionButtons::IsFor(const Promotion& promotion) const {
  auto travels = [](const Promotion& one) { return one.IsActive() && one.IsTravel(); };
  // Only the one travelling promotion that GetPromotion returns counts as the journey. Another one
  // that travels goes to the ordinary strip, under the usual rules.
  bool isJourney = &promotion == PromotionsController::Current()->GetPromotion<Promotion>(travels);
  return isForJourney ? isJourney : !isJourney && promotion.IsHasLaunchButton && promotion.IsAvailableInCurrentLocation();
}

void PromotionButtons::Add(const PromotionPtr& promotion) {
  auto* button = ResourcesManager::Instance()->InstantiateTemplate<PromotionButton>(promotion->ButtonTemplatePath(), &Object());
  // New buttons go to the front, so if A and B are added in this order, B stands before A.
  button->Object().SetSiblingIndex(0);
  button->Init(promotion, isForJourney ? PromotionButton::Align::Left : PromotionButton::Align::Right);
}
