/*
 * Fills the two panels that the journal shows for a chosen quest. QuestPanel picks between a
 * running or offered quest and a failed one, fills the task rows to match, and does it all again
 * when its quest fails or restarts. QuestCooldownPanel watches a building instead: each update it
 * compares the building's state with the one shown and switches its buttons when they differ. Both
 * go on to QuestManager when the player restarts, buys or builds on.
 */
#include "game/features/quests/QuestPanels.h"

#include "engine/base/EndAll.h"
#include "game/assets/AudioController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/placement/Guide.h"
#include "game/config/CharactersDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestUtils.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/profile/Player.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

namespace {

constexpr const char* awardTemplate = "Prefabs/UI/Windows/QuestsWindow/QuestAward";

QuestManager& Stories() { return *QuestManager::Current(); }
GlobalQuestManager& List() { return *GlobalQuestManager::Current(); }

// The sad picture needs the character's data; without it the usual big picture stands in.
std::string PictureOf(const std::string& personage, bool isSad) {
  auto* character = isSad ? DataBaseController::Instance().charactersDB->GetCharacterData(personage) : nullptr;
  if (character) return IconsManager::CHARACTERS_ICONS + character->questFailIcon;
  return IconsManager::CHARACTERS_BIG_ICONS + personage;
}

}  // namespace

void QuestPanel::Reuse(int questId) {
  id = questId;
  // The branches below switch parts on and, for the most part, not off, so everything starts
  // hidden.
  for (auto& part : {timerChip, timedAwardChip, FailedPanel, awardPanel}) part->SetActive(false);
  Timer->Clear();
  // Awards are created anew each time; those of the quest before would otherwise stay beside them.
  Utils::DestroyAllChildren(*AwardPanel);

  auto* quest = List().GetQuestDescription(id);
  auto* live = List().GetQuestFromManager(id);
  // A live quest or an offered holder comes before a failed one. An id without a description fits
  // neither branch and throws, so quest can't be null in FillRows.
  if (quest && (live || Stories().CanActivateQuestHolder(id))) ShowRunning(*quest, live);
  else if (quest && Stories().IsQuestFailed(id)) ShowFailed(*quest);
  else throw std::logic_error("quest panel init fail for quest " + std::to_string(id));
  FillRows(*quest, live);

  // Subscribed once for all later calls: the handler compares with the id of the moment.
  if (!subscriptions.empty()) return;
  auto again = [this](int changed) {
    if (changed == id) Reuse(id);
  };
  subscriptions = {Stories().OnQuestRestarted.On(this, again), Stories().OnQuestFailed.On(this, again)};
}

void QuestPanel::ShowRunning(const QuestDescription& quest, const Quest* live) {
  Description->SetAsLangKey(List().GetDialogTag(quest.id));
  IconsManager::SetIconToImage(Personage.Get(), PictureOf(quest.personage, false), false);
  // A holder that is merely offered has words and a face, but no timer or awards yet.
  if (!live) return;
  if (!quest.isQuestHolder && live->Timer()) {
    timerChip->SetActive(true);
    Timer->SetTimer(live->Timer());
    ShowTimedAward();
  }
  awardPanel->SetActive(true);
  for (auto& award : quest.awards) ResourceElement::Create(awardTemplate, *AwardPanel, award, ResourceElementType::quest);
}

// Who helps a citizen in a hurry gets Brimbucks.
void QuestPanel::ShowTimedAward() {
  // Null for a story quest, which leaves the chip hidden although the quest has a timer.
  auto* quest = RegularRNDQuestManager::Current()->GetQuestDescription(id);
  if (!quest) return;
  auto cash = std::ranges::find(quest->awards, AwardType::cash, &Resource::type);
  timedAwardChip->SetActive(cash != quest->awards.end());
  if (cash != quest->awards.end()) regularRndTimedAward->SetText(fmt::format("+{}", cash->count));
}

void QuestPanel::ShowFailed(const QuestDescription& quest) {
  // Reuse has checked that the quest is failed; without that this would read through null.
  auto& failed = *Stories().FindFailedQuest(quest.id);
  Description->SetAsLangKey(QuestUtils::GetExpiredTag(quest.id));
  IconsManager::SetIconToImage(Personage.Get(), PictureOf(quest.personage, true), false);
  FailedPanel->SetActive(true);
  timerChip->SetActive(true);
  // No timer runs for a failed quest and Reuse has cleared the last one, so an empty time is
  // written straight into the label.
  Timer->Object().Find<Label>()->SetText(TimeFormatter::RunningTimeToString({}, RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT));
  skipQuestButton->Object().SetActive(failed.CanSkip());
  if (failed.CanSkip()) skipQuestCost->SetPrice({AwardType::cash, failed.GetCost()});
  RestartButton->Object().SetActive(quest.restartable);
}

