/*
 * Draws one row of the journal's quest list and keeps it up to date. Init hides the marks, shows
 * those that fit the quest's state, then sets the viewed and selected looks. Events about the
 * row's id lead back to the same setters, or to Init itself when the quest fails or restarts.
 * Select asks GlobalQuestManager to make the quest current, and the background follows in the
 * handler of OnCurrentQuestChanged.
 */
#include "game/features/quests/QuestMiniElement.h"

#include "engine/base/EndAll.h"
#include "game/assets/AudioController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"

namespace {

QuestManager& Stories() { return *QuestManager::Current(); }
GlobalQuestManager& List() { return *GlobalQuestManager::Current(); }

}  // namespace

void QuestMiniElement::Init(int questId, bool isViewed, bool isSelected) {
  id = questId;
  cooledEntity.reset();
  // The row may have shown another quest before, and ShowMarks isn't reached when the id has no
  // description, so old marks must go here.
  for (auto& mark : {timerChip, FailTimer, Building}) mark->SetActive(false);
  Timer->Clear();
  if (auto* quest = List().GetQuestDescription(id)) {
    IconsManager::SetItemIconToImage(Icon.Get(), quest->icon);
    ShowMarks(*quest);
  }
  SetViewed(isViewed);
  if (subscriptions.empty()) Subscribe();
  SetSelected(isSelected);
}

// A live quest with a timer shows that timer, and its building mark then stays off even for a
// Special quest.
void QuestMiniElement::ShowMarks(const QuestDescription& quest) {
  if (auto* live = List().GetQuestFromManager(id)) {
    timerChip->SetActive(live->Timer() != nullptr);
    if (live->Timer()) Timer->SetTimer(live->Timer());
    else Building->SetActive(quest.eventType == QuestEventType::Special);
  } else if (List().IsQuestPending(id)) {
    cooledEntity = quest.eventId;
    if (cooledEntity) ShowCooldown(*cooledEntity);
  } else {
    Building->SetActive(quest.isQuestHolder);
    FailTimer->SetActive(!quest.isQuestHolder && Stories().IsQuestFailed(id));
  }
}

// Also runs when the state of cooledEntity changes, so it has to switch the chip off as well as
// on. Without the entity, or in a state other than Cooldown, just the building mark stays.
void QuestMiniElement::ShowCooldown(int entityId) {
  auto* entity = Player::City().GetEntityByEntityId(entityId, false);
  auto* state = entity ? dynamic_cast<BuildingState*>(entity->State()) : nullptr;
  bool coolsDown = state && state->BuildingStateType() == BuildingStateType::Cooldown;
  Building->SetActive(true);
  timerChip->SetActive(coolsDown);
  if (coolsDown) Timer->SetTimer(state->Timer());
  else Timer->Clear();
}

void QuestMiniElement::Subscribe() {
  // The handlers read id when the event comes, so one set of subscriptions still fits after Init
  // gives the row another quest.
  auto again = [this](int changed) {
    if (changed == id) Init(id, viewed, selected);
  };
  subscriptions = {
      List().OnCurrentQuestChanged.On(this,
                                      [this] {
                                        if (List().CurrentQuest()) SetSelected(List().CurrentQuest() == id);
                                      }),
      List().OnQuestViewed.On(this,
                              [this](int seen) {
                                if (seen == id) SetViewed(true);
                              }),
      List().OnQuestEvent.On(this,
                             [this](int changed) {
                               if (changed == id && !selected) SetViewed(false);
                             }),
      List().OnCanHandOverChanged.On(this,
                                     [this](int changed) {
                                       if (changed == id) ShowNews();
                                     }),
      Stories().OnQuestRestarted.On(this, again),
      Stories().OnQuestFailed.On(this, again),
      Player::Events().OnEntityStateChanged.On(this,
                                               [this](const Ref<Entity>& entity, const Ref<EntityState>&) {
                                                 // An empty cooledEntity equals no id, so it is read
                                                 // only when it holds one.
                                                 if (entity && cooledEntity == entity->Data->id) ShowCooldown(*cooledEntity);
                                               }),
  };
}

// Exactly one of the four backgrounds is on. Selected wins, then a citizen's quest, then failed,
// then the plain one.
void QuestMiniElement::SetSelected(bool to) {
  selected = to;
  SelectedBg->SetActive(to);
  bool isCitizens = RegularRNDQuestManager::Current()->FindActiveQuest(id);
  bool isFailed = !isCitizens && Stories().IsQuestFailed(id);
  UnselectedRegularRndBg->SetActive(!to && isCitizens);
  UnselectedFailBg->SetActive(!to && isFailed);
  UnselectedBg->SetActive(!to && !isCitizens && !isFailed);
}

void QuestMiniElement::SetViewed(bool to) {
  viewed = to;
  ShowNews();
}

void QuestMiniElement::ShowNews() {
  bool isReady = List().CanHandOver(id);
  readyTick->SetActive(isReady);
  UnViewedImage->SetActive(!viewed && !isReady);
}

void QuestMiniElement::Select() {
  if (selected) return;
  List().UpdateCurrent(id);
  AudioController::Instance()->PlaySound(AudioClipType::QuestListSwitchQuest);
}

void QuestMiniElement::OnClose() { EndAll(subscriptions); }
