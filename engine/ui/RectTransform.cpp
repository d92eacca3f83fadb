/*
 * Keeps an element's place and size in step with its parent's rectangle. Settle works out pivot,
 * anchor point and size once, on creation or at the first question, and has the parent settle
 * before it. Later changes of anchors, size delta or parent go through Follow, which moves the
 * transform by as much as the anchor point moved and passes a new size on to the children. The
 * anchored position is not stored: it is the local position less the stored anchor point.
 */
#include "engine/ui/RectTransform.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace {

constexpr struct {
  std::string_view name;
  Vector4 area;
} namedAnchors[] = {
    {"bottomLeft", {0, 0, 0, 0}}, {"bottom", {0.5f, 0, 0.5f, 0}},       {"bottomRight", {1, 0, 1, 0}},
    {"left", {0, 0.5f, 0, 0.5f}}, {"center", {0.5f, 0.5f, 0.5f, 0.5f}}, {"right", {1, 0.5f, 1, 0.5f}},
    {"topLeft", {0, 1, 0, 1}},    {"top", {0.5f, 1, 0.5f, 1}},          {"topRight", {1, 1, 1, 1}},
    {"fill", {0, 0, 1, 1}},       {"fillBottom", {0, 0, 1, 0}},         {"fillMiddle", {0, 0.5f, 1, 0.5f}},
    {"fillTop", {0, 1, 1, 1}},    {"fillLeft", {0, 0, 0, 1}},           {"fillCenter", {0.5f, 0, 0.5f, 1}},
    {"fillRight", {1, 0, 1, 1}},
};

Rect Around(const std::array<Vector2, 4>& corners) {
  Vector2 low = corners[0], high = corners[0];
  for (Vector2 corner : corners) {
    low = glm::min(low, corner);
    high = glm::max(high, corner);
  }
  return Rect::Between(low, high);
}

}  // namespace

void ReadOwnJson(const Json& json, Anchors& anchors, const Path& path) {
  if (auto* name = json.As<std::string>()) {
    std::string known;
    for (auto& named : namedAnchors) {
      if (named.name == *name) {
        anchors = {{named.area.x, named.area.y}, {named.area.z, named.area.w}};
        return;
      }
      (known += known.empty() ? "" : ", ") += named.name;
    }
    path.Refuse("\"" + *name + "\" is none of " + known);
  }
  auto* numbers = json.As<Json::Array>();
  if (numbers && numbers->size() == 2) {
    ReadOwnJson(json, anchors.min, path);
    anchors.max = anchors.min;
    return;
  }
  Vector4 area;
  ReadOwnJson(json, area, path);
  anchors = {{area.x, area.y}, {area.z, area.w}};
}

RectTransform* RectTransform::Parent() const {
  SceneObject* above = Object().Parent();
  return above ? above->Find<RectTransform>() : nullptr;
}

// Only the direct parent counts. Without an element there the rectangle is empty: the anchor point
// is then the origin and the size is the size delta alone.
Rect RectTransform::ParentRect() const {
  RectTransform* parent = Parent();
  return parent ? parent->LocalRect() : Rect{};
}

Vector2 RectTransform::AnchorPoint() const {
  Rect parent = ParentRect();
  // A parent 200 wide with its pivot in the middle starts at -100; anchors 0 to 1 and a pivot of
  // 0.25 give -100 + 200 * 0.25 = -50.
  return parent.Min() + parent.Size() * glm::mix(anchors.min, anchors.max, standing.pivot);
}

Vector2 RectTransform::AnchoredPosition() const { return Vector2(Place().LocalPosition()) - Settled().anchor; }

