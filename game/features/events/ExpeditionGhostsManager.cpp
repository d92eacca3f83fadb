/*
 * Brings out the ghosts of a promotion a few at a time and handles the photographs taken of them.
 * Quests decide the stage, and the stage says which ghosts may come, how many and how far apart.
 * Loaded locations, changed states and new stages all lead to TryStartNewGhost, which finds out
 * from the respawn times of the ghosts whether another may be called. A tap opens the photo
 * window, whose shots go through OnShoot to the server, and the last one sends the ghost home or
 * removes it. Answers come later, so they hold the ghost by a Ref and check it.
 */
#include "game/features/events/ExpeditionGhostsManager.h"

#include "engine/base/Chance.h"
#include "engine/base/JsonMembers.h"
#include "game/base/DebugController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/TimerState.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/features/events/PhotoShootWindow.h"
#include "game/features/locations/ExpeditionRequests.h"
#include "game/features/locations/ZoneManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/net/Awards.h"
#include "game/net/Call.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

namespace {

IObstacleWorker* Explorer() { return MapController::Instance()->Map->ExpeditionCharacter.Get(); }

// What the answer says of the coming shots counts from the one that comes next.
void SendShot(GhostEntity& ghost, std::function<void(const Json::Object&)> onAnswer = {}) {
  auto read = [ghost = Ref(&ghost), onAnswer = std::move(onAnswer)](const Json::Object& answer) {
    if (ghost && !IsPassedOver(answer)) {
      // The new list begins after the shot that is answered, so the index moves back by one and
      // not to zero. If a second shot was taken meanwhile, CurrentShoot is 2 and becomes 1, which
      // passes over the one still without an answer.
      ghost->ShootsDamage = NeededMember<std::vector<int>>(answer, "shootsDamage");
      if (ghost->CurrentShoot > 0) --ghost->CurrentShoot;
    }
    if (onAnswer) onAnswer(answer);
  };
  int quest = Player::Locations().GetLocationModel(ghost.Location).GetExpeditionActiveQuestId();
  Send<GhostShootRequest>(ghost.Location, quest, Callback<Json::Object>::OfValues(read), ghost.SceneId);
}

// The last photograph. The server hears of it when the explorer is there to say goodbye.
void SendHome(const Ref<GhostEntity>& ghost, const IObstacleWorker::Finish& finish) {
  // The explorer's work has to be finished even if the ghost vanished while he was on his way.
  if (!ghost) return finish();
  SendShot(*ghost, [ghost, finish](const Json::Object& answer) {
    finish();
    if (!ghost) return;
    ghost->GiveBuildingAwards(Awards::Read(answer));
    // One that can come again stays in the city as an entity and waits for its next call. The
    // others are gone for good.
    if (ghost->IsRespawnable()) ghost->GoHome();
    else Player::City().DestroyEntity(*ghost);
  });
}

void Call(GhostEntity& ghost, Moment endTime) {
  // The damages of the last visit no longer hold. The answer brings the new ones, and with them
  // the index and the health start afresh.
  ghost.ShootsDamage.clear();
  ghost.Call(endTime);
  auto onAnswer = [ghost = Ref(&ghost)](const Json::Object& answer) {
    if (!ghost) return;
    ghost->ShootsDamage = NeededMember<std::vector<int>>(answer, "shootsDamage");
    ghost->CurrentShoot = 0;
    ghost->Health = ghost->GetOriginalHealth();
  };
  Send<GhostRespawnRequest>(Callback<Json::Object>::OfValues(onAnswer), ghost.SceneId, ghost.Location, endTime);
}

}  // namespace

ExpeditionGhostsManager::ExpeditionGhostsManager(const Json::Object& parameters, std::vector<std::string> locations)
    : stages(NeededMember<std::vector<ExpeditionPromotionStage>>(parameters, "PhotoShoot")),
      ghostsCount(Member<std::map<std::string, int>>(parameters, "ghostsCount")),
      travelLocations(std::move(locations)) {
  // Everything else reads stages[current] unchecked, with current at 0 from the start, so there
  // must be at least one stage.
  if (stages.empty()) throw DataError("PhotoShoot", "has no stage");
}

