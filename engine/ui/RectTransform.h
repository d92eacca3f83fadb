#pragma once
#include <array>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Axis.h"

class Canvas;

// Where a rectangle holds on to its parent's, as fractions of it. In templates a name ("topLeft", "top", "center", "fill",
// "fillTop", "fillLeft", ...), a point [x, y], or an area [left, bottom, right, top].
struct Anchors {
  Vector2 min{0.5f}, max{0.5f};

  bool operator==(const Anchors&) const = default;
};
void ReadOwnJson(const Json& json, Anchors& anchors, const Path& path);

// The rectangle of an interface element. Its object's transform is the place of the pivot; the anchors say how place and size
// follow the parent's rectangle.
//
// A template gives "size", and "position" (of the pivot, from the anchors). On an axis that the anchors span it can give
// "margins" to them instead: left, bottom, right, top. Without a "pivot" it is where the anchors are.
class RectTransform : public Component {
 public:
  Event<> OnResized;

  const Anchors& GetAnchors() const { return anchors; }
  Vector2 Pivot() const { return Settled().pivot; }
  Vector2 SizeDelta() const { return Settled(), sizeDelta; }  // the size, less what the anchors span
  Vector2 AnchoredPosition() const;                           // of the pivot, from where it is in the anchors' area
  Vector2 Size() const { return Settled().size; }
  Rect LocalRect() const;  // around the pivot

  void SetAnchors(Anchors to);  // size delta and anchored position stay
  // Either the transform's place stays, so that the rectangle moves, or the rectangle does.
  void SetPivot(Vector2 to, bool savePosition = true);
  void SetSizeDelta(Vector2 to);
  void SetAnchoredPosition(Vector2 to);
  void SetSize(Vector2 to);  // with the anchors as they are
  void SetSize(Axis axis, float to);
  // Fixes it at a distance from the left or the top edge of its parent, whatever the anchors were.
  void SetInset(Axis axis, float distance, float size);

  std::array<Vector2, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right
  Rect WorldBounds() const;
  Rect BoundsIn(const Transform& space) const;
  bool Contains(Vector2 world) const;
  Vector2 FromScreen(Vector2 point) const;  // to its own space, through its canvas
  Vector2 ToScreen(Vector2 point) const;

  RectTransform* Parent() const;
  static RectTransform& Of(SceneObject& object) { return object.GetOrAdd<RectTransform>(); }

  // For what moves any object: an element by its anchored position, all others by their place in their parent.
  static Vector2 PlaceOf(const SceneObject& object);
  static void Put(SceneObject& object, Vector2 place);

  void OnCreate() override;
  void OnParentChanged(bool isPlaceInWorldKept) override;
  void OnChildrenChanged() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("anchors", anchors);
    f("pivot", givenPivot);
    f("size", sizeDelta);
    f("position", standing);
    f("margins", margins);
  }

 private:
  friend Canvas;
  friend class Layout;

  // Where it stands in its parent. A template only gives a position; the rest follows once the parent is known, and a copy of a
  // living element takes all of it over.
  struct Standing {
    Vector2 given{0};
    Vector2 anchor{0};  // the point of the parent that the position counts from
    Vector2 pivot{0.5f};
    Vector2 size{0};
    bool isSettled = false;

    friend void ReadOwnJson(const Json& json, Standing& standing, const Path& path) { ReadOwnJson(json, standing.given, path); }
  };

  const Standing& Settled() const {
    if (!standing.isSettled) const_cast<RectTransform*>(this)->Settle();
    return standing;
  }
  void Settle();
  void Follow();  // after a change of the parent or of its own fields
  void FollowInChildren();
  Rect ParentRect() const;
  Vector2 AnchorPoint() const;

  Anchors anchors;
  std::optional<Vector2> givenPivot;
  Vector2 sizeDelta{100};
  std::optional<Vector4> margins;
  Standing standing;

  Canvas* canvas = nullptr;   // on the same object
  int layoutControllers = 0;  // on the same object
};
