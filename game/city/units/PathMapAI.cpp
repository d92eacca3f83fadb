/*
 * Drives a unit from cell to cell by a stack of coroutines. Live lies at the bottom and asks
 * Decide for one way after another; what a task awaits is put on top of it, and Update resumes the
 * top one until a task waits for the next frame. Break throws away what lies between Live and the
 * last task, so that a unit set down elsewhere decides afresh. The tasks share frameTime, which
 * Update fills and Move uses up.
 */
#include "game/city/units/PathMapAI.h"

#include <memory_resource>

#include "engine/animate/AnimationStates.h"
#include "engine/base/Chance.h"
#include "game/city/units/UnitBehaviourBase.h"

namespace {

constexpr float longestWait = 8, acceleration = 3, fadesPerSecond = 4;
constexpr float stopAt = 0.45f;       // of the way into a cell that is taken
constexpr float longestFrame = 0.1f;  // so that no frame leads further than into the next cell

std::pmr::unsynchronized_pool_resource& Pool() {
  // Never destroyed, so frames that are freed while the program ends still find their pool. It has
  // no locks, so tasks belong on one thread.
  static auto& pool = *new std::pmr::unsynchronized_pool_resource;
  return pool;
}

}  // namespace

void* UnitTask::promise_type::operator new(size_t size) { return Pool().allocate(size); }
void UnitTask::promise_type::operator delete(void* frame, size_t size) { Pool().deallocate(frame, size); }

PathMapAI::~PathMapAI() {
  Leave();
  while (!tasks.empty()) tasks.pop_back();  // they end from the innermost
}

void PathMapAI::Init(UnitBehaviourBase& shownBy) {
  behaviour = &shownBy;
  all.push_back(this);
  Take(Live());
}

void PathMapAI::Leave() {
  behaviour = nullptr;
  std::erase(all, this);
  map.ClearInteraction(nextPosition, *this);
}

void PathMapAI::Update(float seconds) {
  frameTime = std::min(seconds, longestFrame);
  // Live ends after a call to Despawn, and by then behaviour has to be empty, as the stack is too.
  while (behaviour) {
    auto frame = tasks.back().Frame();
    frame.resume();
    if (frame.done()) {
      tasks.pop_back();
    } else if (auto called = std::exchange(frame.promise().called, nullptr)) {
      Take(UnitTask(called));
    } else {
      return;
    }
  }
}

UnitTask PathMapAI::Live() {
  bool isNew = !initialSpawn;
  if (!Spawn(std::exchange(initialSpawn, false))) {
    behaviour->Despawn();
    co_return;
  }
  if (isNew) {
    UnitTask in = Fade(0, 1);
    co_await std::move(in);
  }
  while (!isSentAway) {
    if (customBehaviour) {
      isOnCustomBehaviour = true;
      UnitTask custom = std::move(customBehaviour);
      co_await std::move(custom);
      isOnCustomBehaviour = false;
      continue;
    }
    if (interactionCooldown > 0) --interactionCooldown;
    UnitTask next = Decide();
    co_await std::move(next);
  }
  UnitTask out = Despawn();
  co_await std::move(out);
}

// A unit that has to wait rolls out before the middle of its way. What is left of a frame at the end of a move counts for the next one.
UnitTask PathMapAI::Move(int direction, ICellLocker* locker, UnitTask stop) {
  moveDirection = direction;
  // The old entry goes while nextPosition still names its cell.
  map.ClearInteraction(nextPosition, *this);
  nextPosition = position + DeltaPos[direction];
  map.SetInteraction(nextPosition, *this);
  behaviour->CellChanged(nextPosition, direction);
  if (locker && locker->Lock(nextPosition)) locker = nullptr;
  for (float waited = 0; moveProgress < 1;) {
    // Taken once: a move begun later in the same frame gets 0 seconds and starts with the progress
    // left over, 0.04 after 1.04.
    float seconds = std::exchange(frameTime, 0.f);
    if (locker || stop) {
      waited += seconds;
      if (waited >= longestWait) {
        UnitTask elsewhere = Respawn();
        co_await std::move(elsewhere);
        co_return;
      }
      // At progress 0.25 this gives half of maxSpeed. It would creep towards 0.5 without end, so
      // stopAt cuts it to 0 at 0.45, which also lets the stop begin.
      curSpeed = moveProgress < stopAt ? (0.5f - moveProgress) * 2 * maxSpeed : 0;
      if (curSpeed == 0 && stop) {
        UnitTask reason = std::exchange(stop, {});
        co_await std::move(reason);
      }
      if (locker && locker->Lock(nextPosition)) locker = nullptr;
    } else {
      float change = std::clamp(maxSpeed - curSpeed, -acceleration * seconds, acceleration * seconds);
      curSpeed += change;
    }
    moveProgress += curSpeed * seconds;
    if (moveProgress < 1) co_await NextStep();
  }
  moveProgress -= 1;
  prevPosition = position;
  position = nextPosition;
}