void ExpeditionGhostsManager::Init() {
  auto& quests = *QuestManager::Current();
  for (size_t i = 0; i < stages.size(); ++i) {
    // The last match in the list wins, so the stages have to stand in their order. If the quests
    // of the first two of three have begun, current is 1, and if none has, it stays 0.
    if (quests.IsQuestFinished(stages[i].Quest) || quests.IsQuestActive(stages[i].Quest)) current = i;
  }
  quests.OnQuestStarted.On(this, &ExpeditionGhostsManager::OnQuestStarted);
  Player::Events().OnEntityStateChanged.On(this, &ExpeditionGhostsManager::OnEntityStateChanged);
  Player::Events().OnInteract.On(this, &ExpeditionGhostsManager::OnInteract);
  auto maps = MapController::Instance();
  if (maps && maps->Map) maps->Map->OnLocationLoaded.On(this, &ExpeditionGhostsManager::OnLocationLoaded);
}

std::vector<GhostEntity*> ExpeditionGhostsManager::Ghosts() const {
  std::vector<GhostEntity*> ghosts;
  for (auto& location : travelLocations) {
    for (Entity* entity : Player::City().EntitiesIn(location)) {
      if (auto* ghost = dynamic_cast<GhostEntity*>(entity)) ghosts.push_back(ghost);
    }
  }
  return ghosts;
}

int ExpeditionGhostsManager::ActiveCount() const { return int(std::ranges::count_if(Ghosts(), &GhostEntity::IsActive)); }

int ExpeditionGhostsManager::NonRespawnableGhostCount(const std::string& location) const {
  auto found = ghostsCount.find(location);
  return found == ghostsCount.end() ? 0 : found->second;
}

// It never goes back.
void ExpeditionGhostsManager::OnQuestStarted(int questId) {
  auto next = std::ranges::find(stages, questId, &ExpeditionPromotionStage::Quest);
  // Ids have to grow with the stages: while stage 2 runs, the start of the quest for stage 1
  // changes nothing.
  if (next == stages.end() || next->Id <= Stage()) return;
  current = size_t(next - stages.begin());
  StageChanged.Raise(Stage());
  TryStartNewGhosts(false);
}

void ExpeditionGhostsManager::OnLocationLoaded(const std::string& locationId, bool isFriend) {
  if (!std::ranges::count(travelLocations, locationId)) return;
  // The server knows none of those that come from a file.
  if (DebugController::Instance().LoadExpeditionLocal) return;
  TryStartNewGhosts(initLoad);  // those that are out at once call nobody before the last one has come
  // Cleared after the loop, because OnEntityStateChanged keeps still as long as it is set and so
  // doesn't mix calls of its own into the catching up.
  initLoad = false;
  if (!isFriend) SetWasSeen();
}

// One has come out, or has gone home: that makes room for another.
void ExpeditionGhostsManager::OnEntityStateChanged(const Ref<Entity>& entity, const Ref<EntityState>& state) {
  bool isGhost = entity && IsMine(*entity) && dynamic_cast<GhostEntity*>(entity.Get());
  if (isGhost && !initLoad && !dynamic_cast<TimerState*>(state.Get())) TryStartNewGhost(false);
}

// After some time away they come one after the other, as if the player had been there.
void ExpeditionGhostsManager::TryStartNewGhosts(bool onInit) {
  // It ends because each called ghost has a respawn time from then on: it leaves the free ones,
  // counts against MaxCount, and may lie in the future.
  while (TryStartNewGhost(onInit)) {
  }
}