// The rows are a fixed set: with three rows and two tasks, the third is hidden. Live progress wins
// over what a failed quest has kept, and a holder's row is filled only if its target is found. The
// index of a row is also the index of the task in all three sources.
void QuestPanel::FillRows(const QuestDescription& quest, Quest* live) {
  auto* failed = Stories().FindFailedQuest(quest.id);
  auto holderTarget = DataBaseController::Instance().questsDB->GetQuestTargetIdByQuestHolder(quest.id);
  for (int i = 0; i < int(ExerciseElements.size()); ++i) {
    auto& row = *ExerciseElements[i];
    bool isUsed = i < int(quest.exercises.size());
    row.Object().SetActive(isUsed);
    if (!isUsed) continue;
    if (live) row.Reuse(*live->Exercises()[i]);
    else if (failed) row.ReuseFailed(*quest.exercises[i], failed->GetExercise(i));
    else if (holderTarget) row.ReuseQuestHolder(quest.exercises[i], *holderTarget);
  }
}

void QuestPanel::Reset() {
  for (auto& row : ExerciseElements) row->Unsubscribe();
  EndAll(subscriptions);
  Timer->Clear();
}

void QuestPanel::Restart() {
  AudioController::Instance()->PlaySound(AudioClipType::GenericClick);
  Stories().RestartFailedQuest(id);
}

void QuestPanel::BuyFailed() {
  // The cost is asked for at the click, and nothing is bought if the quest is no longer among the
  // failed.
  if (auto* failed = Stories().FindFailedQuest(id)) Stories().BuyFailedQuest(id, failed->GetCost());
}

// Connected once; the handlers read questEntity and helper when clicked, so they follow whatever
// quest Reuse has set since.
void QuestCooldownPanel::OnCreate() {
  showButton->OnClick.On(this, [this] {
    auto way = questEntity ? Guide::Way({HelpTopic::Building, questEntity->Data->id}) : nullptr;
    if (way) way();
  });
  speedUpButton->OnClick.On(this, [this] {
    helper->TryToSpeedUp(PayConfirmType::WindowMode, Callback<PayResult>(this, [this](PayResult result) {
                           // Any other result leaves the window open and the building as it is.
                           if (result == PayResult::Success) BuildAfterClosing();
                         }));
  });
  buildButton->OnClick.On(this, &QuestCooldownPanel::BuildAfterClosing);
}

void QuestCooldownPanel::Reuse(int questId, BaseWindow& window) {
  parentWindow = &window;
  auto& quest = *List().GetQuestDescription(questId);
  auto* entity = Player::City().GetEntityByEntityId(quest.eventId.value_or(0), false);
  questEntity = dynamic_cast<BuildingEntity*>(entity);
  if (!questEntity) throw std::logic_error("there is no building for quest " + std::to_string(questId));
  // Has to come before CurrentState, which asks the helper whether the cooldown is running.
  helper = std::make_unique<CooldownSpeedUpHelper>(*questEntity);
  IconsManager::SetEntityThumbToImage(iconImage.Get(), questEntity->Data->id);
  Apply(CurrentState());
  freeText->SetActive(helper->IsFree());
  speedUpCost->Object().SetActive(!helper->IsFree());
}

// Preparing is asked first, so it hides whatever the helper says. With neither, the building can
// go on.
QuestCooldownPanel::State QuestCooldownPanel::CurrentState() const {
  if (questEntity->HasState(EntityStateType::Preparing)) return State::Preparing;
  return helper->IsActive() ? State::Active : State::Complete;
}

void QuestCooldownPanel::Apply(State state) {
  currentState = state;
  loader->SetActive(state == State::Preparing);
  timerPanel->SetActive(state == State::Active);
  // The way to the building is offered while the player waits; once complete, the build button
  // takes its place.
  showButton->Object().SetActive(state != State::Complete);
  speedUpButton->Object().SetActive(state == State::Active);
  buildButton->Object().SetActive(state == State::Complete);
  descrTextField->SetAsLangKey(state == State::Complete ? "#MOBILE_CONSTRUCTION_GOES_ON" : "#MOBILE_CONSTRUCTION_STATUS");
}

void QuestCooldownPanel::OnUpdate() {
  if (!questEntity) return;
  // The parts are switched only on a change, while price and time below are renewed at every
  // update of a running cooldown.
  if (CurrentState() != currentState) Apply(CurrentState());
  if (currentState != State::Active) return;
  speedUpCost->SetPrice(helper->Cost());
  timerTextField->SetText(TimeFormatter::RunningTimeToString(helper->TimeLeft(), RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT));
}

void QuestCooldownPanel::BuildAfterClosing() {
  // The subscription belongs to QuestManager and the handler holds its own copy of the building,
  // so it doesn't depend on the panel once the window closes. It must be in place before Close, or
  // the event could pass unheard.
  parentWindow->OnClosed.On(&*QuestManager::Current(), [building = questEntity] {
    if (building) QuestManager::Current()->ContinueBuilding(building->Data->id);
  });
  parentWindow->Close();
}
