/*
 * Keeps what is shown in each space sorted by key and then by number, and draws it in that
 * sequence. Showing, sorting or moving a drawable only notes it in a list of changes, where it
 * stands at most once. Draw() takes these up, merges new entries into the sorted ones and then
 * walks the entries against the view. A drawable carries its index among the changes and the key
 * it is listed under, so Remove() can find both places again.
 */
#include "engine/draw/DrawOrder.h"

#include <limits>

DrawOrder& DrawOrder::Of(Drawable::Space space) {
  static auto* orders = new DrawOrder[2];
  return orders[int(space)];
}

void Drawable::Show(Space to) {
  if (isShown && space == to) return;
  static uint64_t last = 0;
  // Comes before the space is set, since Hide() removes the drawable from the order of the space
  // it still has.
  Hide();
  space = to;
  isShown = true;
  if (number == 0) number = ++last;
  AreaChanged();
}

void Drawable::Hide() {
  if (!isShown) return;
  isShown = false;
  DrawOrder::Of(space).Remove(*this);
}

void Drawable::SetSorting(SortingLayer toLayer, int toOrder) {
  if (layer == toLayer && order == toOrder) return;
  layer = toLayer;
  order = toOrder;
  AreaChanged();
}

void Drawable::SetQueue(int to) {
  if (queue == to) return;
  queue = to;
  AreaChanged();
}

void Drawable::AreaChanged() {
  if (!isShown || waitingAt) return;
  auto& changed = DrawOrder::Of(space).changed;
  waitingAt = changed.size();
  changed.push_back(this);
}

uint64_t DrawOrder::KeyOf(const Drawable& drawable) {
  // Shifts the signed range to start at zero, so negative orders sort first: -1 becomes 2147483647
  // and 0 becomes 2147483648. The result fills bits 16 to 47, between queue and layer.
  uint32_t order = uint32_t(int64_t(drawable.order) - std::numeric_limits<int>::min());
  return uint64_t(drawable.layer) << 48 | uint64_t(order) << 16 | uint16_t(drawable.queue);
}

DrawOrder::Entry& DrawOrder::Find(const Drawable& drawable) {
  return *std::lower_bound(entries.begin(), entries.end(), Entry{drawable.listedKey, drawable.number, 0, 0, 0, 0, nullptr});
}

void DrawOrder::Remove(Drawable& drawable) {
  if (drawable.isListed) {
    // The gap keeps its key and number, so Find() still works for the others, and a Draw() that is
    // walking the entries isn't disturbed.
    Find(drawable).drawable = nullptr;
    hasGaps = true;
    drawable.isListed = false;
  }
  if (drawable.waitingAt) changed[*drawable.waitingAt] = nullptr;
  drawable.waitingAt.reset();
}

void DrawOrder::Measure(Entry& entry) {
  constexpr float far = std::numeric_limits<float>::max();
  auto area = entry.drawable->Area();
  entry.left = area ? area->x : -far;
  entry.bottom = area ? area->y : -far;
  entry.right = area ? area->x + area->width : far;
  entry.top = area ? area->y + area->height : far;
}

void DrawOrder::TakeUpChanges() {
  for (Drawable* drawable : changed) {
    if (!drawable) continue;
    drawable->waitingAt.reset();
    uint64_t key = KeyOf(*drawable);
    if (drawable->isListed && drawable->listedKey == key) {
      Measure(Find(*drawable));
      continue;
    }
    if (drawable->isListed) {
      Find(*drawable).drawable = nullptr;
      hasGaps = true;
    }
    drawable->isListed = true;
    drawable->listedKey = key;
    Measure(incoming.emplace_back(Entry{key, drawable->number, 0, 0, 0, 0, drawable}));
  }
  changed.clear();
  if (hasGaps) std::erase_if(entries, [](const Entry& entry) { return !entry.drawable; });
  hasGaps = false;
  if (incoming.empty()) return;
  std::sort(incoming.begin(), incoming.end());
  size_t old = entries.size();
  entries.insert(entries.end(), incoming.begin(), incoming.end());
  // Both halves are sorted by now, so a merge is enough.
  std::inplace_merge(entries.begin(), entries.begin() + old, entries.end());
  incoming.clear();
}

void DrawOrder::Draw(DrawList& list) {
  TakeUpChanges();
  const Rect& view = list.View();
  float left = view.x, bottom = view.y, right = view.x + view.width, top = view.y + view.height;
  for (const Entry& entry : entries) {
    if (!entry.drawable || entry.left > right || entry.right < left || entry.bottom > top || entry.top < bottom) continue;
    entry.drawable->Draw(list);
  }
}
