/*
 * Shows one exercise of the quest in a slot and keeps the tile in step with it. Reuse() binds the
 * tile to a slot, ShowExercise() fills it in and subscribes, and from then on events lead to
 * CheckIsCompleted() or OnQuestFinished(). Clicks only act on the exercise or the quest manager;
 * the server hears of a skipped or handed-in exercise from the quest. MakeIconFly() carries the
 * award's picture to its destination and holds the award until it lands.
 */
#include "game/features/rndquests/RandomPromotionQuestObject.h"

#include "engine/animate/Tween.h"
#include "engine/base/EndAll.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/features/quests/exercises/ExerciseTexts.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowPlace.h"

RandomPromotionQuestObject& RandomPromotionQuestObject::Create(SceneObject& layout, OrderSlot& slot, RandomQuestPromotion& promotion,
                                                               const std::string& path, int exerciseInd, bool reuseOnQuestFinish) {
  auto& tile = *ResourcesManager::Instance()->InstantiateTemplate<RandomPromotionQuestObject>(path, &layout);
  tile.Reuse(promotion, slot, exerciseInd, reuseOnQuestFinish);
  return tile;
}

void RandomPromotionQuestObject::Reuse(RandomQuestPromotion& shown, OrderSlot& of, int index, bool reuse) {
  promotion = &shown;
  reuseOnQuestFinish = reuse;
  // A slot without a quest leaves this null, which the methods below check for. An index outside
  // the quest's exercises throws.
  exercise = of.Quest() ? of.Quest()->Exercises().at(size_t(index)).get() : nullptr;
  RandomQuestObject::Reuse(of, index);
  if (quest) ShowExercise();
  if (of.Timer()) PriceCost->SetPrice({AwardType::cash, promotion->CooldownDataProvider().GetSkipCost(of)});
}

void RandomPromotionQuestObject::ShowExercise() {
  auto& quests = promotion->QuestManager();
  // The manager reports every finished quest, so the handler picks out its own. The flags of the
  // other two events are ignored, since CheckIsCompleted() reads both states afresh.
  subscriptions = {exercise->OnChanged.On(this, [this](bool) { CheckIsCompleted(); }),
                   exercise->OnCanRemove.On(this, [this](bool) { CheckIsCompleted(); }),
                   quests.OnQuestFinished.On(this, [this](const auto& data) {
                     if (data.quest == quest) OnQuestFinished();
                   })};
  UpdateSkip();
  DescriptionField->SetAsFunc([description = exercise->Description()] { return GetDescriptionText(description); });
  ExerciseElement->Init(*exercise, [this] { UpdateSkip(); });
  auto awards = RandomQuestPromotion::GetProgressAward(*quest);
  if (itemIcon && !awards.empty()) IconsManager::SetResourceToIcon(itemIcon.Get(), awards.front());
  if (itemCount && !awards.empty()) itemCount->SetText(fmt::format("+{}", awards.front().count));
  if (HintButton) HintButton->Object().SetActive(GetActionHintText(exercise->Record()) != nullptr);
  if (showText) showText->SetAsFunc([shown = exercise] { return shown ? shown->GetHelpButtonText() : ""; });
  ShowButton->Object().SetActive(exercise->GetHelpButtonAction() != nullptr);
}

void RandomPromotionQuestObject::CheckIsCompleted() {
  if (!exercise) return;
  // An exercise that can be handed in but isn't finished shows the reward button and no check
  // mark. One that is finished and has nothing to hand in shows the check mark alone.
  bool canRemove = exercise->CanRemove(), isFinished = exercise->IsFinished();
  ProcessContainer->SetActive(!canRemove && !isFinished);
  CompleteContainer->SetActive(canRemove || isFinished);
  RewardButton->Object().SetActive(canRemove);
  if (checkMark) checkMark->SetActive(isFinished);
  MainProgressContainer->SetActive(true);
}

void RandomPromotionQuestObject::OnQuestFinished() {
  auto& at = *slot;
  // The same slot is read again, so the tile shows whatever it holds now: another quest, a timer
  // or nothing. Otherwise the tile stops listening and keeps its final look.
  if (reuseOnQuestFinish) return Reuse(*promotion, at, exerciseInd, true);
  ClearSubscriptions();
  CheckIsCompleted();
}

void RandomPromotionQuestObject::ClearSubscriptions() {
  QuestTile::ClearSubscriptions();
  EndAll(subscriptions);
}

void RandomPromotionQuestObject::OnCompleteClick() {
  AudioController::Instance()->PlaySound(AudioClipType::GenericClick);
  if (exercise) exercise->Remove();
}

