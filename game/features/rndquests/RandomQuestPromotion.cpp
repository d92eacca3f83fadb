/*
 * Runs a promotion whose progress is made by quests in a row of slots. The constructor reads the
 * saved quests and ties the quest manager's events to the promotion's own; SetState opens the
 * slots in the first state that is not over and clears them when the promotion ends. Items won by
 * quests count towards the gift of the current stage, other awards are paid at once. Where
 * characters are configured, each stands for a slot and offers its quest in a tooltip. The chain
 * variant gives every stage its own need and shows progress summed over the stages.
 */
#include "game/features/rndquests/RandomQuestPromotion.h"

#include "engine/base/JsonMembers.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/units/UnitBehaviourBase.h"
#include "game/config/ActionData.h"
#include "game/config/CharactersDB.h"
#include "game/config/DataBaseController.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/rndquests/CitizenExerciseWindow.h"
#include "game/features/rndquests/PromotionScenes.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

using enum PromotionStatus;

namespace {

// Saved by Explain; once it is true, the constructor plans no cut scene.
constexpr const char* explainedVar = "explained";

struct Settings {
  std::string iconKey, headerKey, descKey, tutorialKey;
  bool cutScene = false, unknownCharacterDisabled = false, showCivilian = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("iconKey", iconKey);
    f("headerKey", headerKey);
    f("descKey", descKey);
    f("tutorialKey", tutorialKey);
    f("cutScene", cutScene);
    f("unknownCharacterDisabled", unknownCharacterDisabled);
    f("showCivilian", showCivilian);
  }
};

// Only the first needed resource counts, and only if it is an item. Otherwise the result is an
// empty Resource, which callers recognise by IsItem.
Resource NeedOf(int awardId) {
  auto* action = DataBaseController::Instance().GetActionData(awardId);
  return action && !action->needResources.empty() && action->needResources.front().IsItem() ? action->needResources.front() : Resource();
}

// Anything but an item counts as 0, so its id is not read.
int Held(const Resource& item) { return item.IsItem() ? Player::Held().GetItemCount(*item.id) : 0; }

// The quest of a slot, for the bubble over whoever asks for it.
class CitizenOfSlot : public ICitizenQuest {
 public:
  CitizenOfSlot(RandomQuestPromotion& promotion, OrderSlot& slot) : promotion(&promotion), slot(&slot) {
    auto& quests = promotion.QuestManager();
    // Compared by slot and not by quest, because the quest in a slot changes while this object
    // stays.
    auto isMine = [this](const RandomQuestPromotion::QuestPtr& quest) { return quest->SlotId() == this->slot->Id(); };
    quests.OnQuestStarted.On(this, [this, isMine](auto& quest) {
      if (isMine(quest)) OnChanged.Raise();
    });
    quests.OnQuestExerciseChanged.On(this, [this, isMine](auto& quest) {
      if (isMine(quest)) OnChanged.Raise();
    });
    quests.OnCanRemoveChanged.On(this, [this, isMine](auto& quest) {
      if (isMine(quest)) OnChanged.Raise();
    });
    // A timer set on the slot means that its quest has ended and the rest has begun, so the bubble
    // is over.
    quests.OnTimerSet.On(this, [this](OrderSlot* resting) {
      if (resting == this->slot) OnOver.Raise();
    });
    promotion.OnStatusChanged.On(this, [this] {
      if (PromotionStatusExt::IsOver(this->promotion->Status())) OnOver.Raise();
    });
  }

  // Neither active nor free leaves only resting.
  bool IsOnCooldown() const override { return !slot->IsActive() && !slot->IsFree(); }
  bool IsActivating() const override { return slot->IsActivatingQuest; }
  bool HasQuest() const override { return slot->IsActive(); }
  std::vector<Exercise*> OpenExercises() const override {
    std::vector<Exercise*> open;
    if (!slot->IsActive()) return open;
    for (auto& exercise : slot->Quest()->Exercises()) {
      if (!exercise->IsFinished()) open.push_back(exercise.get());
    }
    return open;
  }
  float TooltipPivot() const override {
    return slot->Character && slot->Character->Data() ? float(slot->Character->Data()->tooltipPivot) : 60;
  }
  void OnClick() override {
    if (promotion->Status() == showed) return promotion->ShowWindow();                   // which tells what it is all about
    if (!slot->IsActive() && !promotion->GivesQuests()) return promotion->ShowWindow();  // the last gift waits there
    // The quest is only asked for here, so the window may open while it is still on its way.
    if (!slot->IsActive()) promotion->ActivateQuestInFreeSlot(slot->Id());
    CitizenExercisePromotionWindow::Open(*promotion, *slot, nullptr);
  }

