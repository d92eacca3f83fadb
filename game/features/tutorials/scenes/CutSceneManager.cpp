/*
 * Arms a trigger for each scene that the loaded location can still play, and runs a triggered one
 * once the view is free. A trigger leads through OnTriggered and AddCutScene into waiting, which
 * holds at most one scene per location. StartNext takes the scene of the current location from
 * there and StartCutScene plays it; its OnClose comes back to RemoveCutScene, which looks for the
 * next. Two player variables per scene carry the state across visits: KeyOf for started or
 * forfeited, WaitingKeyOf for accepted but not yet begun.
 */
#include "game/features/tutorials/scenes/CutSceneManager.h"

#include "engine/base/Chance.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/DataBaseController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/WindowManager.h"

namespace {

const Map& TheMap() { return *MapController::Instance()->Map; }
std::string KeyOf(const CutSceneData& scene) { return "CutScene_" + std::to_string(scene.Id); }
std::string WaitingKeyOf(const CutSceneData& scene) { return KeyOf(scene) + ".Waits"; }

}  // namespace

void CutSceneManager::Init() {
  MainController::Instance()->GameFullyLoadedObservable().First().On(this, [this] {
    auto& map = *MapController::Instance()->Map;
    map.OnLocationStartLoad.On(this, [this](const std::string&, bool) { OnLocationStartLoad(); });
    map.OnLocationLoaded.On(this, [this](const std::string&, bool isFriend) { OnLocationLoaded(isFriend); });
    auto wake = [this](bool isFree) {
      if (isFree) StartWaiting();
    };
    Windows().NoWindowsInQueueOrOpenRxProperty().On(this, wake);
    TutorialController::Instance()->NoTutorialInQueueOrOpenRxProperty().On(this, wake);
    // The current location may have been loaded before these handlers existed, so it is armed by
    // hand.
    OnLocationLoaded(map.IsFriend);
  });
}

void CutSceneManager::OnLocationStartLoad() {
  for (auto& [id, trigger] : ActiveCutScenes) trigger->StopTrack();
  Retire(std::make_unique<decltype(ActiveCutScenes)>(std::exchange(ActiveCutScenes, {})));
}

// Some happen as soon as somebody looks for them, and leave the list at once.
void CutSceneManager::OnLocationLoaded(bool isFriend) {
  if (isFriend || !TheMap().CurrentLocation) return;
  // Tracking starts only after this loop: a condition already met can call OnTriggered at once,
  // which takes the trigger out of ActiveCutScenes. The Refs let the second loop see which ones
  // are gone.
  std::vector<Ref<CutSceneTrigger>> armed;
  for (auto& scene : DataBaseController::Instance().cutSceneDB->Scenes()) {
    if (scene.Location != TheMap().CurrentLocation->id || ActiveCutScenes.contains(scene.Id)) continue;
    // The waiting key is not cleared when a scene starts; this test on KeyOf is what keeps it from
    // coming back.
    if (!scene.Repitable && Player::Vars().GetVar(KeyOf(scene), false)) continue;
    if (scene.Welcome && !TheMap().IsLockedByLockController(0)) continue;
    auto& trigger = ActiveCutScenes[scene.Id] = std::make_unique<CutSceneTrigger>(scene);
    trigger->OnTriggered.On(this, &CutSceneManager::OnTriggered);
    armed.push_back(trigger.get());
  }
  for (auto& trigger : armed) {
    if (trigger) trigger->StartTracking();
    // It had happened when the player left, but something else was open.
    if (trigger && !trigger->Data.Repitable && Player::Vars().GetVar(WaitingKeyOf(trigger->Data), false)) OnTriggered(trigger->Data.Id);
  }
  StartWaiting();
}

