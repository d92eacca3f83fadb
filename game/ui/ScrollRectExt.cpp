/*
 * Works out where content must stand to bring an item into view. One function moves the content
 * itself, the other only returns a normalised position for its caller to apply.
 */
#include "game/ui/ScrollRectExt.h"

#include "game/base/Report.h"

void ScrollRectExt::ImmediateScrollTo(ScrollView& scrollRect, const RectTransform& item) {
  RectTransform* content = scrollRect.Content();
  if (!content) return Report::Error("ImmediateScrollTo failed, reason: content is null", 1);
  int axis = scrollRect.Vertical() ? 1 : 0;
  auto& view = RectTransform::Of(scrollRect.Object());
  float scrollable = content->Size()[axis] - view.Size()[axis];
  if (scrollable <= 0) return;

  auto corners = item.WorldCorners();  // from the lower left one on, clockwise
  // Corner 2 is the upper right and gives the top edge; corner 0 is the lower left and gives the
  // left edge.
  Vector2 corner = scrollRect.Place().ToLocal(axis == 1 ? corners[2] : corners[0]);
  float pivot = content->Pivot()[axis];
  Vector2 position = content->AnchoredPosition();
  // With 400 to scroll, a pivot of 1 allows 0 to 400, and a pivot of 0 allows -400 to 0.
  position[axis] = std::clamp(position[axis] - corner[axis], -scrollable * (1 - pivot), scrollable * pivot);
  content->SetAnchoredPosition(position);
}

float ScrollRectExt::GetNormalizedPosition(const ScrollView& scrollRect, const RectTransform& item, float contentPadding, Axis axis) {
  constexpr float listStart = 1;
  float content = scrollRect.Content()->Size()[int(axis)];
  float viewport = scrollRect.ViewRect().Size()[int(axis)];
  if (content <= viewport) return listStart;
  float half = item.Size()[int(axis)] / 2 + contentPadding;
  float place = item.Place().LocalPosition()[int(axis)];
  // Vertical, with content 1000, viewport 600, place -250 and half 50: -200 / 400 + 1 = 0.5.
  return axis == Axis::Vertical ? (place + half) / (content - viewport) + 1 : (place - half) / (content - viewport);
}