 private:
  Ref<RandomQuestPromotion> promotion;
  Ref<OrderSlot> slot;
};

}  // namespace

// The items are paid when the last holder lets go of the award, so a window can keep it while it
// shows them flying. If no listener keeps it, they are paid as soon as the event is done. Nothing
// is paid once the promotion has failed or the profile controller is gone.
ProgressAward::~ProgressAward() {
  if (ProfileController::Instance() && promotion->Status() != failed) Player::Held().AddItems(items);
}

// The row of slots that begins at `firstSlot` for the server.
std::vector<RandomQuestPromotion::QuestPtr> RandomQuestPromotion::ReadQuests(const Json::Object& record,
                                                                             const std::shared_ptr<IQuestApi>& api, int firstSlot,
                                                                             int slotCount) {
  auto* section = ObjectIn(record, "additional_promotionQuests");
  auto* quests = section ? section->Find("quests") : nullptr;
  if (!quests) throw DataError("additional_promotionQuests.quests", "is missing");
  std::vector<QuestPtr> read;
  auto add = [&](const Json& quest) {
    if (!quest.As<Json::Object>()) throw DataError("additional_promotionQuests.quests", "expected objects");
    auto data = RandomPromotionQuestData::OrderBoardParse(*quest.As<Json::Object>());
    // Slots are made relative to the row: with firstSlot 3 and slotCount 3, the server's slot 4
    // becomes 1, while its slots 2 and 6 become -1 and 3 and are left out without an error.
    data.slotId -= firstSlot;
    if (data.slotId >= 0 && data.slotId < slotCount) read.push_back(std::make_shared<RandomPromotionQuest>(std::move(data), api));
  };
  if (auto* list = quests->As<Json::Array>()) std::ranges::for_each(*list, add);
  // Quests may come as a list or keyed by slot. The key is ignored, since each quest names its
  // slot itself.
  if (auto* bySlot = quests->As<Json::Object>()) {
    for (auto& [slot, quest] : *bySlot) add(quest);
  }
  return read;
}