void CutSceneManager::OnTriggered(int id) {
  auto found = ActiveCutScenes.find(id);
  if (found == ActiveCutScenes.end()) return;
  auto& trigger = *found->second;
  // Coming back to a location triggers its waiting scene again, and AddCutScene refuses it because
  // the place is taken, by itself. That must not count as its lost chance.
  bool isWaiting = std::ranges::any_of(waiting, [&](auto& one) { return one.second.data == &trigger.Data; });  // since the last visit
  // A repeating scene goes through its dialogues in turn: CutScene takes the number modulo their
  // count, so with three of them 0, 1, 2, 3 play the first, second, third and first.
  if (AddCutScene(trigger)) ++trigger.CurrentPhrasesPack;
  else if (!trigger.Data.Repitable && !isWaiting) Player::Vars().SaveVar(KeyOf(trigger.Data), Json(true));  // it has had its chance
  if (trigger.Data.Repitable) return;
  trigger.StopTrack();
  auto spent = ActiveCutScenes.extract(id);
  if (spent) Retire(std::move(spent.mapped()));
}

bool CutSceneManager::AddCutScene(const CutSceneTrigger& scene) {
  if (TutorialController::AreLessonsOff() || cutScene) return false;
  auto chance = scene.Data.Probability.value_or(100);
  if (chance > 0 && chance < 100 && Chance::Below(100) > chance) return false;
  if (waiting.contains(scene.Data.Location)) return false;
  if (scene.Data.ExpeditionStyle && !OverExplorer) {
    Report::Error(fmt::format("there is no explorer for scene {}", scene.Data.Id));
    return false;
  }
  // The dialogue number is copied, because the trigger may be retired before the scene begins.
  Accepted accepted{&scene.Data, scene.CurrentPhrasesPack};
  waiting.emplace(scene.Data.Location, accepted);
  StartWaiting();
  // StartWaiting may already have begun the scene and taken it out; only one left behind needs the
  // mark for the next visit.
  bool isStillWaiting = waiting.contains(scene.Data.Location);
  if (isStillWaiting && !scene.Data.Repitable) Player::Vars().SaveVar(WaitingKeyOf(scene.Data), Json(true));
  return true;
}

bool CutSceneManager::CheckWindowsTutorialsLocation(const CutSceneData& scene) {
  bool isHere = !TheMap().IsFriend && TheMap().CurrentLocation && TheMap().CurrentLocation->id == scene.Location;
  return isHere && !Windows().IsAnyWindowInQueueOrOpen() && !TutorialController::Instance()->IsAnyTutorOpenOrInQueue();
}

void CutSceneManager::StartWaiting() {
  if (!cutScene && !waiting.empty()) EntityActionManager::WhenHandIsFree({this, &CutSceneManager::StartNext});
}

void CutSceneManager::StartNext() {
  // The call may come long after StartWaiting asked for it, so everything is tested again.
  if (cutScene || waiting.empty()) return;
  auto next = std::ranges::find_if(waiting, [](auto& one) { return CheckWindowsTutorialsLocation(*one.second.data); });
  if (next == waiting.end()) return;
  auto scene = next->second;
  waiting.erase(next);
  StartCutScene(scene);
}

void CutSceneManager::StartCutScene(const Accepted& scene) {
  // Saved at the start, so a scene broken off halfway counts as seen.
  Player::Vars().SaveVar(KeyOf(*scene.data), Json(true));
  cutScene = scene.data->ExpeditionStyle ? OverExplorer(*scene.data, scene.dialogue)
                                         : std::make_unique<GeneralCutScene>(*scene.data, scene.dialogue);
  if (!cutScene) return;
  cutScene->OnClose.On(this, [this, id = scene.data->Id] { RemoveCutScene(id); });
  cutScene->Init();
}

// A scene over the explorer opens no window whose end would wake the next one.
void CutSceneManager::RemoveCutScene(int id) {
  // This runs inside the scene's own OnClose, so the scene goes to Retire and is not destroyed on
  // the spot. The move leaves cutScene null, without which StartWaiting would do nothing.
  Retire(std::move(cutScene));
  OnSceneClosed.Raise(id);
  StartWaiting();
}
