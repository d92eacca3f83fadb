/*
 * Shows one task of a quest as a row and lets the player hand it in, get help, read a hint or pay
 * to skip it. Reuse binds a row to a running exercise and refills it on each change; ReuseFailed
 * and ReuseQuestHolder show tasks without following them. All three first let go of the former
 * exercise, as rows are used again. A skip travels from the button, through a tooltip if a booster
 * is held, to the row's Skip.
 */
#include "game/features/quests/ExerciseWidgets.h"

#include "engine/base/EndAll.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/placement/Guide.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/exercises/ExerciseTexts.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/ui/HintPanels.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

namespace {

using Player::Held;

// What stands in the city and can be made into this building at once. The player upgrades a residence by himself.
const Entity* OlderBuildingFor(int entityId) {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  // A missing record, a building that upgrades from nothing and a residence all give null, and the
  // quest is then offered in another way.
  if (!data || !data->buildingData || !data->buildingData->upgradesFrom || data->buildingData->type == BuildingType::NewResidence)
    return nullptr;
  // The cast also gives null if no such entity is in the city. An unfinished or stored building is
  // left out, because it can't be upgraded at once.
  auto* older = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(*data->buildingData->upgradesFrom, false));
  return older && older->IsBuildingFinished() && !older->Stored() ? older : nullptr;
}

void Set(Button& button, Living* owner, std::function<void()> action) {
  button.OnClick.SetListener(owner, [action = std::move(action)] {
    AudioController::Instance()->PlaySound(AudioClipType::GenericClick);
    action();
  });
}

}  // namespace

void SetIconByExerciseDescription(Image& image, const ExerciseDescription& exercise) {
  // Only a decor with data of its own gets its thumbnail. If there is none, or it can't be set,
  // the icon of the exercise is used.
  auto* entity = exercise.AsksForDecor() ? DataBaseController::Instance().GetEntityData(exercise.itemId) : nullptr;
  if (entity && entity->decorData && IconsManager::SetEntityThumbToImage(&image, entity->id)) return;
  IconsManager::SetItemIconToImage(&image, exercise.icon);
}

void ExerciseBoosterTooltip::Init(Button& openButton, Ref<IExerciseSkip> exerciseSkip, int cashPrice, int boosterId, int boosterCount) {
  TooltipPanel::Init({&openButton});
  cashPriceTag->SetPrice({AwardType::cash, cashPrice});
  boosterPriceTextField->SetText("1");
  boosterCountTextField->SetText(std::to_string(boosterCount));
  IconsManager::SetItemIconToImage(boosterIconImage.Get(), boosterId, {}, true);
  // Makes one click handler for each way to pay: an empty booster means cash, an id means that
  // booster.
  auto pay = [this, exerciseSkip](std::optional<int> booster) {
    return [this, exerciseSkip, booster] {
      Close();
      // The tooltip may outlast the row that opened it, so the reference is checked when the
      // player clicks, not when the tooltip opens.
      if (exerciseSkip) exerciseSkip->Skip(booster);
    };
  };
  cashButton->OnClick.On(this, pay({}));
  boosterButton->OnClick.On(this, pay(boosterId));
}

void ExerciseSkipButton::Init(Ref<IExerciseSkip> owner, TooltipHandler handler) {
  exerciseSkip = owner;
  tooltipHandler = std::move(handler);
  Object().Find<Button>()->OnClick.On(this, &ExerciseSkipButton::OnClickSkip);
}

void ExerciseSkipButton::UpdatePrice(int price, bool disableBooster) {
  // Price and flag are kept so that a change in the inventory can redraw the button without asking
  // the exercise again.
  cashPrice = price;
  isBoosterForbidden = disableBooster;
  cashPriceTag->SetPrice({AwardType::cash, price});
  auto* booster = disableBooster ? nullptr : Held().GetBoosterItem(BoostItemType::SkipQuest);
  // Stays empty if boosters are forbidden or none is held. The rest of the button follows from it:
  // either the cash price or the booster is visible, never both.
  boosterItem = booster ? std::optional(booster->data->id) : std::nullopt;
  if (boosterItem) boosterCountTextField->SetText(fmt::format("×{}", Held().GetItemCount(*boosterItem)));
  cashPriceTag->Object().SetActive(!boosterItem);
  boosterLayout->SetActive(boosterItem.has_value());
}