// The manager keeps the cooldown provider and the needs consumer by reference, so both must live
// as long as it does. The provider gets all saved quests, because the manager asks it for the rest
// of those that are over.
RandomQuestPromotion::RandomQuestPromotion(PromotionType type, const PromotionSource& source, const std::string& typePath)
    : Promotion(type, source, {}),
      TypePath(typePath),
      api(std::make_shared<RandomQuestPromoApi>(Id)),
      savedQuests(ReadQuests(source.record, api->QuestApi(), 0, MAX_ONE_TIME_QUESTS)),
      cooldownDataProvider(savedQuests),
      needItemsConsumer(CashSpendType::RandomPromotion, Id),
      questManager(savedQuests, api, MAX_ONE_TIME_QUESTS, cooldownDataProvider, needItemsConsumer) {
  auto settings = source.Parameters<Settings>();
  HeaderKey = settings.headerKey, DescKey = settings.descKey, TutorialKey = settings.tutorialKey, IconKey = settings.iconKey;
  hasCutScene = settings.cutScene && !Vars().GetVar<bool>(explainedVar);
  unknownCharacterDisabled = settings.unknownCharacterDisabled, showCivilian = settings.showCivilian;
  needResource = NeedOf(GetCurrentAward());

  needItemsConsumer.OnNeedsUpdated.On(this, [this] { OnNeedsUpdated.Raise(); });
  questManager.OnQuestCooldownSkipped.On(
      this, [this](int cost) { SpendAnalytics::TrackBuyQuestSpeedUp(cost, CashSpendType::RandomPromotion, Id); });
  questManager.OnExerciseSkipped.On(this, [this](const ExerciseSkippedEvent& skip) {
    SpendAnalytics::TrackBuyExercise({.cash = skip.skipCost,
                                      .questType = CashSpendType::RandomPromotion,
                                      .questId = skip.questId,
                                      .exerciseIndex = skip.exerciseInd,
                                      .promotionId = Id,
                                      .itemId = skip.exercise->AnaliticsItemId(),
                                      .entityId = skip.exercise->AnaliticsEntityId(),
                                      .boosterId = skip.boosterId});
  });
  questManager.OnCanRemoveChanged.On(this, [this](const QuestPtr& quest) {
    OnProgress.Raise();
    OnQuestProgress.Raise(quest);
  });
  questManager.OnQuestProgressViewed.On(this, [this] { OnProgressViewed.Raise(); });
  // Comes only when a rest has run out by itself; a paid one raises OnFreeSlot alone.
  questManager.OnQuestCoolingTimeout.On(this, [this](int) {
    if (GivesQuests()) OnNewQuest.Raise();
  });
  questManager.OnQuestFinished.On(this, [this](const auto& data) { OnQuestDone(data.quest); });
  // With the last gift it is over for the server, whose answer may take long.
  OnStartGettingAward.On(this, [this] {
    if (!Staged || IsLastNonRepeatableStage()) ClearSlots();
  });

  std::string characters = source.vars ? TextIn(*source.vars, "characters") : "";
  auto data = CharactersController::Data::CreateIfSpecified(*ObjectIn(source.record, "parameters"), characters);
  // Without character data the controller stays empty. Every use has to test for it, and free
  // slots then ask for quests without waiting for a click.
  if (!data) return;
  charactersController.emplace(std::move(*data), api, showCivilian);
  charactersController->OnCanShowTooltip.On(this, [this](OrderSlot* slot) { OnCanShowTooltip(*slot); });
}

std::vector<Resource> RandomQuestPromotion::GetProgressAward(const RandomPromotionQuest& quest) {
  std::vector<Resource> items;
  // The exact counterpart of the filter in OnQuestDone, so each award is paid by one of the two
  // ways and none by both.
  std::ranges::copy_if(quest.Award(), std::back_inserter(items), &Resource::IsItem);
  return items;
}

// What belongs to the progress may fly in a window first. All else falls into the city.
void RandomQuestPromotion::OnQuestDone(const QuestPtr& quest) {
  // Of an award of 50 coins and 3 items, the coins are given here and the items go into the
  // ProgressAward. That one is handed the promotion as a shared pointer, because its destructor
  // still asks for the status.
  auto others = quest->Award();
  std::erase_if(others, [](auto& award) { return award.IsItem(); });
  if (!others.empty()) AwardController::GiveAwards(others);
  OnQuestFinished.Raise(std::make_shared<ProgressAward>(shared_from_this(), quest, GetProgressAward(*quest)));
}

void RandomQuestPromotion::OnCanShowTooltip(OrderSlot& slot) {
  auto* walker = slot.Character ? slot.Character->Unit() : nullptr;
  if (!walker || PromotionStatusExt::IsOver(Status())) return;
  // Tooltips are found by a key made from the slot, so a new one waits until the old one has
  // closed and then runs all the checks again.
  if (auto* old = TooltipOf(slot)) {  // it is just leaving
    old->OnClosed.On(this, [this, at = Ref(&slot)] {
      if (at) OnCanShowTooltip(*at);
    });
    return;
  }
  auto& citizen = citizens[slot.Id()];
  // The tooltip gets a plain reference, so the map must keep the citizen while it is shown. The
  // one before is handed to Retire instead of being destroyed here; for a slot's first tooltip
  // that is a null pointer.
  Retire(std::exchange(citizen, std::make_unique<CitizenOfSlot>(*this, slot)));
  CivilianTooltipController::Instance().CreateTooltip(CivilianTooltipType::RandomQuest, TooltipKey(slot), *walker, *citizen);
}

RandomQuestCivilianTooltip* RandomQuestPromotion::TooltipOf(const OrderSlot& slot) const {
  return CivilianTooltipController::Instance().GetTooltip(TooltipKey(slot));
}

