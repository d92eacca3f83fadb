/*
 * Shows the player that a quest is complete and reports back when he has closed the window.
 * AddWindowToQueue starts a short wait for deeds that are still being played out, then queues the
 * window once the player's hand is free. Init fills in the texts, the picture and the awards, and
 * picks the button by whether a building has been waiting for this quest. The awards are only
 * displayed here; the onClose callback of the caller hands them out.
 */
#include "game/features/quests/QuestCompleteWindow.h"

#include "engine/base/Clock.h"
#include "engine/base/Waits.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/stickerbook/StickerbookController.h"
#include "game/profile/Player.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// The building that has waited for this quest and can go on now.
const EntityData* WaitingBuilding(const QuestDescription& quest) {
  // Belonging to the quest isn't enough: the building must also stand at a quest step that names
  // this same quest. If it waits for quest 8 and quest 7 is complete, there is nothing to go on
  // with.
  if (quest.eventType != QuestEventType::Special || !quest.eventId) return nullptr;
  auto* entity = Player::City().GetEntityByEntityId(*quest.eventId, false);
  auto* building = dynamic_cast<BuildingEntity*>(entity);
  if (!building || building->IsBuildingFinished()) return nullptr;
  auto& step = building->BuildStep();
  return step.type == BuildingStepType::Quest && step.questId == quest.id ? building->Data : nullptr;
}

// A deed counts with the tap. The player shall see it done before anybody thanks him for it, unless the line is slow.
Routine SeeItDone() {
  GreatMoment moment;
  // Takes down the states in progress at the start; deeds begun later aren't waited for. A
  // reference turns false once its state is gone, so the wait ends when all of them have, or when
  // the patience runs out. With nothing underway the condition holds at once.
  std::vector<Ref<EntityState>> underway;
  for (auto& entity : MapController::Instance()->Map->Entities()) {  // also at a friend's
    if (entity && entity->HasState(EntityStateType::Preparing)) underway.emplace_back(entity->State());
  }
  Routine done = Until([&, end = FrameTime::Unscaled() + GreatMoment::PATIENCE] {
    return FrameTime::Unscaled() > end || std::ranges::none_of(underway, [](auto& state) { return bool(state); });
  });
  co_await std::move(done);
}

}  // namespace

// Without anything to show it in, the player has seen it a moment later.
void QuestCompleteWindow::AddWindowToQueue(const Data& data) {
  if (!UIController::Instance()) {
    // The timer keeps the callback out of this call, so QuestManager can get through the rest of
    // QuestFinished before the awards are given.
    MainController::Instance()->TimerManager().MakeTimer(Duration(0), data.onClose);
  } else {
    MainController::Instance()->Start(SeeItDone());
    // The data is captured by value because the hand may become free long after the caller has
    // returned.
    EntityActionManager::WhenHandIsFree(Callback<>::OfValues([data] { Windows().AddWindowToQueue(TEMPLATE_PATH, data); }));
  }
}

void QuestCompleteWindow::Init(Data given) {
  BaseWindow::Init();
  data = std::move(given);
  auto& list = *GlobalQuestManager::Current();
  auto& quest = *list.GetQuestDescription(data.questId);
  // Captures the id and asks the manager anew at each call, so the text doesn't depend on anything
  // local to Init.
  questNameTextField->SetAsFunc([id = quest.id] { return GlobalQuestManager::Current()->GetQuestName(id); });
  questCompleteTextField->SetAsLangKey(list.GetCompleteTag(quest.id));
  IconsManager::SetIconToImage(personageImage.Get(), IconsManager::CHARACTERS_BIG_ICONS + quest.personage, false);
  auto awards = Resource::MergeResources(quest.awards);
  auto album = StickerbookController::Current();
  // The sticker is added for display only. QuestManager looks it up again when the window closes
  // and reports it to the server then.
  if (auto* sticker = album ? album->NewStickerOf(quest.id) : nullptr) awards.push_back(IAlbum::StickerAward(sticker->Id));
  for (auto& award : awards) {
    ResourceElement::Create("Prefabs/UI/Windows/QuestCompleteWindow/QuestCompleteAward", *awardsLayout, award,
                            ResourceElementType::questComplete);
  }
  auto* building = WaitingBuilding(quest);
  bool isSpecialEvent = building && building->buildingData->type == BuildingType::SpecialEvent;
  // Exactly one of the two buttons is visible: build if a building can go on, close if not.
  buildButton->Object().SetActive(building);
  if (building) buildButtonTextFiled->SetAsLangKey(isSpecialEvent ? "#BUILD_SUPER_EVENT" : building->BuildKey());
  closeButton->Object().SetActive(!building);
}
