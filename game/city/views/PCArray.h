#pragma once
#include <span>

#include "engine/input/Collider.h"

// Stored outlines of a picture, where a finger can meet it. They lie in its template, or beside it as an asset of their own.
struct PCArray {
  struct PCSubArray {
    std::vector<Vector2> array;

    template <class Fields>
    void Describe(Fields& f) {
      f("array", array);
    }
  };
  std::vector<Vector2> array;  // a single path; goes before the others
  std::vector<PCSubArray> mas;

  PCArray() = default;
  explicit PCArray(std::span<const Vector3> path);
  explicit PCArray(const std::vector<std::vector<Vector3>>& paths);  // drawn at half the size
  explicit PCArray(const PolygonCollider& collider) { LoadFrom(collider); }

  void LoadFrom(const PolygonCollider& collider);
  void SetPaths(PolygonCollider& collider) const;

  template <class Fields>
  void Describe(Fields& f) {
    f("array", array);
    f("mas", mas);
  }
};

void ReadOwnJson(const Json& json, std::shared_ptr<const PCArray>& shared,
                 const Path& path);  // itself, or the name of its asset
