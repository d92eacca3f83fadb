#pragma once
#include "engine/draw/MeshRenderer.h"

// Makes an object of the world touchable.
//
// Colliders stand in a uniform grid, so that asking for a point looks at one cell, whatever the size of the city.
class Collider : public Component, Transform::Follower {
 public:
  using Paths = std::vector<std::vector<Vector2>>;  // closed ones

  static std::vector<Collider*> Under(Vector2 world);  // footprints first, then outlines, each in the order of their making
  std::vector<Collider*> Overlapping(size_t atMost = SIZE_MAX) const;

  Rect Bounds() const;  // in the world
  bool Contains(Vector2 world) const;
  bool Overlaps(const Collider& other) const;

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 protected:
  virtual const Paths& LocalPaths() const = 0;
  virtual bool IsFootprint() const { return false; }
  void ShapeChanged();

 private:
  friend class ColliderGrid;
  void OnMoved() override { ShapeChanged(); }
  const Paths& WorldPaths() const;

  mutable Paths worldPaths;
  mutable Rect bounds;
  mutable bool isKnown = false;
  bool isWaiting = false;  // for its new cells
  uint64_t number = 0;
  std::vector<uint64_t> cells;
};

// Outlines of one or several paths: what a finger must hit to tap a house. A path within another one cuts a hole.
class PolygonCollider : public Collider {
 public:
  const Paths& GetPaths() const { return paths; }
  void SetPaths(Paths to);

  template <class Fields>
  void Describe(Fields& f) {
    f("paths", paths);
  }

 protected:
  const Paths& LocalPaths() const override { return paths; }

 private:
  Paths paths;
};

// The triangles of a mesh, such as the ground that a building stands on.
class MeshCollider : public Collider {
 public:
  void SetMesh(const std::shared_ptr<const Mesh>& to);

 protected:
  const Paths& LocalPaths() const override { return triangles; }
  bool IsFootprint() const override { return true; }

 private:
  Paths triangles;
};