// True only the first time, as the variable is saved before returning.
bool RandomQuestPromotion::Explain() {
  if (Vars().GetVar<bool>(explainedVar)) return false;
  SaveVar(explainedVar, true);
  return true;
}

std::string RandomQuestPromotion::ButtonTemplatePath() const { return PromotionUiPathsResolver::GetSideButtonPath(Type, TemplatesPrefix); }

std::string RandomQuestPromotion::WindowPath(const std::string& window) const {
  return "Prefabs/UI/Windows/Promotions/" + TypePath + "/" + TemplatesPrefix + "/" + window;
}

std::string RandomQuestPromotion::WindowTemplatePath() const {
  // A cut scene that is due goes before either window, even when a gift is waiting.
  if (IsCutSceneDue()) return CutSceneWindow::GetTemplatePath(*this);
  return WindowPath(Status() == canTakeAward ? "AwardWindow" : "MainWindow");
}

std::string RandomQuestPromotion::HintWindowTemplatePath() const {
  bool isRepeated = Staged && Repeatable && IsLastStage();
  return isRepeated ? "Prefabs/UI/Windows/Promotions/RandomQuest/RepeatableStageHint" : WindowPath("Hint");
}

// What is left from the last time may be enough for the first gift.
void RandomQuestPromotion::ShowWindow() {
  bool isNew = Status() == showed && !IsCutSceneDue();
  // With 12 items left over and 10 needed, the promotion starts before its window opens. Both
  // getters are virtual, so the chain compares its sums here.
  if (isNew && !IsAutoShowEnabled && GetHaveResource() >= GetNeedResource()) Start();
  Promotion::ShowWindow();
  needCutScene = false;
}

int RandomQuestPromotion::GetHaveResource() const { return Held(needResource); }
int RandomQuestPromotion::GetNeedResource() const { return NeedOf(GetCurrentAward()).count; }

// Takes no more than the player has: of 10 wanted and 7 held, 7 go. For anything but an item Held
// gives 0, and the id is not touched.
void RandomQuestPromotion::Take(const Resource& items) {
  int count = std::min(Held(items), items.count);
  if (count > 0) Player::Held().AddItem(*items.id, -count);
}

// A promotion that was over before the game began takes nothing more.
void RandomQuestPromotion::SetState(PromotionStatus to, bool isNew) {
  if (to == showed || to == canTakeAward) needCutScene = true;
  if (to == waitToStart) return;
  if (!PromotionStatusExt::IsOver(to)) {
    // Several states may follow one another before the end, but the slots are set up only in the
    // first.
    if (!std::exchange(inited, true)) InitSlots();
    return;
  }
  // After a finish only the need goes: of 14 items with 10 needed, 4 stay for the next time. At
  // any other end all go, as Take cuts INT32_MAX down to what is held. A state that is merely
  // loaded takes nothing.
  if (isNew) Take(to == finished ? needResource : Resource(needResource.Kind(), INT32_MAX));
  ClearSlots();
}

// Nobody comes any more when only the last gift is still to be taken: he would have nothing to ask for.
void RandomQuestPromotion::InitSlots() {
  // Has to come first, as it fills the slots of running and resting quests; only then is it known
  // which are free.
  questManager.InitSlots();
  if (charactersController) charactersController->Init(questManager, Stage, GivesQuests());
  for (int slot : questManager.FreeSlotIndexes()) OnFreeSlot(slot);
  // Subscribed after the loop, which has dealt with the slots free from the start. From here on
  // the event brings each slot that gets free later.
  questManager.OnFreeSlot.On(this, [this](int slot) {
    if (!GivesQuests()) return;
    if (charactersController) charactersController->CreateNewCharacter(slot);
    OnFreeSlot(slot);
  });
}

void RandomQuestPromotion::ClearSlots() {
  questManager.Dispose();
  if (charactersController) charactersController->DestroyCharacters();
}

// Somebody unknown waits until the player speaks to him.
void RandomQuestPromotion::OnFreeSlot(int slotIndex) {
  // Otherwise the slot stays empty until the click on its citizen calls ActivateQuestInFreeSlot.
  if (!charactersController || Status() == showed || unknownCharacterDisabled || showCivilian) ActivateQuestInFreeSlot(slotIndex);
}

