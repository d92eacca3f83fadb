/*
 * Cars are driven over a network of points and shown as sprites. Frame time is cut into fixed
 * steps; each step moves the cars, then looks for crashes, then frees a jam. The cars share the
 * points' carIndex: a car holds its current point and, once it has chosen one, its next point, and
 * others keep off both. Cars are known by their index in a vector that is sized once, and pictures
 * run parallel to it.
 */
#include "game/city/views/Autodrome.h"

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "game/city/map/MapUtils.h"
#include "game/city/units/TurnedPicture.h"

namespace {

constexpr float stepTime = 1 / 60.f;
constexpr float unit = 1 / 80.f;  // speeds are told in parts of a cell

}  // namespace

void AutodromeCar::Crash() {
  // Drive adds one to the speed in each step, so the car rolls back for 50 steps, a little over a
  // quarter of a cell. It keeps its next point meanwhile, but counts as waiting and may be given
  // another.
  isCrushed = true;
  speed = -50;
  Wait();
}

// A track with fewer points than cars leaves the last ones away.
void AutodromeController::OnCreate() {
  if (looks.size() > points.size()) looks.resize(points.size());
  cars.resize(looks.size());
  for (auto& car : cars) {
    do car.current = Chance::Below(int(points.size()));
    while (points[size_t(car.current)].carIndex >= 0);
    auto& point = points[size_t(car.current)];
    point.carIndex = IndexOf(car);
    car.last = car.current;
    car.place = point.place;
    pictures.push_back(&Object().AddChild("Car").Add<SpriteRenderer>());
    pictures.back()->Object().transform.SetLocalScale(scale);
    NextPoint(car);
  }
  Show();
}

void AutodromeController::OnUpdate() {
  constexpr float longestGap = 0.25f;
  // The cap allows some 15 steps after a long pause. What is left below one step stays for the
  // next frame: 0.04 s gives two steps and keeps about 0.007 s.
  unplayed = std::min(unplayed + float(FrameTime::Delta()), longestGap);
  if (unplayed < stepTime) return;
  for (; unplayed >= stepTime; unplayed -= stepTime) Step();
  Show();
}

void AutodromeController::Step() {
  for (auto& car : cars) Drive(car);
  CheckCrashes();
  // If nearly all wait for each other, all of them may turn back.
  if (std::ranges::count(cars, true, &AutodromeCar::isWaiting) + 1 < std::ssize(cars)) return;
  for (auto& car : cars) {
    if (!car.isWaiting) continue;
    car.isStuck = true;
    NextPoint(car);
  }
}

void AutodromeController::NextPoint(AutodromeCar& car) {
  std::vector<int> free;
  // One time in six the car waits without looking. Otherwise it may take a neighbour that is free
  // or already its own, but goes back to its last point only when stuck.
  if (Chance::Below(6) > 0) {
    for (int to : points[size_t(car.current)].neighbours) {
      int holder = points[size_t(to)].carIndex;
      if ((holder < 0 || holder == IndexOf(car)) && (car.isStuck || to != car.last)) free.push_back(to);
    }
  }
  if (free.empty()) return car.Wait();
  SetDestination(car, free[size_t(Chance::Below(int(free.size())))]);
  // A choice may have released a point, so waiting cars try again. SetDestination has already
  // cleared this car's isWaiting, so each nested success leaves fewer to try and the recursion
  // ends.
  for (auto& other : cars) {
    if (&other != &car && other.isWaiting) NextPoint(other);
  }
}

void AutodromeController::SetDestination(AutodromeCar& car, int point) {
  car.isWaiting = car.isStuck = false;
  if (car.next != AutodromeCar::none) points[size_t(car.next)].carIndex = -1;  // a crash has changed its mind
  car.next = point;
  points[size_t(point)].carIndex = IndexOf(car);
}

void AutodromeController::Drive(AutodromeCar& car) {
  int goal = car.next == AutodromeCar::none ? car.current : car.next;
  Vector2 way = points[size_t(goal)].place - car.place;
  bool isSmooth = car.next != AutodromeCar::none && points[size_t(car.current)].isSmooth && points[size_t(car.next)].isSmooth;
  if (glm::length(way) > 0.01f) {
    float wanted = std::atan2(way.y, way.x), heading = std::atan2(car.heading.y, car.heading.x);
    // The remainder picks the short way round: from -3.0 to 3.0 radians it turns by about -0.28,
    // not 6.
    float turn = std::remainder(wanted - heading, 2 * float(M_PI));
    heading += turn * std::clamp(stepTime * car.speed * (isSmooth ? 0.022f : 0.033f), 0.f, 1.f);
    car.heading = {std::cos(heading), std::sin(heading)};
  }
  car.place += car.heading * (car.speed * unit * stepTime);
  if (car.isCrushed && car.speed < 0) {
    ++car.speed;
    return;
  }
  car.isCrushed = false;
  if (car.isWaiting) {
    if (car.speed > 0) car.speed = std::max(car.speed - 3, 0.f);
    return;
  }
  if (car.speed < 150) car.speed += 5;
  // Its bends are wider than that, so it may also pass a point, or it would circle around it for ever.
  float reach = glm::dot(way, car.heading) > 0 ? 16 : 40;
  if (glm::length(way) < reach * unit) MoveNextPoint(car);
}

void AutodromeController::MoveNextPoint(AutodromeCar& car) {
  if (car.next != AutodromeCar::none) {
    // Only the point left behind is released. The one just reached stays held, now as the current
    // one.
    points[size_t(car.current)].carIndex = -1;
    car.last = std::exchange(car.current, std::exchange(car.next, AutodromeCar::none));
  }
  NextPoint(car);
}

// Only the first touch counts.
void AutodromeController::CheckCrashes() {
  constexpr float length = 26 * unit;
  for (auto& car : cars) {
    std::vector<int> touches;
    for (auto& other : cars) {
      if (&other != &car && glm::distance(car.place, other.place) < length) touches.push_back(IndexOf(other));
    }
    // Cars that stay in contact don't crash again in each step; a new neighbour within 0.325 cells
    // is needed.
    bool isNew = std::ranges::any_of(touches, [&](int other) { return std::ranges::count(car.touched, other) == 0; });
    car.touched = std::move(touches);
    if (isNew) car.Crash();
  }
}

void AutodromeController::Show() {
  for (size_t i = 0; i < cars.size(); ++i) {
    pictures[i]->SetSprite(SpriteHandle(TurnedPicture(looks[i], cars[i].heading)));
    pictures[i]->Object().transform.SetLocalPosition(MapUtils::MakePixelsFromFloatIsometric(cars[i].place));
  }
}