bool ExpeditionGhostsManager::IsOfStage(const GhostEntity& ghost) const {
  auto ids = stages[current].EditorIds.find(ghost.Location);
  // A map that the stage doesn't name has no ghosts in it, and neither does an entity without an
  // editor id count.
  return ids != stages[current].EditorIds.end() && ghost.EditorId && std::ranges::count(ids->second, *ghost.EditorId);
}

GhostEntity* ExpeditionGhostsManager::TryStartNewGhost(bool onInit) {
  // One second ago stands for the last call if there was none, so that nothing seems to be still
  // on its way.
  Moment now = Clock::Now(), last = now - std::chrono::seconds(1);
  std::vector<Moment> called;
  std::vector<GhostEntity*> free;
  for (auto* ghost : Ghosts()) {
    if (!ghost->IsRespawnable()) continue;
    if (ghost->RespawnTime) called.push_back(*ghost->RespawnTime);
    else if (IsOfStage(*ghost)) free.push_back(ghost);
  }
  if (!called.empty()) last = std::ranges::max(called);
  // No other is called before the last one is due. Ghosts of earlier stages that are still out
  // take up room as well.
  if (int(called.size()) >= stages[current].MaxCount || last > now || free.empty()) return nullptr;
  auto* ghost = free[size_t(Chance::Below(int(free.size())))];
  // On the first load the times follow each other. With a cooldown of 600 seconds, the last one
  // due at 10:00 and now 10:25, they come at 10:10, 10:20 and 10:30, and the last of these ends
  // the loop, if MaxCount and the free ghosts reach that far.
  Call(*ghost, (onInit ? last : now) + std::chrono::seconds(stages[current].RespawnCooldown));
  SetWasSeen();
  return ghost;
}

void ExpeditionGhostsManager::SetWasSeen() {
  auto here = MapController::Instance()->Map->CurrentLocation;
  std::vector<int> seen;
  for (auto* ghost : Ghosts()) {
    // The exchange must stay last: it marks the ghost as seen, which may happen only if all the
    // other conditions let it through. So a marked one isn't reported again.
    if (!here || ghost->Location != here->id || !ghost->IsRespawnable() || !ghost->RespawnTime || std::exchange(ghost->WasSeen, true))
      continue;
    seen.push_back(ghost->SceneId);
  }
  // Without a current location the list is empty, so here isn't read.
  if (!seen.empty()) Send<GhostWasSeenRequest>([seen] { return seen; }, here->id);
}

void ExpeditionGhostsManager::OnInteract(const Ref<Entity>& entity, bool isBuildingMode) {
  auto* ghost = dynamic_cast<GhostEntity*>(entity.Get());
  auto zones = ZoneManager::Current();
  if (!ghost || isBuildingMode || !zones || !IsMine(*ghost) || zones->IsLocked(*ghost) || !ghost->IsActive()) return;
  // A ghost in the explorer's queue has had its last photograph and just waits for him, so it
  // can't be shot again.
  bool isLeaving = Explorer() && Explorer()->IsObstacleInQueue(*ghost);
  if (isLeaving || !ghost->NextDamage()) return;
  PhotoShootWindow::ZoomAndOpen(*ghost, {ghost, [ghost] { OnShoot(*ghost); }});
}

void ExpeditionGhostsManager::OnShoot(GhostEntity& ghost) {
  // A shot without a known damage counts but takes no health.
  ghost.Health -= ghost.NextDamage().value_or(0);
  // Raised before anything is sent, since the answer takes one off again. With health 30 and
  // damages 10 and 20, the first shot is sent at once and the second leads to the farewell.
  ++ghost.CurrentShoot;
  if (ghost.Health > 0) return SendShot(ghost);
  if (!Explorer()) return SendHome(&ghost, {});
  // The ghost may be gone before the explorer gets to it, so the work holds a Ref, and SendHome
  // checks it.
  auto work = [ghost = Ref(&ghost)](const IObstacleWorker::Finish& finish) { SendHome(ghost, finish); };
  Explorer()->AddObstacleInQueue(ghost, IObstacleWorker::OnWork::OfValues(work));
}