void ExerciseSkipButton::Subscribe() {
  items = Held().OnItemCountChanged.On(this, [this](int itemId, int, int) {
    if (itemId == boosterItem) UpdatePrice(cashPrice, isBoosterForbidden);
  });
}

void ExerciseSkipButton::OnClickSkip() {
  // Without a booster there is nothing to choose, so the click pays cash at once.
  if (!boosterItem) return exerciseSkip->Skip({});
  // The handler receives a function, not a finished tooltip, and so decides itself when the
  // tooltip is made.
  if (tooltipHandler) tooltipHandler([this] { return AskHowToPay(); });
  else AskHowToPay();
}

// Needs boosterItem to be set, which OnClickSkip checks before coming here. The result is null if
// the template can't be instantiated.
TooltipPanel* ExerciseSkipButton::AskHowToPay() {
  // From the button's lower edge it hangs down: above the first task, it would cover what the character says.
  bool hangs = RectTransform::Of(*tooltipLayout).GetAnchors().max.y == 0;
  auto path = std::string(TOOLTIP_PATH) + (hangs ? "Below" : "");
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<ExerciseBoosterTooltip>(path, tooltipLayout.Get());
  if (tooltip) tooltip->Init(*Object().Find<Button>(), exerciseSkip, cashPrice, *boosterItem, Held().GetItemCount(*boosterItem));
  return tooltip;
}

void QuestExerciseElement::OnCreate() {
  // The button skips through this member, which points back to its row, so the row must be set
  // before Init hands it out.
  skipper.row = this;
  skipButton->Init(&skipper);
}

// The common starting point of all three ways to use a row. Everything optional is switched off
// and the opacity restored, since an earlier use may have left the row faded or marked as
// finished; the callers then switch on what they need.
void QuestExerciseElement::ShowContent(const ExerciseDescription& description) {
  for (auto& part : {countChip, IsOkImage, FinishedBg}) part->SetActive(false);
  for (auto& button : {HintButton, HelpButton, UseButton}) button->Object().SetActive(false);
  skipButton->Object().SetActive(false);
  ButtonsLayout->SetActive(true);
  CanvasGroup->SetAlpha(1);
  // The description is copied into the function, so the text can be made again after the caller's
  // object is gone.
  DescText->SetAsFunc([description] { return GetDescriptionText(description); });
  SetIconByExerciseDescription(*Icon, description);
}

void QuestExerciseElement::Reuse(Exercise& shown) {
  // Has to come before the assignment below, because it also sets exercise to null.
  Unsubscribe();
  exercise = &shown;
  Fill();
  subscriptions = {
      shown.OnCountVusialChanged.On(this,
                                    [this] {
                                      // A new count needs no complete refill, but the price has to
                                      // follow, as it covers only what is missing. A hidden skip
                                      // button is left hidden.
                                      ShowCount(*exercise);
                                      if (skipButton->Object().IsActive()) ShowSkipPrice();
                                    }),
      shown.OnChanged.On(this, [this](bool) { Fill(); }),
      shown.OnCanRemove.On(this, [this](bool) { Fill(); }),
  };
  skipButton->Subscribe();
}

void QuestExerciseElement::Fill() {
  if (!exercise) return;  // the change has ended its quest
  auto& description = exercise->Description();
  ShowContent(description);
  ShowCount(*exercise);
  // A finished task keeps its text and count but loses all its buttons, including the hint.
  if (exercise->IsFinished()) {
    FinishedBg->SetActive(true);
    IsOkImage->SetActive(true);
    return ButtonsLayout->SetActive(false);
  }
  // Once the task can be handed in, neither help nor skipping is offered.
  if (exercise->CanRemove()) UseButton->Object().SetActive(true);
  else ShowWaysOn();
  AddHintButton(exercise->Record());
}

void QuestExerciseElement::ShowWaysOn() {
  if (auto action = exercise->GetHelpButtonAction())
    ShowHelp([shown = exercise] { return shown ? shown->GetHelpButtonText() : ""; }, action);
  ShowSkipPrice();
}

