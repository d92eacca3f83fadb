#pragma once
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

// Makes an object of the world touchable.
//
// Colliders stand in a uniform grid, so that asking for a point looks at its cell alone, whatever the size of the city.
class Collider : public Component, Transform::Follower {
 public:
  virtual ~Collider();

  static std::vector<Collider*> Under(Vector2 world);  // footprints first, then outlines, each in the order of their making
  std::vector<Collider*> Overlapping(size_t atMost = SIZE_MAX) const;

  const Rect& Bounds() const;  // in the world
  bool Contains(Vector2 world) const;

  void OnEnable() override;
  void OnDisable() override;

 protected:
  using Shape = std::vector<std::vector<Vector2>>;  // closed paths; a point is inside if an odd number of them surrounds it

  virtual const Shape& LocalShape() const = 0;
  virtual bool IsFootprint() const { return false; }
  void ShapeChanged();

 private:
  friend class ColliderGrid;
  void OnMoved() override;
  const Shape& WorldShape() const;

  mutable Shape worldShape;
  mutable Rect bounds;
  mutable bool isKnown = false;
  uint64_t number = 0;
};

// Any outline of one or several paths: what a finger must hit to tap a house.
class PolygonCollider : public Collider {
 public:
  const std::vector<std::vector<Vector2>>& Paths() const { return paths; }
  void SetPaths(std::vector<std::vector<Vector2>> to);
  void SetPath(size_t index, std::vector<Vector2> to);

  template <class Fields>
  void Describe(Fields& f) { f("paths", paths); }

 protected:
  const Shape& LocalShape() const override { return paths; }

 private:
  Shape paths;
};

// The triangles of a mesh, such as the ground that a building stands on.
class MeshCollider : public Collider {
 public:
  void SetMesh(std::shared_ptr<const Mesh> to);

 protected:
  const Shape& LocalShape() const override { return triangles; }
  bool IsFootprint() const override { return true; }

 private:
  std::shared_ptr<const Mesh> mesh;
  Shape triangles;
};
