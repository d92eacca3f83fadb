/*
 * Lets the child of the colossus walk through the city as long as its quest is open and its mother
 * isn't finished. KidColossusLogic counts taps, creates the unit at the tapped building and marks
 * the child as away in its mother's view until the unit is destroyed. The unit's AI then decides
 * cell by cell where to go and whether to play a prank, some of which scare other units away. The
 * behaviour fits the speed of the animation to the walk and lets a tickled child wake up. When the
 * mother is finished, the child leaves and her view is removed.
 */
#include "game/features/events/KidColossus.h"

#include "engine/animate/AnimationStates.h"
#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "game/base/AtStart.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/units/UnitsManager.h"
#include "game/city/views/ColossusView.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/features/quests/QuestManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/MessageController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr const char* unitName = "kidColossus";
constexpr int bakery = 20;

Map& TheMap() { return *MapController::Instance()->Map; }

ColossusView* ViewOfMother() {
  // Null if she isn't in the city, isn't shown, or is shown by another kind of view.
  auto* mother = Player::City().GetEntityByEntityId(EntityID::COLOSSUS_ID, false);
  return mother && mother->EntityBehaviour ? dynamic_cast<ColossusView*>(mother->EntityBehaviour->EntityView.get()) : nullptr;
}

}  // namespace

bool PathMapAIKidColossus::ColossusCellLocker::Lock(Vector2i cell) {
  // It holds one cell at most, so the old one goes first.
  Free();
  // A cell that couldn't be locked isn't remembered, so Free won't release what another holds. The
  // answer is true all the same: the child walks on and waits for no car.
  if (map.TryLockCar(cell)) locked = cell;
  return true;
}

void PathMapAIKidColossus::ColossusCellLocker::Free() {
  if (locked) map.UnlockCar(*locked);
  locked.reset();
}

bool PathMapAIKidColossus::Spawn(bool initial) {
  auto way = PreferredEntity ? WayOutOf(*PreferredEntity) : std::nullopt;
  if (way) SpawnAtPos(way->cell, way->direction);
  else if (!PathMapAIPedestrian::Spawn(initial)) return false;
  // Set after either way of spawning, so it holds for both.
  maxSpeed = 2;
  return true;
}

// Few houses have a path to their door. It comes round the corner of the others.
std::optional<PathMap::Door> PathMapAIKidColossus::WayOutOf(const Entity& building) const {
  if (auto door = map.GetEntityDoorPosition(building)) return door;
  auto& place = *building.IsometricData;
  // The corner lies diagonally outside the building. At 10, 10 with size 3, 2 it is 13, 12, and
  // the two cells tried are 13, 11 and 12, 12, each right beside a wall.
  Vector2i corner = place.Position() + place.Size();
  for (int direction : {0, 1}) {
    Vector2i beside = direction == 0 ? Vector2i{corner.x, corner.y - 1} : Vector2i{corner.x - 1, corner.y};
    if (WaysFrom(beside + Vector2i{map.X_INDENT, map.X_INDENT})) return PathMap::Door{beside, direction};
  }
  return {};
}

// On foot or along the road.
int PathMapAIKidColossus::WaysFrom(Vector2i cell) const {
  auto at = [&](PathMap::Group group) { return map.Allowed(cell, group); };
  // Each bit is a direction. Block takes away from the road and the way around, but not from the
  // paths for walkers: Pedestrian 0001, Car 0110 and Block 0010 give 0101.
  return at(PathMap::Pedestrian) | at(PathMap::RoadAside) | ((at(PathMap::WalkAround) | at(PathMap::Car)) & ~at(PathMap::Block));
}

