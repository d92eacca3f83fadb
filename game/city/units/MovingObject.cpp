#include "game/city/units/MovingObject.h"

#include <algorithm>

#include "engine/base/Chance.h"

namespace {

using Way = MovingObject::Way;

// All cars take the same time, so that none runs into the one before.
class CarMObject : public MovingObject {
 public:
  explicit CarMObject(Way way) : MovingObject(std::move(way)) {}

 protected:
  float GetSpeed() const override { return 0.05f; }
};

// Comes from either side. It slows down at the end of the first stretch, where its station is, and gathers speed behind it.
class TrainMObject : public MovingObject {
 public:
  explicit TrainMObject(Way way) : MovingObject(Chance::Below(2) ? Way(way.rbegin(), way.rend()) : way) {}

 protected:
  float GetSpeed() const override {
    constexpr float baseSpeed = 0.1f, nearStation = 0.3f;
    if (pIndex == 0 && timeCur > 1 - nearStation) return baseSpeed * std::max(1 - timeCur, 0.01f) / nearStation;
    if (pIndex > 0 && timeCur < nearStation) return baseSpeed * std::max(timeCur, 0.05f) / nearStation;
    return baseSpeed;
  }
};

class MObjectWithOffset : public MovingObject {
 public:
  explicit MObjectWithOffset(Way way) : MovingObject(std::move(way)) {}

 protected:
  float GetSpeed() const override {
    constexpr float pixelsPerSecond = 120;
    return pixelsPerSecond / Length();
  }
};

// Points that lie on each other are one.
Way WithoutRepeats(Way way) {
  auto isSame = [](Vector2 a, Vector2 b) { return glm::distance(a, b) <= 0.1f; };
  way.erase(std::unique(way.begin(), way.end(), isSame), way.end());
  return way;
}

}  // namespace

std::unique_ptr<MovingObject> MovingObject::Create(DbMap::VectorType type, Way way) {
  using enum DbMap::VectorType;
  switch (type) {
    case defCar:
    case valleyCar:
    case nagorCar: return std::make_unique<CarMObject>(std::move(way));
    case defTrain:
    case valleyTrain:
    case winterTrain: return std::make_unique<TrainMObject>(std::move(way));
    default: return std::make_unique<MObjectWithOffset>(std::move(way));
  }
}

MovingObject::MovingObject(Way way) : way(WithoutRepeats(std::move(way))) {
  if (this->way.empty()) throw std::invalid_argument("a way needs points");
}

// What is left of a frame at the end of a stretch counts for the next one.
bool MovingObject::Update(float seconds) {
  if (pIndex + 1 >= way.size()) return false;
  timeCur += seconds * GetSpeed();
  if (timeCur <= 1) return true;
  if (pIndex + 2 >= way.size()) return false;
  ++pIndex;
  timeCur = std::clamp(timeCur - 1, 0.f, 1.f);
  return true;
}

// The end of a train comes along the line of the first stretch before the way has begun.
MovingObject::Place MovingObject::At(float behind) const {
  if (way.size() == 1) return {way.front(), {1, 0}, 0};
  size_t stretch = pIndex;
  float along = timeCur * Length() - behind;
  while (along < 0 && stretch > 0) along += LengthOf(--stretch);
  Vector2 course = (way[stretch + 1] - way[stretch]) / LengthOf(stretch);
  return {way[stretch] + course * along, course, float(stretch) + along / LengthOf(stretch)};
}
