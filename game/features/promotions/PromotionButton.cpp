#include "game/features/promotions/PromotionButton.h"

#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/MapController.h"
#include "game/config/TimeFormatter.h"
#include "game/features/locations/DayliExpeditionFreeEnergy.h"
#include "game/features/promotions/SimpleKinds.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"

using enum PromotionStatus;
using enum PromotionStatusHelper::ExclamationStatus;

std::string PromotionButtonTimer::FormatString(Duration timeLeft) const {
  return TimeFormatter::RunningTimeToString(timeLeft, RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT);
}

std::string PromotionWindowTimer::FormatString(Duration timeLeft) const {
  auto longForm = shortDaysAndHours ? StaticTimeFormat::SHORT : StaticTimeFormat::NORMAL;
  return TimeFormatter::RunningTimeToString(timeLeft, RunningTimeFormat::HHMMSS, longForm);
}

void PromotionButton::Init(PromotionPtr shown) {
  promotion = std::move(shown);
  statusHelper = &PromotionStatusHelper::Create(*this);
  InitInternal();
}

void PromotionButton::InitInternal() {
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
  bool isRunning = promotion->Status() == started && timer;
  if (readyToTake) readyToTake->SetActive(isRunning);
  if (isRunning && timerElement) timerElement->SetTimer(timer);
}

void PromotionButton::OnClick() {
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
  ShowDiscount(*Field, dynamic_cast<FirstPaymentPromotion&>(*Promotion()).Discount);
}

void ExpansionSalePromotionButton::InitInternal() {
  PromotionButton::InitInternal();
  ShowDiscount(*Field, int(dynamic_cast<ExpansionSalePromotion&>(*Promotion()).Discount * 100));
}

void PromotionTooltipMessageController::Init(PromotionButton& button, PromotionsUIController& strip) {
  promotionButton = &button;
  promotionsUiController = &strip;
}

void PromotionTooltipMessageController::ShowNext(TooltipMessage::Data data) {
  if (!promotionsUiController) return TooltipMessageController::ShowNext(std::move(data));
  promotionsUiController->ClearTooltips();
  showRoutine = Start(ScrollAndShow(std::move(data)));
}

Routine PromotionTooltipMessageController::ScrollAndShow(TooltipMessage::Data data) {
  constexpr double scrollTime = 0.15;
  if (promotionsUiController->SmoothScrollTo(RectTransform::Of(promotionButton->Object()))) co_await Seconds(scrollTime);
  else co_await NextFrame();
  TooltipMessageController::ShowNext(std::move(data));
}

void PromotionTooltipMessageController::ClearActive(bool showNext) {
  if (!showRoutine.IsOver()) showRoutine.Stop();
  else TooltipMessageController::ClearActive(showNext);
}

PromotionStatusHelper& PromotionStatusHelper::Create(PromotionButton& button) {
  auto* helper = button.Object().FindInChildren<PromotionStatusHelper>();
  if (!helper) helper = ResourcesManager::Instance()->InstantiateTemplate<PromotionStatusHelper>(TEMPLATE_PATH, &button.Object());
  helper->Init(button);
  return *helper;
}

void PromotionStatusHelper::Init(PromotionButton& button) {
  promotionButton = &button;
  button.Promotion()->OnStatusChanged.On(this, &PromotionStatusHelper::OnStatusChanged);
  promotionsUIController = button.Object().FindInParents<PromotionsUIController>();
  if (promotionsUIController) {
    promotionsUIController->OnClearTooltips.On(this, [this] { TooltipMessages->ClearActive(true); });
    promotionsUIController->OnBeginDrag.On(this, [this] { TooltipMessages->ClearActive(true); });
    TooltipMessages->Init(button, *promotionsUIController);
  }
  ExclamationObj->SetActive(false);
  if (auto* goal = dynamic_cast<IPromotionProgress*>(button.Promotion().get())) FollowProgress(*goal);
  if (button.Promotion()->IsTravel()) FollowEnergy();
  auto& promotion = *button.Promotion();
  if (promotion.Status() == showed && promotion.TellNews()) MakeMessage(promotion.NewsKey, click);
  else if (promotion.Status() == showed || promotion.Status() == canTakeAward) Mark(click);  // he has been told before
}

