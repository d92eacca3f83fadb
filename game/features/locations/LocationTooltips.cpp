/*
 * Fills the two panels that stand over a location not yet open. UnlockTooltip names one obstacle,
 * the level before the quest, and offers to pay cash instead; its click and the answer to it work
 * together through payConfirmType. QuestTooltip counts the finished quests and leads on to one
 * that can be played. In both, Init with a button and an id has to follow creation, and it runs
 * the base panel's Init before anything else.
 */
#include "game/features/locations/LocationTooltips.h"

#include "game/city/map/LocationsController.h"
#include "game/city/placement/IQuests.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/TooltipMessage.h"

namespace {

// The story that has to end first on the way to a quest.
int FirstBefore(int questId) {
  // Climbs from quest to quest by the first unfinished parent and stops where no parent is
  // missing. If 30 waits for 20 and 20 waits for 10, the result is 10; a quest whose parents are
  // all finished is returned itself. An id without a description ends the climb and is returned as
  // it is. The parents must not form a circle, or the loop would not end.
  auto& list = *GlobalQuestManager::Current();
  auto isMissing = [](int id) { return !IQuests::Current().IsQuestFinished(id); };
  for (auto* quest = list.GetQuestDescription(questId); quest;) {
    auto parent = std::ranges::find_if(quest->parents, isMissing);
    if (parent == quest->parents.end()) break;
    questId = *parent;
    quest = list.GetQuestDescription(questId);
  }
  return questId;
}

// As the journal calls it: a story about a building goes on under the building's name.
std::string NameInJournal(int questId) {
  auto* quest = GlobalQuestManager::Current()->GetQuestDescription(questId);
  bool isOfBuilding = quest && quest->isQuestHolder && !quest->exercises.empty() && quest->exercises[0]->type == ExerciseType::HaveBuilding;
  // The building's name is used only while the quest is active; before that, and for an unknown
  // quest, the plain quest name is taken.
  if (isOfBuilding && QuestManager::Current()->IsQuestActive(questId))
    return GlobalQuestManager::GetBuildingQuestName(quest->exercises[0]->itemId);
  return GlobalQuestManager::Current()->GetQuestName(questId);
}

}  // namespace

void UnlockTooltip::Init(Button& openButton, const std::string& id) {
  Init({&openButton});
  locationId = id;
  auto& data = DataBaseController::Instance().GetLocationData(id);
  locationName->SetAsLangKey(Localization::GetLocationNameTag(id));
  int level = data.level.value_or(0);
  // A player at level 7 facing level 10 sees only the level. The quest is named once the level is
  // reached, by a function that holds its own copy of the quest id and works out the name when it
  // is called.
  if (Player::Level().Value() < level) requiredLevel->Set({"#NEED_LEVEL", level});
  else if (!data.questHolderOpen) requiredLevel->SetAsLangKey("#WORLD_MAP_SOON");
  else
    requiredLevel->SetAsFunc(
        [quest = *data.questHolderOpen] { return Localization::LocEx("#WORLD_MAP_QUEST_LEADS_THERE", NameInJournal(FirstBefore(quest))); });
  // Paying is offered only if the location has both a cost and a quest that opens it.
  button->Object().SetActive(data.unlockCost && data.questHolderOpen);
  if (data.unlockCost) cost->SetPrice({AwardType::cash, *data.unlockCost});
  button->OnClick.On(this, &UnlockTooltip::OnClick);
}

void UnlockTooltip::OnClick() {
  Player::Locations().TryToOpenLocationWithCash(locationId, payConfirmType, {this, &UnlockTooltip::OnAnswer});
}

// Another tap pays without asking again, as long as the button glows.
void UnlockTooltip::OnAnswer(PayResult result) {
  if (result == PayResult::Success) return Object().Destroy();
  // Any result other than success or a wish for confirmation leaves the panel as it was, ready for
  // another try.
  if (result != PayResult::NeedConfirm) return;
  TooltipMessageController::CreateDoubleTapController(button->Object(), true);
  payConfirmType = PayConfirmType::IgnoreConfirm;
}

void QuestTooltip::Init(Button& openButton, const std::string& id) {
  Init({&openButton});
  auto& model = Player::Locations().GetLocationModel(id);
  locationName->SetAsLangKey(Localization::GetLocationNameTag(id));
  auto& quests = model.Data.quests;
  int count = int(quests.size());
  int finished = int(std::ranges::count_if(quests, [](int quest) { return IQuests::Current().IsQuestFinished(quest); }));
  // A location without quests shows an empty bar, which also avoids dividing by zero. With 3 of 4
  // finished the bar stands at 0.75 and the text reads 3/4.
  progressBar->SetNormalizedValue(count > 0 ? float(finished) / float(count) : 0);
  progressField->SetText(fmt::format("{}/{}", finished, count));
  button->OnClick.On(this, [this, &model] {
    Object().Destroy();
    // The locking quests are asked for at the moment of the click, whereas bar and text keep the
    // count from Init.
    QuestsWindow::ShowAnyActiveQuestOrParentRecursive(model.LockingQuests(), true);
  });
}