// The question about the price ends with the promotion.
void RandomPromotionQuestObject::Skip(std::optional<int> boosterId) {
  if (!exercise) return;
  auto report = [](std::exception_ptr error) { Report::Error(error); };
  // Success needs no handling here, as the quest itself passes the skip on through OnSkip. Any
  // change of the promotion's status ends the wait.
  exercise->ObserveSkip(boosterId)
      .TakeUntil(StreamOf(promotion.Get(), &Promotion::OnStatusChanged))
      .On(
          this, [] {}, {}, report);
}

void RandomPromotionQuestObject::OnSpeedUpClick() {
  promotion->QuestManager().SpeedUpGetQuest(*slot, {this, [this](PayResult result) {
                                                      // Without a successful payment the tile stays as it
                                                      // was. After one it takes no more taps, so the same
                                                      // wait can't be paid for twice.
                                                      if (result != PayResult::Success) return;
                                                      WaitingContainer->SetActive(false);
                                                      WaitCircle->SetActive(true);
                                                      CanvasGroup().SetInteractable(false);
                                                    }});
}

void RandomPromotionQuestObject::MakeIconFly(Vector2 destination, Callback<> callback, ProgressAwardPtr award, SceneObject& windowParent) {
  if (!itemIcon) return callback();
  SceneObject& copy = Utils::CopyTo(*itemIcon, windowParent).Object();
  // The award sits behind a shared pointer, so all copies of this callback hold the same one and a
  // single reset lets it go. If the tile goes first, the callback goes too and releases it.
  auto land = [flying = Ref(&copy), callback, destination, promotion = promotion,
               held = std::make_shared<ProgressAwardPtr>(std::move(award))] {
    if (flying) flying->Destroy();
    // Copied before the reset, which may destroy the award. The reset comes before the status
    // check because counting the award can change the status.
    auto items = (*held)->items;
    held->reset();
    // The words stand over the bar, which begins where the picture lands. A gift that opens now says enough.
    if (!items.empty() && promotion->Status() == PromotionStatus::started) {
      PictureMessage::CreateResourseMsg(items.front(), true, destination + Vector2(250, 0) * WindowPlace::ScaleOfPanels());
    }
    callback();
  };
  bool isOfChain = dynamic_cast<RandomQuestChainPromotion*>(promotion.Get());
  (isOfChain ? FlyInLoops(copy, destination) : FlyInBow(copy, destination)).BindTo(this).OnComplete(land);
}

Tween RandomPromotionQuestObject::FlyInLoops(SceneObject& icon, Vector2 destination) const {
  Vector2 from(icon.transform.Position()), show(ShowButton->Place().Position());
  float side = show.x - from.x;
  // From (100, 200) with the button at (220, 150), side is 120 and the way leads over (235, 160),
  // (280, 150) and (235, 240). Slot 0 flies for 1 and slot 3 for 1.3, so pictures that start
  // together land one after another.
  std::vector<Vector2> way{
      {show.x + side / 8, from.y - side / 3}, {from.x + 1.5f * side, show.y}, {show.x + side / 8, from.y + side / 3}, destination};
  return Tween::Path(icon, way, 1 + 0.1f * float(SlotId())).SetEase(Ease::InOutQuad);
}

Tween RandomPromotionQuestObject::FlyInBow(SceneObject& icon, Vector2 destination) {
  Vector2 from(icon.transform.Position());
  float top = from.y + (destination.x - from.x) / 6;
  // Each setter keeps the other coordinate as it is now, so the two movements can run at once
  // without undoing each other.
  auto moveX = [&icon](float x) { icon.transform.SetPosition(Vector2(x, icon.transform.Position().y)); };
  auto moveY = [&icon](float y) { icon.transform.SetPosition(Vector2(icon.transform.Position().x, y)); };
  auto rise = Tween::Value<float>(from.y, top, 0.5f, moveY).SetEase(Ease::OutQuad).BindTo(&icon);
  auto fall = Tween::Value<float>(top, destination.y, 0.5f, moveY).SetEase(Ease::InQuad).BindTo(&icon);
  Tween::Sequence().Append(rise).Append(fall);
  // From (100, 300) to (700, 200) the top is 400: up for 0.5, down for 0.5, while x takes the full
  // 1. This tween therefore stands for the whole flight, and the caller hangs the landing on it.
  return Tween::Value<float>(from.x, destination.x, 1, moveX).SetEase(Ease::InOutQuad).BindTo(&icon);
}
