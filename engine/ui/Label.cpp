/*
 * Holds a text with its style, and has measuring and drawing share one TextLayout that GetLayout
 * brings up to date.
 */
#include "engine/ui/Label.h"

void Label::SetText(std::string to) {
  // Comes before the comparison, so that even the same text is shown whole again.
  shownCharacters = SIZE_MAX;
  if (to == text) return;
  text = std::move(to);
  WishesChanged();
}

void Label::SetStyle(TextStyle to) {
  if (to == style) return;
  style = std::move(to);
  WishesChanged();
}

void Label::SetShadowColor(Color to) {
  for (auto& shadow : style.shadows) shadow.color = to;
}

const TextLayout& Label::GetLayout() const {
  layout.Set(ShownText(), style, Frame().Size(), PixelsPerUnit());
  return layout;
}

float Label::PreferredSize(Axis axis) const {
  if (axis == Axis::Horizontal) return PreferredWidth();
  // A wrapped height depends on the present width, so the width must be settled first, as
  // Layout::RebuildNow does.
  return style.wraps ? GetLayout().PreferredHeight(Frame().Size().x) : GetLayout().PreferredSize().y;
}

void Label::Draw(DrawList& list) {
  if (!text.empty()) GetLayout().Draw(list, LocalRect().Min(), shownCharacters);
}
