/*
 * Draws the player's quests as a list of entries beside one panel for the chosen quest. The choice
 * itself lives in GlobalQuestManager, while the window remembers which quest it showed last and
 * which one it was opened for. Both forms of Init settle the choice first, then BuildContents
 * draws everything and starts listening to the manager's events. From then on UpdateMiniLayout
 * rebuilds the list and returns the quest to show, and Show turns that into the quest panel, the
 * cooldown panel or the error panel.
 */
#include "game/features/quests/QuestsWindow.h"

#include <set>

#include "engine/input/EventSystem.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/ITutorials.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/WindowManager.h"

namespace {

QuestManager& Stories() { return *QuestManager::Current(); }
GlobalQuestManager& List() { return *GlobalQuestManager::Current(); }

bool IsInExpedition() {
  auto location = MapController::Instance()->Map->CurrentLocation;
  return location && location->isExpedition;
}

// What can be handed over comes first, then those that run out.
std::vector<GlobalQuestManager::QuestInfo> ShownQuests(std::optional<int> askedFor) {
  auto quests = IsInExpedition() ? List().GetCurrentExpeditionQuests() : List().Quests();
  auto asked = std::ranges::find(List().Quests(), askedFor, &GlobalQuestManager::QuestInfo::id);
  bool isLeftOut =
      asked != List().Quests().end() && std::ranges::find(quests, askedFor, &GlobalQuestManager::QuestInfo::id) == quests.end();
  if (isLeftOut) quests.push_back(*asked);
  // The later partition has the greater weight, and both keep the order within a group. A plain
  // quest A, a timed B and a C ready to hand over become B, A, C and then C, B, A.
  std::ranges::stable_partition(quests, [](auto& quest) { return List().IsWithTimer(quest.id); });
  std::ranges::stable_partition(quests, [](auto& quest) { return List().CanHandOver(quest.id); });
  return quests;
}

// It goes on from what the player is doing in the journal right now.
bool FollowsAtOnce(const QuestDescription& quest) {
  // Only the first parent is looked at. A quest without parents, or whose first parent isn't
  // found, doesn't take over the panel.
  auto* parent = quest.parents.empty() ? nullptr : List().GetQuestDescription(quest.parents.front());
  if (!parent) return false;
  if (quest.eventType == QuestEventType::Special) return parent->isQuestHolder;
  bool isOfPlace = quest.eventType == QuestEventType::OpenLocation || quest.eventType == QuestEventType::Promotion;
  if (!isOfPlace || parent->exercises.empty()) return false;
  auto first = parent->exercises[0]->type;
  return first == ExerciseType::CompleteQuest || first == ExerciseType::OpenLocation || first == ExerciseType::ExpeditionLocationOpened;
}

}  // namespace

void QuestsWindow::OpenWindow(std::optional<int> questId) {
  if (List().QuestsCount() == 0) return MessageWindow::MakeOkMessage(Localization::Loc("#NO_QUESTS_LOW_LEVEL"));
  // An id that isn't listed is dropped, and the window opens as if none had been given.
  if (questId && List().IsListed(*questId)) Windows().AddWindowToQueue(TEMPLATE_PATH, *questId);
  else Windows().AddWindowToQueue(TEMPLATE_PATH);
}

void QuestsWindow::ShowAnyActiveQuestOrParentRecursive(const std::vector<int>& questIds, bool closeCurrent) {
  int id = GetAnyActiveQuestOrParentRecursive(questIds);
  if (id == -1) {
    throw std::logic_error(fmt::format("QuestsWindow: ShowAnyActiveQuest: no active quests [ {} ]", fmt::join(questIds, ", ")));
  }
  Windows().OpenWindowOnTop(TEMPLATE_PATH, id, closeCurrent);
}

// Up the stories, level by level.
int QuestsWindow::GetAnyActiveQuestOrParentRecursive(const std::vector<int>& questIds) {
  std::set<int> seen;
  // std::exchange hands the collected parents to level and leaves above empty for the next round.
  // For {7} with parents 3 and 4 the rounds check {7}, then {3, 4}, then their parents, so the
  // nearest match wins.
  for (std::vector<int> level = questIds, above; !level.empty(); level = std::exchange(above, {})) {
    for (int id : level) {
      bool isShown =
          Stories().IsQuestHolder(id) ? Stories().CanActivateQuestHolder(id) : Stories().IsQuestActive(id) || Stories().IsQuestFailed(id);
      if (isShown) return id;
    }
    for (int id : level) {
      // Stories can share ancestors, and seen lets each id add its parents just once. That also
      // ends the loop if parents form a circle. An id missing from the table adds nothing.
      auto* quest = seen.insert(id).second ? DataBaseController::Instance().questsDB->GetQuestDescription(id) : nullptr;
      if (quest) above.insert(above.end(), quest->parents.begin(), quest->parents.end());
    }
  }
  return -1;
}

