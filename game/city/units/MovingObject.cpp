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

MovingObject::MovingObject(Way points) : way(WithoutRepeats(std::move(points))), starts{0} {
  if (way.size() < 2) throw std::invalid_argument("a way needs two points");
  for (size_t i = 1; i < way.size(); ++i) starts.push_back(starts.back() + glm::distance(way[i - 1], way[i]));
}

// What is left of a frame at the end of a stretch counts for the next one.
bool MovingObject::Update(float seconds, float length) {
  timeCur += seconds * GetSpeed();
  if (timeCur <= 1) return true;
  if (pIndex + 2 == way.size()) return Front() - length < starts.back();
  ++pIndex;
  timeCur = std::min(timeCur - 1, 1.f);
  return true;
}

MovingObject::Place MovingObject::At(float behind) const {
  float along = Front() - behind;
  size_t stretch = pIndex;
  while (stretch > 0 && along < starts[stretch]) --stretch;
  float share = (along - starts[stretch]) / LengthOf(stretch);
  Vector2 step = way[stretch + 1] - way[stretch];
  return {way[stretch] + step * share, glm::normalize(step), float(stretch) + share, std::min(along, starts.back() - along)};
}
