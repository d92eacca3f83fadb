#pragma once
#include <array>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Axis.h"

// Where a rectangle holds on to its parent's, as fractions of it. In templates a name ("topLeft", "top", "center", "fill",
// "fillTop", "fillLeft", ...), a point [x, y], or an area [left, bottom, right, top].
struct Anchors {
  Vector2 min{0.5f}, max{0.5f};

  bool operator==(const Anchors&) const = default;
};
void ReadOwnJson(const Json& json, Anchors& anchors, const Path& path);

// The rectangle of an interface element. Its object's transform is the place of the pivot; anchors say how place and size
// follow the parent's rectangle.
//
// A template gives "size" and "position" (of the pivot, from the anchors), or "margins" to the anchors: left, bottom, right, top.
class RectTransform : public Component {
 public:
  Event<> OnResized;

  const Anchors& GetAnchors() const { return anchors; }
  Vector2 Pivot() const { return pivot; }
  Vector2 SizeDelta() const { return sizeDelta; }  // the size, less what the anchors span
  Vector2 AnchoredPosition() const;                // of the pivot, from where it is in the anchors' area
  Vector2 Size() const;
  Rect LocalRect() const;  // around the pivot

  void SetAnchors(Anchors to);    // the size and the place from the anchors stay
  void SetPivot(Vector2 to);      // the transform's place stays, so the rectangle moves
  void MovePivot(Vector2 to);     // the rectangle stays
  void SetSizeDelta(Vector2 to);
  void SetAnchoredPosition(Vector2 to);
  void SetSize(Vector2 to);       // with the anchors as they are
  void SetSize(Axis axis, float to);
  void SetMargins(float left, float bottom, float right, float top);
  // From an edge of the parent, whatever the anchors were.
  void SetInset(Axis axis, float fromLowEdge, float size);

  std::array<Vector2, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right
  Rect WorldBounds() const;
  Rect BoundsIn(const Transform& space) const;
  bool Contains(Vector2 world) const;

  RectTransform* Parent() const;

  void OnCreate() override;
  void OnParentChanged(bool isPlaceInWorldKept) override;
  void OnChildrenChanged() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("anchors", anchors);
    f("pivot", pivot);
    f("size", sizeDelta);
    f("position", place);
    f("margins", margins);
  }

 private:
  // A template's position becomes the transform's once the parent is known. A copy of a living element takes over where it stands.
  struct Place {
    Vector2 given{0};
    Vector2 anchor{0};  // the point of the parent that the position counts from
    bool isSettled = false;

    friend void ReadOwnJson(const Json& json, Place& place, const Path& path) { ReadOwnJson(json, place.given, path); }
  };

  void Settle() const;
  void Follow();  // after a change of the parent or of its own fields
  Vector2 AnchorPoint() const;
  Vector2 SpannedSize() const;

  Anchors anchors;
  Vector2 pivot{0.5f}, sizeDelta{100};
  std::optional<Vector4> margins;
  mutable Place place;
  mutable Vector2 size{0};
};
