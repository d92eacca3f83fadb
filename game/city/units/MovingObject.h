#pragma once
#include <memory>
#include <vector>

#include "engine/base/Vectors.h"
#include "game/rules/records/DbMap.h"

// Follows a way over the map from its first point to its last. Each kind has its own manner to do so.
class MovingObject {
 public:
  using Way = std::vector<Vector2>;  // map pixels

  static std::unique_ptr<MovingObject> Create(DbMap::VectorType type, Way way);  // throws without points
  virtual ~MovingObject() = default;

  bool Update(float seconds, float length);  // false once all of it has come to the end

  struct Place {
    Vector2 point;
    Vector2 course;  // to the end of this stretch
    float progress;  // 1.5 is the middle of the second stretch
    float toEnd;     // pixels to the nearer end of the way; below 0 beyond it
  };
  Place At(float behind = 0) const;  // so many pixels behind its front

 protected:
  explicit MovingObject(Way way);
  virtual float GetSpeed() const = 0;  // in stretches per second
  float Length() const { return LengthOf(pIndex); }

  size_t pIndex = 0;
  float timeCur = 0;  // of this stretch, from 0 to 1

 private:
  float LengthOf(size_t stretch) const { return starts[stretch + 1] - starts[stretch]; }
  float Front() const { return starts[pIndex] + timeCur * Length(); }

  Way way;
  std::vector<float> starts;  // how far each point is from the first one
};