void QuestsWindow::Init() {
  BaseWindow::Init();
  auto quests = ShownQuests({});  // none on an expedition without a story
  // If something is unviewed, the first quest in the shown order is chosen. Otherwise the
  // manager's choice stays as it was.
  if (List().UnviewedQuestCount() > 0 && !quests.empty()) List().UpdateCurrent(quests.front().id);
  BuildContents();
}

void QuestsWindow::Init(int questId) {
  BaseWindow::Init();
  askedFor = questId;
  List().UpdateCurrent(questId);
  BuildContents();
}

void QuestsWindow::BuildContents() {
  UpdateMiniLayoutAndQuest();
  List().OnCurrentQuestChanged.On(this, &QuestsWindow::OnCurrentQuestChanged);
  List().OnNewQuest.On(this, &QuestsWindow::OnNewQuest);
  List().OnRegularRndQuestFailed.On(this, [this](int) {
    if (!IsOpeningOrOpened()) return;
    auto current = UpdateMiniLayout();
    if (current != shown) Show(current);  // what the player is asked there stays open
  });
  List().OnQuestFinishedEvent.On(this, [this](int) {
    if (IsOpeningOrOpened()) Close();
  });
  List().OnRemoveQuest.On(this, [this](int) {
    if (IsOpeningOrOpened()) Start(FollowRemoval());
  });
}

void QuestsWindow::UpdateMiniLayoutAndQuest() { Show(UpdateMiniLayout()); }

// On an expedition the choice is forced to the first listed quest, unless the quest the window was
// opened for is still the chosen one. With no quests there the result is empty, which leads Show
// to the error panel.
std::optional<int> QuestsWindow::UpdateMiniLayout() {
  auto quests = ShownQuests(askedFor);
  bool isAskedFor = askedFor && List().CurrentQuest() == askedFor;
  if (IsInExpedition() && !quests.empty() && !isAskedFor) List().UpdateCurrent(quests.front().id);
  auto current = IsInExpedition() && quests.empty() ? std::nullopt : List().CurrentQuest();
  // Entries are made when needed and then reused. The vector doesn't shrink: spare entries are
  // switched off and closed below.
  while (questMiniElements.size() < quests.size()) {
    auto& entries = miniList->Content()->Object();
    questMiniElements.push_back(
        ResourcesManager::Instance()->InstantiateTemplate<QuestMiniElement>(QuestMiniElement::TEMPLATE_PATH, &entries));
  }
  size_t place = 0;
  for (size_t i = 0; i < questMiniElements.size(); ++i) {
    auto& entry = *questMiniElements[i];
    entry.Object().SetActive(i < quests.size());
    if (i >= quests.size()) {
      entry.OnClose();
      continue;
    }
    entry.Init(quests[i].id, quests[i].viewed, quests[i].id == current);
    if (quests[i].id == current) place = i;
  }
  ShowMiniList(quests.size() > 1);
  // Scrolls just far enough for the chosen entry to be the last one visible. With 7 quests and the
  // chosen one at index 5, above is 2 and hidden is 3, so the position is 1 - 2/3. The test for
  // hidden > 0 also avoids a division by zero with exactly 4 quests.
  int above = std::max(0, int(place) + 1 - MAX_VISIBLE_MINI_ELEMENTS), hidden = int(quests.size()) - MAX_VISIBLE_MINI_ELEMENTS;
  miniList->SetVertical(hidden > 0);
  miniList->SetNormalizedPosition(hidden > 0 ? 1 - float(above) / float(hidden) : 1, Axis::Vertical);  // no entry is cut off
  return current;
}

// An unchanged id still goes through ShowQuest, which then decides again between the cooldown
// panel and the quest panel.
void QuestsWindow::Show(std::optional<int> questId) {
  if (shown != questId) EventSystem::IgnoreSecondTap();  // "Start" has become the next one's "Show me"
  shown = questId;
  if (questId) ShowQuest(*questId);
  else ShowPanel(nullptr);
}