bool RandomQuestPromotion::GivesQuests() const {
  bool isRunning = Status() == showed || Status() == started;
  // Lets a staged promotion give quests while a gift waits to be taken, as long as another stage
  // or a repetition follows.
  bool goesOn = !PromotionStatusExt::IsOver(Status()) && Staged && !IsLastNonRepeatableStage();
  return isRunning || goesOn;
}

void RandomQuestPromotion::ActivateQuestInFreeSlot(int slotIndex) {
  if (!GivesQuests()) return;
  questManager.ActivateQuestInFreeSlot(slotIndex, Stage);
  // The manager raises nothing until the answer comes, so the bubble is told here that its slot is
  // activating. The test with contains comes first because operator[] would add an empty entry.
  if (citizens.contains(slotIndex)) citizens[slotIndex]->OnChanged.Raise();
}

void RandomQuestPromotion::OnNewStage(bool) {
  // Watches needResource as it is now, so a derived class must set the need of the new stage
  // before calling this.
  AddTrigger(canTakeAward, std::make_shared<CollectItemsTrigger>(needResource));
  if (charactersController) charactersController->SetStage(Stage);
}

RandomQuestChainPromotion::RandomQuestChainPromotion(PromotionType type, const PromotionSource& source, const std::string& typePath)
    : RandomQuestPromotion(type, source, typePath) {
  RepeatableTooltipKey = Member<std::string>(*ObjectIn(source.record, "parameters"), "repeatableTooltipKey");
  // One need for each award, in the same order, so that a stage number is also the index of its
  // need. The last one serves for repetitions too.
  for (int id : Awards) {
    needResources.push_back(NeedOf(id));
    if (!needResources.back().IsItem()) throw DataError("awards", fmt::format("nobody knows what the gift {} wants", id));
  }
}

// The things of the stage before are gone at the moment when the server takes them, too.
void RandomQuestChainPromotion::OnNewStage(bool isNew) {
  // Set before the base call, whose trigger is made from it. A stage without a need makes at()
  // throw.
  SetNeedResource(needResources.at(size_t(Stage)));
  RandomQuestPromotion::OnNewStage(isNew);
  bool hasTime = !EndTime() || *EndTime() > Clock::Now();  // else whoever takes his gift late would win against nobody
  if (Leaderboards && Stage >= Leaderboards->Stage && IsActive() && hasTime) Leaderboards->ActivateLeaderboards();
  if (!isNew) return;
  bool isRepeated = Repeatable && StageRepeatCount > 0;
  // Pays for the stage just completed. Going from stage 1 to 2 takes the need at 1; a repetition
  // keeps the stage number, so there the need at Stage itself is taken. The test of isNew above
  // keeps a loaded stage from being paid for twice.
  Take(needResources.at(size_t(isRepeated ? Stage : Stage - 1)));
}

// Adds what earlier stages and repetitions have already taken to what is held. With needs of 10,
// 20 and 30, at stage 2 after one repetition and with 5 held, that is 5 + 30 + 10 + 20 = 65.
int RandomQuestChainPromotion::GetHaveResource() const {
  int have = RandomQuestPromotion::GetHaveResource() + StageRepeatCount * needResources.back().count;
  for (int i = 0; i < Stage && i + 1 < int(Awards.size()); ++i) have += needResources[size_t(i)].count;
  return have;
}

// In the same example 30 + 10 + 20 + 30 = 90. The difference of 25 is just what the current round
// still lacks, so comparing the two sums is the same as comparing the items held with the current
// need.
int RandomQuestChainPromotion::GetNeedResource() const {
  int need = StageRepeatCount * needResources.back().count;
  for (int i = 0; i <= Stage && i < int(needResources.size()); ++i) need += needResources[size_t(i)].count;
  return need;
}

// Building this static object registers the type with the factory while the program starts; no
// other code here refers to it.
static const PromotionFactory::Kind kind(PromotionType::random_quests_chain, PromotionFactory::Make<RandomQuestChainPromotion>);