UnitTask PathMapAIKidColossus::Decide(UnitTask stop) {
  int allowed = WaysFrom(position);
  for (int direction = 0; direction < 4; ++direction) {
    // Strikes out the directions whose next cell has a reservation of -1: 1011 without direction 1
    // leaves 1001.
    if (map.GetReservation(position + DeltaPos[direction]) == -1) allowed &= ~(1 << direction);
  }
  int doors = map.Allowed(position, PathMap::Attractor);
  bool isOnThreshold = doors & 1;
  // On a threshold, directions 2 and 3 lead into the house, where it disappears. With 0 or 1 it is
  // just coming out and has to go straight on.
  if (isOnThreshold && moveDirection >= 2) return Despawn();
  if (isOnThreshold) allowed = 1 << moveDirection;
  else if (--runForCells < 0 && allowed & doors) allowed &= doors;

  int turn = GetTurnDirection(allowed);
  if (turn == NOWHERE_TO_GO) return Despawn();
  // The mask keeps the sum within the four directions: 3 and a turn of 2 make 5, which is
  // direction 1.
  int direction = (moveDirection + turn) & 3;
  // A task that was handed in goes before a prank, and after a prank the cooldown keeps the next
  // one off for a while.
  auto prank = !stop && interactionCooldown < 1 ? ChoosePrank(direction) : std::nullopt;
  if (prank) interactionCooldown = 5;
  return Move(direction, &locker, prank ? std::move(*prank) : std::move(stop));
}

std::optional<UnitTask> PathMapAIKidColossus::ChoosePrank(int direction) {
  constexpr const char* faces[] = {"Aping2", "Aping3", "Aping4", "Aping"};
  auto play = [this](const char* name, Callback<> middle = {}) { return PlayCustomAnim(name, AnimType::Trigger, std::move(middle)); };
  // The first prank is its appearance, whatever else is around, and it comes once.
  if (std::exchange(isNew, false)) return play("Appear", {this, &PathMapAIKidColossus::ScarePeople});

  auto* inTheWay = map.GetInteraction(position + DeltaPos[direction]);
  if (inTheWay && inTheWay != this) {
    Scare(*inTheWay, direction);
    return play("Communicate");
  }
  if (map.Allowed(position, PathMap::Attractor)) {
    constexpr int behindTheDoor = 3;
    // The house is looked for three cells back along the axis of the walk: from 20, 20 in
    // direction 0 that is 20, 17. The grid counts without the indent of the path map, so it is
    // taken off.
    Vector2i house = position - (direction % 2 == 0 ? Vector2i{0, behindTheDoor} : Vector2i{behindTheDoor, 0});
    Entity* there = TheMap().Grid.GetEntity(house - Vector2i{map.X_INDENT, map.X_INDENT});
    if (there && there->Data->id == bakery) return play("Donut");
  }
  // The limits add up, so each prank gets the difference to the one before: 0.085 is a butterfly.
  // The faces share the first 0.03 in four equal parts, and 0.02 gives index 2. From 0.12 on
  // nothing happens.
  float luck = Chance::Between(0.f, 1.f);
  if (luck < 0.03f) return play(faces[int(luck / 0.0075f)], {this, &PathMapAIKidColossus::ScarePeople});
  if (luck < 0.08f) return play("Searching");
  if (luck < 0.09f) return play("Butterfly");
  if (luck < 0.11f) return play("Airplane");
  if (luck < 0.12f) return Sleep();
  return {};
}

UnitTask PathMapAIKidColossus::Sleep() {
  constexpr float longest = 100;
  auto* animator = behaviour->UnitAnimator();
  animator->SetBool("Sleep", true);
  // It sleeps for 100 seconds at most, and SpeedUp can wake it earlier.
  for (sleepTime = longest; IsAsleep(); sleepTime -= float(FrameTime::Delta())) co_await NextStep();
  sleepTime = 0;
  // The behaviour may have gone during the wait, so it is checked and its animator fetched anew.
  if (behaviour) behaviour->UnitAnimator()->SetBool("Sleep", false);
}

// They run into the next house.
void PathMapAIKidColossus::Scare(PathMapAI& other, int direction) {
  // Turned the way the child is heading or looking, they run away from it.
  other.TryTurnToDirection(direction);
  if (auto* walker = dynamic_cast<PathMapAIPedestrian*>(&other)) walker->enterBuildingChance = 1;
  other.StartCustomBehaviour(other.MoveFasterFor(20, 3));
}

void PathMapAIKidColossus::ScarePeople() {
  constexpr int reach = 144;  // squared
  // A copy, so that the loop stays valid if a scared unit changes the list.
  for (auto* other : std::vector(All())) {
    Vector2i way = other->position - position;
    // The reach is 12 cells as the crow flies: 7 and 9 away make 130 and are scared, 9 and 9 make
    // 162 and are not.
    if (other != this && other->IsFree() && way.x * way.x + way.y * way.y <= reach) Scare(*other, CalcDirectionFromVector(way));
  }
}