Rect RectTransform::LocalRect() const {
  auto& [given, anchor, pivot, size, isSettled] = Settled();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

void RectTransform::Settle() {
  // Set before the rest, so that a question about this element from within does not settle it
  // again.
  standing.isSettled = true;
  standing.pivot = givenPivot.value_or((anchors.min + anchors.max) * 0.5f);
  Vector2 position = standing.given;
  // Margins replace size delta and position, but only on an axis that the anchors span. Left 10
  // and right 20 with pivot 0.5 give a delta of -30 and a position of -5: in a parent 200 wide the
  // pivot stands at 95 and the width is 170, so the edges are at 10 and 180.
  for (int i = 0; margins && i < 2; ++i) {
    if (anchors.min[i] == anchors.max[i]) continue;
    float low = (*margins)[i], high = (*margins)[i + 2];
    sizeDelta[i] = -low - high;
    position[i] = glm::mix(low, -high, standing.pivot[i]);
  }
  standing.anchor = AnchorPoint();
  standing.size = ParentRect().Size() * (anchors.max - anchors.min) + sizeDelta;
  Place().SetLocalPosition(standing.anchor + position);
}

void RectTransform::Follow() {
  Vector2 anchor = AnchorPoint();
  if (anchor != standing.anchor) {
    Place().SetLocalPosition(Vector2(Place().LocalPosition()) + anchor - standing.anchor);
    standing.anchor = anchor;
  }
  Vector2 size = ParentRect().Size() * (anchors.max - anchors.min) + sizeDelta;
  // The children's places hang on this rectangle's size and pivot only, so an unchanged size ends
  // the walk here. Otherwise they follow before the event, and its listeners find them in place.
  if (size == standing.size) return;
  standing.size = size;
  FollowInChildren();
  Layout::Changed(*this);
  OnResized.Raise();
}

void RectTransform::FollowInChildren() {
  for (auto& child : Object().Children()) {
    auto* below = child->Find<RectTransform>();
    if (below && below->standing.isSettled) below->Follow();
  }
}

void RectTransform::SetAnchors(Anchors to) {
  Settled();
  anchors = to;
  Follow();
}

void RectTransform::SetPivot(Vector2 to, bool savePosition) {
  // Where the new pivot lies in the world, taken while the old one still holds; putting the
  // transform there leaves the rectangle where it was.
  Vector2 place = Place().ToWorld((to - Pivot()) * Size());
  standing.pivot = to;
  standing.anchor = AnchorPoint();
  // The size is the same, but the local rectangle has shifted: 100 wide, it starts at 0 with pivot
  // 0 and at -100 with pivot 1.
  FollowInChildren();
  if (!savePosition) Place().SetPosition(place);
}

void RectTransform::SetSizeDelta(Vector2 to) {
  // Settles first, as settling later would write the margins over the new value.
  Settled();
  if (to == sizeDelta) return;
  sizeDelta = to;
  Follow();
}

void RectTransform::SetAnchoredPosition(Vector2 to) { Place().SetLocalPosition(Settled().anchor + to); }

void RectTransform::SetSize(Vector2 to) { SetSizeDelta(SizeDelta() + to - Size()); }

void RectTransform::SetSize(Axis axis, float to) {
  Vector2 size = Size();
  size[int(axis)] = to;
  SetSize(size);
}

void RectTransform::SetInset(Axis axis, float distance, float size) {
  int i = int(axis);
  Anchors fixed = anchors;
  fixed.min[i] = fixed.max[i] = axis == Axis::Horizontal ? 0 : 1;
  Vector2 delta = SizeDelta(), position = AnchoredPosition();
  delta[i] = size;
  // With both anchors on one edge the delta is the whole size. From the top, distance 10, size 40
  // and pivot 0.5 give -10 - 20 = -30, which puts the upper edge at -10.
  position[i] = axis == Axis::Horizontal ? distance + size * Pivot().x : -distance - size * (1 - Pivot().y);
  if (fixed != anchors) SetAnchors(fixed);
  SetSizeDelta(delta);
  SetAnchoredPosition(position);
}

std::array<Vector2, 4> RectTransform::WorldCorners() const {
  Rect rect = LocalRect();
  auto& place = Place();
  return {place.ToWorld(rect.Min()), place.ToWorld({rect.x, rect.y + rect.height}), place.ToWorld(rect.Max()),
          place.ToWorld({rect.x + rect.width, rect.y})};
}

Rect RectTransform::WorldBounds() const { return Around(WorldCorners()); }

Rect RectTransform::BoundsIn(const Transform& space) const {
  auto corners = WorldCorners();
  for (Vector2& corner : corners) corner = space.ToLocal(corner);
  return Around(corners);
}

bool RectTransform::Contains(Vector2 world) const {
  const Matrix& place = Place().ToWorld();
  bool isFlat = place[0].x * place[1].y == place[1].x * place[0].y;  // scaled away: there is nothing to touch
  return !isFlat && LocalRect().Contains(Place().ToLocal(world));
}

Vector2 RectTransform::FromScreen(Vector2 point) const {
  Canvas* on = Canvas::Of(*this);
  return Place().ToLocal(on ? on->ScreenToWorld(point) : point);
}

Vector2 RectTransform::ToScreen(Vector2 point) const {
  Canvas* on = Canvas::Of(*this);
  Vector2 world = Place().ToWorld(point);
  return on ? on->WorldToScreen(world) : world;
}

Vector2 RectTransform::PlaceOf(const SceneObject& object) {
  auto* element = object.Find<RectTransform>();
  return element ? element->AnchoredPosition() : Vector2(object.transform.LocalPosition());
}

void RectTransform::Put(SceneObject& object, Vector2 place) {
  if (auto* element = object.Find<RectTransform>()) element->SetAnchoredPosition(place);
  else object.transform.SetLocalPosition(place);
}

void RectTransform::OnCreate() {
  if (standing.isSettled) Follow();  // a copy, perhaps below another parent
  else Settle();
}

void RectTransform::OnParentChanged(bool isPlaceInWorldKept) {
  Settled();
  // Taking the anchor point anew leaves Follow no shift to make, so the transform stays; otherwise
  // it moves along and the anchored position stays.
  if (isPlaceInWorldKept) standing.anchor = AnchorPoint();
  Follow();
}

void RectTransform::OnChildrenChanged() {
  Canvas::ContentChanged(*this);
  Layout::Changed(*this);
}