void PromotionStatusHelper::FollowProgress(IPromotionProgress& promotion) {
  promotion.OnProgress.On(this, [this] { MakeMessage("#PROGRESS_TOOLTIP", quest); });
  promotion.OnNewQuest.On(this, [this] { MakeMessage("#NEW_QUEST", quest); });
  promotion.OnProgressViewed.On(this, [this] { SetDefault(quest); });
}

// Whoever has rested can travel on.
void PromotionStatusHelper::FollowEnergy() {
  auto& energy = Player::ExpeditionEnergy();
  auto tell = [this] {
    if (!MapController::Instance()->Map->IsExpedition()) MakeMessage("#EXPEDITION_TOOLTIP_ENERGY_RESTORED", click);
  };
  if (energy.Value() >= energy.MaxEnergy()) tell();
  energy.OnEnergyLimitReachedByTimer.On(this, tell);
  auto daily = DayliExpeditionFreeEnergy::Current();
  if (!daily) return;
  if (daily->HaveAwardEnergy()) OnHaveAwardEnergy();
  daily->OnHaveAwardEnergyObservable().On(this, [this](Unit) { OnHaveAwardEnergy(); });
  daily->OnGetFreeEnergyObservable().On(this, [this](const std::vector<Resource>&) { SetDefault(new_energy); });
}

void PromotionStatusHelper::MakeMessage(const std::string& tag, ExclamationStatus status) {
  Mark(status);
  TooltipMessages->Show({.Key = tag,
                         .Callback = [button = promotionButton] { button->OnClick(); },
                         .Parent = promotionsUIController ? &promotionsUIController->Object() : &promotionButton->Object(),
                         .Target = &RectTransform::Of(Object())});
}

void PromotionStatusHelper::Mark(ExclamationStatus status) {
  exclamationStatuses.insert(status);
  ExclamationObj->SetActive(true);
}

void PromotionStatusHelper::SetDefault(ExclamationStatus status) {
  exclamationStatuses.erase(status);
  ExclamationObj->SetActive(!exclamationStatuses.empty());
}

void PromotionStatusHelper::Clicked() {
  SetDefault(click);
  SetDefault(quest);
}

void PromotionStatusHelper::OnHaveAwardEnergy() { Mark(new_energy); }

void PromotionStatusHelper::OnStatusChanged() {
  auto& promotion = *promotionButton->Promotion();
  if (promotion.Status() == canTakeAward) MakeMessage("#COMPLETE_TOOLTIP", click);
  if (promotion.Status() == started && promotion.Staged && promotion.Stage > 0) {
    TooltipMessages->ClearAll();  // the gift of the stage before has been taken
    MakeMessage("#PROGRESS_TOOLTIP", click);
  }
}

void PromotionButtons::OnCreate() {
  auto promotions = PromotionsController::Current();
  if (!promotions) return;
  for (auto& promotion : promotions->ActivePromotions()) Show(promotion);
  promotions->OnPromotionStatusChanged.On(this, &PromotionButtons::Show);
}

void PromotionButtons::Show(const PromotionPtr& promotion) {
  auto* button = ButtonOf(promotion);
  bool isOver = PromotionStatusExt::IsOver(promotion->Status());
  if (isOver && button) button->Object().Destroy();
  bool isShown = promotion->IsHasLaunchButton && promotion->IsAvailableInCurrentLocation();
  if (!isOver && !button && promotion->IsActive() && isShown) {
    button = ResourcesManager::Instance()->InstantiateTemplate<PromotionButton>(promotion->ButtonTemplatePath(), &Object());
    button->Object().SetSiblingIndex(0);
    button->Init(promotion);
  }
  if (auto* strip = Object().FindInParents<PromotionsUIController>()) strip->OnPromotionStatusChanged(isOver);
}

PromotionButton* PromotionButtons::ButtonOf(const PromotionPtr& promotion) const {
  for (auto* button : Object().FindAllInChildren<PromotionButton>()) {
    if (button->Promotion() == promotion) return button;
  }
  return nullptr;
}