int PathMapAI::GetTurnDirection(int allowed) {
  auto can = [&](int turn) { return allowed >> ((moveDirection + turn) & 3) & 1; };
  float luck = Chance::Between(0.f, 1.f);
  // One time in ten chance replaces what the unit wanted, half of them with left and half with
  // right.
  if (luck < 0.1f) wantedTurn = luck < 0.05f ? TURN_LEFT : TURN_RIGHT;
  if (wantedTurn != 0 && can(wantedTurn)) return std::exchange(wantedTurn, 0);
  if (can(MOVE_FORWARD)) return MOVE_FORWARD;
  if (can(TURN_RIGHT) || can(TURN_LEFT)) {
    bool isRight = can(TURN_RIGHT) && (!can(TURN_LEFT) || Chance::Between(0.f, 1.f) < 0.5f);
    wantedTurn = isRight ? TURN_LEFT : TURN_RIGHT;  // back to the old course
    return isRight ? TURN_RIGHT : TURN_LEFT;
  }
  if (!can(TURN_BACK)) return NOWHERE_TO_GO;
  // Facing the other way, left and right swap: 1 becomes 3, 3 becomes 1, and 0 stays.
  wantedTurn = -wantedTurn & 3;
  return TURN_BACK;
}

void PathMapAI::SpawnAtPos(Vector2i logicalCell, int direction) {
  map.ClearInteraction(nextPosition, *this);
  // From logical to array cells. With both ends equal the unit stands still, and the next Move
  // registers it with the map.
  position = nextPosition = logicalCell + Vector2i{map.X_INDENT, map.X_INDENT};
  moveDirection = direction;
  wantedTurn = 0;
  moveProgress = 0;
  behaviour->CellChanged(position, direction);
}

void PathMapAI::SetPosition(Vector2i logicalCell, int direction) {
  SpawnAtPos(logicalCell, direction);
  Break();
}

int PathMapAI::CalcDirectionFromVector(Vector2i way) {
  // Equal lengths go by y, and a zero vector gives 3.
  if (std::abs(way.x) > std::abs(way.y)) return way.x > 0 ? 0 : 2;
  return way.y > 0 ? 1 : 3;
}

void PathMapAI::Break() {
  customBehaviour = {};
  // Live stays, and so does the last task, which may be the one that calls this: Live, MoveOnPath,
  // Respawn becomes Live, Respawn.
  if (tasks.size() > 2) tasks.erase(tasks.begin() + 1, tasks.end() - 1);
}

UnitTask PathMapAI::Respawn() {
  UnitTask out = Fade(1, 0);
  co_await std::move(out);
  if (!Spawn(false)) {
    behaviour->Despawn();
    co_return;
  }
  Break();
  UnitTask in = Fade(0, 1);
  co_await std::move(in);
}

UnitTask PathMapAI::Despawn() {
  UnitTask out = Fade(1, 0);
  co_await std::move(out);
  behaviour->Despawn();
}

UnitTask PathMapAI::Fade(float from, float to) {
  // frameTime is read after the wait, so it is that of the new frame; a fade takes a quarter of a
  // second.
  for (float passed = 0; passed < 1; passed += frameTime * fadesPerSecond) {
    behaviour->SetAlpha(from + (to - from) * passed);
    co_await NextStep();
  }
  behaviour->SetAlpha(to);
}

void PathMapAI::StartCustomBehaviour(UnitTask behaviour) {
  // One that has not begun yet is replaced; while one runs, a new one is dropped.
  if (!isOnCustomBehaviour) customBehaviour = std::move(behaviour);
}

UnitTask PathMapAI::MoveFasterFor(int decisions, float speedModifier) {
  float before = maxSpeed;
  maxSpeed *= speedModifier;
  for (int i = 0; i < decisions && !isSentAway; ++i) {
    UnitTask next = Decide();
    co_await std::move(next);
  }
  // Not reached if a respawn drops this task through Break; then the speed set by Spawn holds.
  maxSpeed = before;
}

UnitTask PathMapAI::PlayCustomAnim(std::string anim, AnimType type, Callback<> middleAction) {
  auto* animator = behaviour->UnitAnimator();
  if (!animator) co_return;
  currentMiddleAction = std::move(middleAction);
  // Set before the animation starts, so an end that is reported at once is not missed.
  animInProgress = true;
  switch (type) {
    case AnimType::Anim: animator->Play(anim); break;
    case AnimType::Condition: animator->SetBool(anim, true); break;
    case AnimType::Trigger: animator->SetTrigger(anim); break;
  }
  while (animInProgress) co_await NextStep();
}

void PathMapAI::OnAnimationMiddle() { currentMiddleAction(); }

PathMapAI::Precise PathMapAI::GetPrecisePosition() const {
  Vector2 place = glm::mix(position.ToVector2(), nextPosition.ToVector2(), moveProgress);
  return {place + map.CenterShift(), moveProgress};
}