// Its feet keep pace with it.
void KidColossusBehaviour::OnUpdate() {
  UnitBehaviourBase3D::OnUpdate();
  auto* animator = UnitAnimator();
  // At its full speed of 2 the animation runs at 1, and it never walks slower than a half. Other
  // animations keep their own pace.
  if (AI() && animator) animator->speed = animator->IsInState("Walk") ? std::max(0.5f, AI()->curSpeed / 2) : 1;
}

void KidColossusBehaviour::SpeedUp() {
  auto* mind = dynamic_cast<PathMapAIKidColossus*>(AI());
  if (!mind) return;
  mind->WakeUp();
  SimpleMessage::Create(Object().transform, Localization::Loc("#MONSTER_TICKLED"), Color::White);
}

void KidColossusLogic::Init() {
  if (!std::exchange(isInited, true)) {
    auto& events = Player::Events();
    events.OnInteract.On(this, &KidColossusLogic::OnInteract);
    events.OnBuildingFinished.On(this, [this](const Ref<BuildingEntity>& building) {
      // IsWanted is asked first because Check would draw a new number of taps while the child is
      // still wanted.
      if (showColossus && !IsWanted()) Check();  // it has found its mother
      if (building->Data->id == EntityID::COLOSSUS_ID) SayGoodbye(building);
    });
  }
  Check();
}

// Its mother isn't awake yet.
bool KidColossusLogic::IsWanted() {
  if (!QuestManager::Current()->IsQuestActiveOrCanActivateQuestHolder(QuestId::COLOSSUS_QUEST_HOLDER)) return false;
  auto* mother = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(EntityID::COLOSSUS_ID, false));
  return mother && !mother->IsBuildingFinished();
}

// She goes home with it while the player reads how that went.
void KidColossusLogic::SayGoodbye(const Ref<BuildingEntity>& mother) {
  // Meant for one stop of the camera, so the subscription ends itself in the first call.
  leaving = Windows().OnCameraStop.On(this, [this, mother] {
    leaving.End();
    if (mother) mother->DestroyView();
  });
}

void KidColossusLogic::Check() {
  showColossus = IsWanted();
  // The number of taps is drawn anew each time, so the child doesn't come after a fixed count.
  if (showColossus) needBuildingClicks = Chance::Between(MIN_BUILDING_CLICKS, MAX_BUILDING_CLICKS - 1);
  else if (colossus) colossus->Despawn();
}

void KidColossusLogic::OnInteract(const Ref<Entity>& entity, bool isBuildingMode) {
  auto& map = TheMap();
  if (isBuildingMode || !entity || map.IsFriend || map.CurrentLocation->id != "def") return;
  if (!showColossus) Check();
  auto* building = dynamic_cast<BuildingEntity*>(entity.Get());
  // Taps on a building under construction don't count.
  if (!showColossus || colossus || (building && !building->IsBuildingFinished())) return;
  if (++buildingClicks < needBuildingClicks) return;
  auto units = UnitsManager::Instance();
  // Taps on other things count too, but the child needs a building to come from. If the last tap
  // needed hits something else, it comes with the next tap on a finished building.
  colossus = units && building ? units->CreateUnit(unitName, false) : nullptr;
  if (!colossus) return;
  // Spawn reads this to choose the place, so it has to be set before the unit spawns.
  dynamic_cast<PathMapAIKidColossus&>(*colossus->AI()).PreferredEntity = entity;
  Ref<ColossusView> mother = ViewOfMother();
  if (mother) mother->SetChildAway(true);
  // However the child goes, through a door or by Check, its mother gets it back here. Her view may
  // be gone by then.
  colossus->OnDestroyed.On(this, [this, mother](const Ref<UnitBehaviourBase>&) {
    colossus = nullptr;
    showColossus = false;  // the next tap looks anew
    if (mother) mother->SetChildAway(false);
  });
}

static const AtStart component([] {
  ComponentClass::Register<KidColossusBehaviour>("KidColossusBehaviour")
      .Operation("AnimationMiddle", &KidColossusBehaviour::AnimationMiddle)
      .Operation("AnimationComplete", &KidColossusBehaviour::AnimationComplete)
      .Operation("Interrupt", &KidColossusBehaviour::Interrupt);
});