// With a single quest the window gets narrower by the width of the list.
void QuestsWindow::ShowMiniList(bool isShown) {
  constexpr float width = 182;
  // The sizes below change by relative amounts, so a second call with the same value would add or
  // take away the 182 twice. Showing and hiding use opposite signs and cancel each other out.
  if (miniList->Object().IsActive() == isShown) return;
  miniList->Object().SetActive(isShown);
  float wider = isShown ? width : -width;
  auto& frame = *Object().Find<RectTransform>();
  frame.SetSize(Axis::Horizontal, frame.Size().x + wider);
  panels->SetSizeDelta(panels->SizeDelta() - Vector2(wider, 0));
  panels->SetAnchoredPosition(panels->AnchoredPosition() + Vector2(wider / 2, 0));
}

void QuestsWindow::ShowQuest(int questId) {
  try {
    title->SetAsFunc([questId] { return List().GetQuestName(questId); });
    auto* citizens = RegularRNDQuestManager::Current()->FindActiveQuest(questId);
    // A pending quest gets the cooldown panel, except for a citizen's quest with a timer, which
    // goes to the quest panel.
    if (List().IsQuestPending(questId) && !(citizens && citizens->Timer())) {
      ShowPanel(cooldownPanel.Get());
      cooldownPanel->Reuse(questId, *this);
    } else {
      ShowPanel(questPanel.Get());
      questPanel->Reuse(questId);
    }
    // Reached only if the panel could be filled. A quest that throws before this isn't marked as
    // viewed, and the error panel takes its place.
    List().QuestViewed(questId);
  } catch (...) {
    Report::Error(std::current_exception());
    ShowPanel(nullptr);
  }
}

void QuestsWindow::SetTutorial(IWindowStep& step, int questId, TutorialStepInfo info) {
  // The quest is chosen before the step points at anything, because FirstTask comes from whatever
  // questPanel holds at that moment.
  if (List().IsListed(questId) && List().CurrentQuest() != questId) List().UpdateCurrent(questId);
  if (info == TutorialStepInfo::showQuest) {
    ShowQuest(questId);
    return step.Finish();
  }
  auto& task = questPanel->FirstTask();
  if (info == TutorialStepInfo::use) return step.PointAt(task.Use().Object(), 180, &questPanel->Said());
  task.ShowHelp([] { return Localization::Loc("#SHOW"); }, [this] { Close(); });  // the tutorial itself leads there
  step.PointAt(task.Help().Object(), 180, &questPanel->Said());
}

// A null panel stands for the error panel. questPanel is reset whenever it isn't the one to be
// shown.
void QuestsWindow::ShowPanel(const Component* panel) {
  if (panel != questPanel.Get()) questPanel->Reset();
  questPanel->Object().SetActive(panel == questPanel.Get());
  cooldownPanel->Object().SetActive(panel == cooldownPanel.Get());
  errorPanel->Object().SetActive(!panel);
}

void QuestsWindow::OnNewQuest(int questId) {
  if (!IsOpeningOrOpened()) return;
  auto* quest = List().GetQuestDescription(questId);
  if (!quest || !FollowsAtOnce(*quest)) return;
  // The choice has to come first, because UpdateMiniLayout reads it back to mark the entry and to
  // return the quest to show.
  List().UpdateCurrent(questId);
  UpdateMiniLayoutAndQuest();
}

void QuestsWindow::OnCurrentQuestChanged() {
  if (!IsOpeningOrOpened()) return;
  // Only the panel follows the choice here, the list isn't rebuilt. An empty journal is left to
  // FollowRemoval, which closes the window.
  if (List().QuestsCount() > 0) Show(List().CurrentQuest());
}

// What takes the place of a quest comes just after it has gone.
Routine QuestsWindow::FollowRemoval() {
  co_await NextFrame();
  // The window may have been closed during the frame that was waited for, so its state is tested
  // again.
  if (!IsOpeningOrOpened()) co_return;
  if (List().QuestsCount() == 0) Close(false);
  else UpdateMiniLayoutAndQuest();
}

void QuestsWindow::OnClose() {
  // Spare entries are included although UpdateMiniLayout has closed them before, so an entry's
  // OnClose must bear repeated calls.
  for (auto& entry : questMiniElements) entry->OnClose();
  questPanel->Reset();
}
