/*
 * Runs the explorer as a queue of actions, of which the front one is at work. An obstacle adds a
 * walk and then the work; talking ends all that is queued and takes its place; idling fills an
 * empty queue. OnUpdate replaces a finished head and drives the next one, which in turn calls back
 * MoveTo, TurnTo and Play. His place is kept in the path map's grid and becomes a cell for drawing
 * and saving. Init has to come first, as it sets the zones and the path finder that the rest
 * relies on.
 */
#include "game/features/locations/ExpeditionCharacter.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/ExplorerPlace.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapSortingData.h"
#include "game/features/locations/ZoneManager.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

Map& TheMap() { return *MapController::Instance()->Map; }
bool IsSeenFromBehind(Direction direction) { return direction == Direction::ne || direction == Direction::nw; }
bool IsMirrored(Direction direction) { return direction == Direction::nw || direction == Direction::se; }

}  // namespace

Vector2i ExpeditionCharacter::GetStartPosition(const ExpeditionData& data, const ZoneManager& zones) {
  auto saved = ExplorerPlace::Load(TheMap().CurrentLocation->id);
  // A saved cell counts only if its zone isn't locked; otherwise he begins at the spawn.
  return saved && !zones.IsLocked(*saved) ? *saved : data.Spawn();
}

void ExpeditionCharacter::Init(Vector2i cell, ZoneManager& zones, const ExpeditionCharacterData& characterData) {
  current = this;
  TheMap().ExpeditionCharacter = this;
  data = characterData;
  zoneManager = &zones;
  pathFinder.emplace(zones);
  // Set back by the whole delay, so the first idle animation needn't wait ten seconds.
  lastIdle = Clock::Now() - idleDelay;
  MoveTo(zones.PathMap().PlaceOf(cell).ToVector2());
  TurnTo(direction);
}

Vector2i ExpeditionCharacter::Cell() const { return zoneManager->PathMap().CellOf(GetPosition()); }
void ExpeditionCharacter::SavePosition(const std::string& location) const { ExplorerPlace::Save(location, Cell()); }

void ExpeditionCharacter::MoveTo(Vector2 placeInGrid) {
  place = placeInGrid;
  // The cell of the grid's origin is the offset between grid and map. Adding it keeps the fraction
  // of a place between two tiles, which a conversion of whole tiles would lose.
  Vector2 cell = place + zoneManager->PathMap().CellOf({}).ToVector2();
  Object().transform.SetLocalPosition(Vector2(MapUtils::MakePixelsFromFloatIsometric(cell)));
  auto layer = MapSortingData::GetOrder(Vector2i(cell), TheMap().CurrentLocation->id);
  int order = MapSortingData::GetSimpleSortingOrder(cell) + 2;
  // Parts get rising orders from the hindmost on. With a simple order of 10 they are drawn at 12,
  // 13, 14 and so on.
  for (auto& part : parts) part->SetSorting(layer, order++);
}

void ExpeditionCharacter::TurnTo(Direction to) {
  direction = to;
  Object().transform.SetLocalScale(Vector3(IsMirrored(to) ? -1 : 1, 1, 1));
  for (auto& part : front) part->SetActive(!IsSeenFromBehind(to));
  for (auto& part : back) part->SetActive(IsSeenFromBehind(to));
}

void ExpeditionCharacter::Play(const std::string& animation) {
  if (animator->Graph()) animator->Play(animator->Graph()->Find(animation) >= 0 ? animation : stand);
}

Vector2i ExpeditionCharacter::NextCellTo(const Entity& entity) {
  std::optional<Vector2i> newPlace;
  Vector2i next = pathFinder->GetTutorPath(entity, GetPosition(), newPlace);
  // Not a mere question: he is put at the waiting place right here, but only with an empty queue,
  // since a running walk would set his place again.
  if (newPlace && queue.empty()) MoveTo(newPlace->ToVector2());
  return zoneManager->PathMap().CellOf(next);
}

Entity* ExpeditionCharacter::NextOnTheWayTo(const Entity& entity) const {
  Entity* next = pathFinder->NextOnTheWayTo(entity);
  // If the path finder knows nothing that leads there, the nearest opened entity stands in.
  return next ? next : zoneManager->PathMap().NearestOpened(entity.IsometricData->Position());
}