// Of what is still missing.
void QuestExerciseElement::ShowSkipPrice() {
  auto cost = exercise->SkipCost();
  // No cost means that the task can't be skipped, so the button disappears.
  skipButton->Object().SetActive(cost.has_value());
  if (cost) skipButton->UpdatePrice(*cost, exercise->DisableBoosterSkip());
}

void QuestExerciseElement::ShowCount(const Exercise& shown) {
  countChip->SetActive(shown.Description().value.has_value());
  int target = shown.Description().Target();
  // A finished task shows its full target even if the strict count is lower: 3 of 5 appears as 5
  // of 5.
  Utils::SetCounterColorsWithOutline(*CountField, shown.IsFinished() ? target : shown.GetStrictCount(), target, shown.IsFinished());
}

void QuestExerciseElement::ShowHelp(std::function<std::string()> label, std::function<void()> action) {
  HelpButton->Object().SetActive(true);
  HelpButtonText->SetAsFunc(std::move(label));
  Set(*HelpButton, this, std::move(action));
}

void QuestExerciseElement::AddHintButton(const ExerciseRecord& description, const char* helpKey) {
  // No hint text for this kind of task hides the button.
  auto hint = GetActionHintText(description, helpKey);
  HintButton->Object().SetActive(hint != nullptr);
  if (hint) Set(*HintButton, this, [this, hint] { HintPanel::CreateHint(*HintButton, hint(), HintPanel::EXERCISE_TEMPLATE_PATH); });
}

// Nothing is followed, since a failed task no longer changes. Without an exercise only the faded
// description is shown; otherwise count and tick tell how far the player had come.
void QuestExerciseElement::ReuseFailed(const ExerciseDescription& description, const Exercise* failedExercise) {
  Unsubscribe();
  ShowContent(description);
  ButtonsLayout->SetActive(false);
  CanvasGroup->SetAlpha(0.7f);
  if (!failedExercise) return;
  ShowCount(*failedExercise);
  FinishedBg->SetActive(failedExercise->IsFinished());
  IsOkImage->SetActive(failedExercise->IsFinished());
}

// Either what the quest is about is there and it can begin, or the player is shown where to get it.
void QuestExerciseElement::ReuseQuestHolder(const ExerciseRecord& description, int entityId) {
  Unsubscribe();
  ShowContent(*description);
  bool isOfPlace = description->type == ExerciseType::CompleteQuest || description->type == ExerciseType::OpenLocation ||
                   description->type == ExerciseType::ExpeditionLocationOpened;
  const char* label = "#START";
  std::function<void()> action;
  // The order of the cases matters. Places come first, as they need no building; an older building
  // that can be upgraded comes before the check for the wanted one, and the guide is the last
  // resort.
  if (isOfPlace) {
    action = [description] { QuestManager::Current()->StartLocationQuestHolder(*description); };
  } else if (auto* older = OlderBuildingFor(entityId)) {
    // Keeps the id instead of the pointer, because the building may be gone by the time of the
    // click.
    action = [sceneId = older->SceneId] { Player::City().UpgradeEntity(sceneId); };
  } else if (Player::City().HaveEntity(entityId, false, false, 1)) {
    action = [entityId] { QuestManager::Current()->StartEntityQuestHolder(entityId); };
  } else {
    label = "#SHOW";
    action = Guide::Way({HelpTopic::Building, entityId});
  }
  // The guide may know no way; then the row has no help button, but can still have a hint.
  if (action) ShowHelp([label] { return Localization::Loc(label); }, action);
  AddHintButton(description, label);
}

// Clearing exercise also turns Remove, Skip and Fill into no-ops until the row is bound again.
void QuestExerciseElement::Unsubscribe() {
  EndAll(subscriptions);
  skipButton->Unsubscribe();
  exercise = nullptr;
}

void QuestExerciseElement::Remove() {
  AudioController::Instance()->PlaySound(AudioClipType::UseButton);
  if (exercise) exercise->Remove();
}

void QuestExerciseElement::Skip(std::optional<int> boosterId) {
  if (!exercise) return;
  // Kept with the other subscriptions, so that using the row for another task ends it as well.
  // Success does nothing here, because the exercise's own events redraw the row; a failure is
  // reported.
  subscriptions.push_back(exercise->ObserveSkip(boosterId).On(
      this, [] {}, {}, [](std::exception_ptr error) { Report::Error(error); }));
}
