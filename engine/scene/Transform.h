#pragma once
#include "engine/base/Vectors.h"

class SceneObject;

// The place of a scene object: position, turn and scale within its parent, and what follows from them in the world.
//
// The world is flat: z is a depth, and scale z may be 0. Models turn in all three directions.
class Transform {
 public:
  // Told once when its object has moved, and again only after it has asked for the new place.
  class Follower {
   public:
    virtual void OnMoved() = 0;

   protected:
    ~Follower() = default;

   private:
    friend Transform;
    Follower* next = nullptr;
  };

  explicit Transform(SceneObject& object) : object(object) {}
  Transform(const Transform&) = delete;

  const Vector3& LocalPosition() const { return position; }
  const Vector3& LocalScale() const { return scale; }
  const Vector3& LocalAngles() const { return angles; }  // degrees; a flat thing turns about z, counter-clockwise
  void SetLocalPosition(Vector3 to);
  void SetLocalPosition(Vector2 to) { SetLocalPosition(Vector3(to, position.z)); }
  void SetLocalScale(Vector3 to);
  void SetLocalScale(float to) { SetLocalScale(Vector3(to)); }
  void SetLocalAngles(Vector3 degrees);
  void SetLocalAngle(float degrees) { SetLocalAngles({angles.x, angles.y, degrees}); }

  Vector3 Position() const { return Vector3(ToWorld()[3]); }
  void SetPosition(Vector3 world);
  void SetPosition(Vector2 world) { SetPosition(Vector3(world, Position().z)); }

  const Matrix& ToWorld() const;
  Vector3 ToWorld(Vector3 local) const { return Vector3(ToWorld() * Vector4(local, 1)); }
  Vector2 ToWorld(Vector2 local) const { return Vector2(ToWorld(Vector3(local, 0))); }
  Vector2 ToLocal(Vector2 world) const;

  // The scene object tells when it has another parent.
  void ParentChanged();                         // the place within the parent stays
  void ParentChanged(const Matrix& keptWorld);  // the place in the world stays

  void Follow(Follower& follower);
  void Unfollow(Follower& follower);

  void CopyFrom(const Transform& other);

  template <class Fields>
  void Describe(Fields& f) {
    f("position", position);
    f("scale", scale);
    f("angles", angles);
  }

 private:
  Transform* Parent() const;
  void Changed();

  SceneObject& object;
  Follower* followers = nullptr;
  Vector3 position{0}, scale{1}, angles{0};
  mutable bool isKnown = false;  // if it is, the parent's is known too
  mutable Matrix toWorld;
};