Rect ExpeditionCharacter::Figure() const {
  Vector2 low(Place().Position()), high = low;
  for (auto& part : parts) {
    if (!part->IsOn()) continue;
    // Only the left edge follows the parts on the low side. The bottom stays at his own position,
    // even if a part reaches below it.
    low.x = std::min(low.x, part->Bounds().Min().x);
    high = glm::max(high, part->Bounds().Max());
  }
  return Rect::Between(low, high);
}

bool ExpeditionCharacter::IsObstacleInQueue(const Entity& obstacle) const {
  return std::ranges::find(entitiesInActionQueue, &obstacle, [](auto& entity) { return entity.Get(); }) != entitiesInActionQueue.end();
}

void ExpeditionCharacter::AddObstacleInQueue(Entity& obstacle, OnWork onWork) {
  auto& animation = obstacle.Data->decorData->demolishAnimationModel;
  auto walk = MakeAction(ExpeditionCharacterAction::walk), work = MakeAction(animation.empty() ? defaultWork : animation);
  walk->destinationEntity = &obstacle;
  // The location is copied, because the obstacle may be gone by the time the walk ends.
  walk->endAction = [this, location = obstacle.Location] { SavePosition(location); };
  work->finishSubscribtionAction = std::move(onWork);
  // This may run from the callback that the subscriber holds, after he or the obstacle has gone,
  // hence the Refs. Erasing takes out all entries of this obstacle at once.
  work->endAction = [self = Ref(this), entity = Ref(&obstacle)] {
    if (self) std::erase(self->entitiesInActionQueue, entity);
  };
  entitiesInActionQueue.emplace_back(&obstacle);
  Add(walk);
  Add(work);
}

// Whoever has something to say interrupts his work. What the player has paid for is done all the same.
void ExpeditionCharacter::ShowTalkingAnimation(const std::string& animationName, OnWork onStart) {
  // This leaves the queue empty, so Add starts the talk at once.
  FinishAll();
  auto talk = MakeAction(animationName);
  talk->finishSubscribtionAction = std::move(onStart);
  Add(talk);
}

void ExpeditionCharacter::Add(Action action) {
  queue.push_back(std::move(action));
  if (queue.size() == 1) StartHead();
}

void ExpeditionCharacter::StartHead() {
  // The copy keeps the action alive while it starts, as its callbacks may empty the queue.
  // OnUpdate holds the head for the same reason.
  Action head = queue.front();
  head->Start();
}

void ExpeditionCharacter::FinishAll() {
  // The queue is emptied before the actions finish, so what they add meanwhile goes into a new
  // queue and doesn't disturb the loop.
  for (auto& action : std::exchange(queue, {})) action->FinishImmediatly();
}

void ExpeditionCharacter::OnUpdate() {
  if (!pathFinder) return;
  if (queue.empty()) TryIdle();
  // The next action starts and gets its first update in the same frame, without a gap between walk
  // and work.
  if (!queue.empty() && queue.front()->Finished()) OnHeadFinished();
  if (queue.empty()) return;
  Action head = queue.front();
  head->Update(FrameTime::Delta());
}

void ExpeditionCharacter::OnHeadFinished() {
  Action head = queue.front();
  queue.pop_front();
  if (queue.empty()) {
    Play(stand);
    lastIdle = Clock::Now();
  } else {
    StartHead();
  }
  // Only animations listed in the character's data are reported as events. The local pointer keeps
  // the name readable after the pop.
  auto known = std::ranges::find(data.animations, head->animationName, &ExpeditionCharacterAnimation::name);
  if (known != data.animations.end()) Player::Events().ExpeditionCharaterAnimationFinished(known->id);
}

void ExpeditionCharacter::TryIdle() {
  if (Clock::Now() - lastIdle < idleDelay) return;
  if (idles.empty()) return;
  auto idle = MakeAction(idles[Chance::Below(int(idles.size()))]);
  // Played once. With 0 it would go on until something else ended it.
  idle->animCount = 1;
  Add(idle);
}

// The energy that it costs would come back to the player while he is away, and not to the server, which hasn't heard of it.
void ExpeditionCharacter::OnApplicationPause(bool paused) {
  if (!paused || queue.empty()) return;
  // Actions still waiting hand over their subscriptions too, before the batch is sent. The loop
  // runs over a copy because the subscribers may change the queue.
  for (auto& action : std::vector(queue.begin(), queue.end())) action->MakeFinishSubscribtionAction();
  NetworkController::Instance()->SendCurrentBatch();
}

void ExpeditionCharacter::OnDestroy() { FinishAll(); }
