/*
 * Shows a long list through a small window of rows, from begin to end, and keeps its place, its
 * size and its bars in step. SetupItems builds the window and lets the layout run, then either
 * centres a row or returns to a saved state. On late updates a requested state is applied first,
 * then Recycle moves at most one row to the other end and shifts the content to make up for it.
 * SmartScrollSaver corrects a saved or pending state when items come and go.
 */
#include "engine/ui/ListView.h"

#include "engine/base/Clock.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"

void ExtListView::Reuse(IListAdapter& listAdapter, int around) {
  adapter = &listAdapter;
  // Without a state the row at `around` is centred and OnSetupItems is raised; with one, the old
  // position comes back and the event stays silent.
  SetupItems(around, {});
}

void ExtListView::Reuse(IListAdapter& listAdapter, const std::optional<State>& state) {
  if (!state) return Reuse(listAdapter, 0);
  adapter = &listAdapter;
  SetupItems(state->Index, state);
}

void ExtListView::ImmediateScrollTo(int to) {
  int length = adapter ? adapter->Length() : 0;
  // Without an adapter the length is 0, so any index throws.
  if (to < 0 || to >= length) throw std::out_of_range(fmt::format("index is {}, adapter length is {}", to, length));
  SetupItems(to, {});
}

void ExtListView::ScrollToCenter(int item) {
  SceneObject* row = GetItem(item);
  if (!row) return;
  UpdateBounds();
  int axis = MainAxis();
  Rect whole = WholeContent();
  // How far the content may move either way before its edge comes into the view. For a view from 0
  // to 100 and content from -200 to 150, that is -50 to 200. If the content fits, the limits meet
  // or cross.
  float most = viewBounds.Min()[axis] - whole.Min()[axis], least = viewBounds.Max()[axis] - whole.Max()[axis];
  if (least >= most) return;  // all of it can be seen
  float way = std::clamp(viewBounds.Center()[axis] - BoundsOf(*row).Center()[axis], least, most);
  scrollTweener.Kill();
  // The time grows with the cube root of the way: 1000 takes 1, and 125 takes half of that.
  scrollTweener = Tween::Value<float>(0, way, std::cbrt(std::abs(way)) / 10, [this, axis, gone = 0.f](float to) mutable {
    // The tween gives the whole way so far, but only the new part is passed on, so that shifts
    // made by Recycle in the meantime aren't undone.
    float step = to - std::exchange(gone, to);
    OnScroll(axis == 0 ? Vector2(step, 0) : Vector2(0, -step));
  });
  scrollTweener.SetEase(Ease::InOutQuad).BindTo(this);
}

void ExtListView::RequestStateChange(const State& state) {
  if (adapter) requestedState = state;
}

void ExtListView::Clear() {
  for (auto& [item, row] : std::exchange(items, {})) {
    // The rows go back to the adapter, so it can only be forgotten after this loop.
    if (row && adapter) adapter->ReleaseView(*row);
  }
  index = begin = 0;
  end = -1;
  requestedState.reset();
  adapter = nullptr;
}

ExtListView::State ExtListView::GetState() const {
  Rect view = ViewRect().LocalRect();
  auto isInSight = [&](auto& item) {
    if (!item.second) return false;
    Rect row = BoundsOf(*item.second);
    // Looks at the leading edge, left or top, with half a unit to spare for rounding. The map is
    // sorted, so the first hit is the lowest item.
    return IsRow() ? row.Min().x > view.Min().x - 0.5f : row.Max().y < view.Max().y + 0.5f;
  };
  auto first = std::ranges::find_if(items, isInSight);
  return {first == items.end() ? std::max(end, 0) : first->first, begin, end, content->AnchoredPosition()};
}

SceneObject* ExtListView::GetItem(int item) const {
  auto found = items.find(item);
  return found == items.end() ? nullptr : found->second.Get();
}

std::vector<SceneObject*> ExtListView::Items() const {
  std::vector<SceneObject*> rows;
  for (auto& [item, row] : items) rows.push_back(row.Get());
  return rows;
}

bool ExtListView::IsRow() const { return content->Object().Find<HorizontalLayoutGroup>(); }

float ExtListView::Pitch() const {
  auto* group = content->Object().Find<LinearLayoutGroup>();
  // From the start of one row to the start of the next. Needs an adapter.
  return adapter->ItemSize()[MainAxis()] + (group ? group->Spacing() : 0);
}

bool ExtListView::IsCanScroll() const {
  if (!adapter) return false;
  auto* group = content->Object().Find<LayoutGroup>();
  float before = !group ? 0 : IsRow() ? group->GetPadding().left : group->GetPadding().top;
  return RectTransform::Of(Object()).Size()[MainAxis()] < Pitch() * float(adapter->Length()) + before;
}

void ExtListView::SetupItems(int around, const std::optional<State>& before) {
  requestedState.reset();
  StopMovement();
  index = begin = 0;
  end = -1;
  // An empty list keeps end at -1, so the loops below bind nothing and the old rows are all
  // released.
  if (adapter->Length() > 0) InitIndexes(around);

  auto old = std::exchange(items, {});
  int item = begin;
  for (auto& [was, row] : old) {
    if (!row) continue;
    if (item <= end) {
      // Old rows are offered to the new items in order, whatever they showed before. Those left
      // over go back to the adapter.
      items[item] = &Bind(item, row.Get());
      ++item;
    } else {
      row->SetActive(false);
      adapter->ReleaseView(*row);
    }
  }
  for (; item <= end; ++item) items[item] = &Bind(item, nullptr);
  // Puts the siblings in the order of the items, which is the order the layout group places them
  // in.
  for (auto& [placed, row] : items) row->SetAsLastSibling();
  // Both ways on from here read sizes and positions, so the layout can't wait.
  Layout::RebuildNow(*content);

  if (before) return ReturnTo(*before);
  if (items.empty()) return;
  CenterOn(*items.at(index));
  OnSetupItems.Raise();
}

void ExtListView::ReturnTo(const State& before) {
  content->SetAnchoredPosition(before.ContentPosition);
  if (begin == before.Begin) return;
  // The saved position belongs to the saved first row. If the window began at 8 and now begins at
  // 5, a column with a pitch of 50 has three more rows on top and moves up by 150.
  ChangePosition(WayWithout(begin - before.Begin));
  UpdateBounds();
  if (!isDragging) ChangePosition(OffsetInto(Vector2(0)));
}

// The rows that can be seen, and some more at both ends.
void ExtListView::InitIndexes(int around) {
  int length = adapter->Length();
  // A view of 300 with a pitch of 50 gets 6 + 4 = 10 rows, or fewer if the list is shorter.
  int count = std::min(int(ViewRect().Size()[MainAxis()] / Pitch()) + 2 * INVISIBLE_ITEMS_COUNT_HALF, length);
  index = std::clamp(around, 0, length - 1);
  begin = std::max(0, index - INVISIBLE_ITEMS_COUNT_HALF);
  end = begin + count - 1;
  if (end < length) return;
  // Slides the window back so that it ends with the list. For item 20 of 22 and 10 rows, 18 to 27
  // becomes 12 to 21.
  begin = std::max(0, begin + length - end - 1);
  end = length - 1;
}

SceneObject& ExtListView::Bind(int item, SceneObject* recycled) {
  // Hidden first, because the adapter may put it away and return another view. The one it returns
  // is switched on below.
  if (recycled) recycled->SetActive(false);
  SceneObject& row = adapter->GetView(item, recycled);
  if (row.Parent() != &content->Object()) row.SetParent(&content->Object(), SceneObject::Keep::PlaceInParent);
  row.SetActive(true);
  return row;
}

Rect ExtListView::BoundsOf(const SceneObject& row) const { return row.Find<RectTransform>()->BoundsIn(ViewRect().Place()); }

void ExtListView::CenterOn(SceneObject& row) {
  Rect view = ViewRect().LocalRect();
  Vector2 hidden = glm::max(content->Size() - view.Size(), Vector2(0));
  Vector2 position = content->AnchoredPosition(), wanted = position + view.Center() - BoundsOf(row).Center();
  // Keeps the edges of the content out of the view: content 500 wide in a view of 200 stays
  // between -300 and 0. In a column, y runs from 0 to the hidden height instead.
  if (IsRow()) position.x = std::clamp(wanted.x, -hidden.x, 0.f);
  else position.y = std::clamp(wanted.y, 0.f, hidden.y);
  content->SetAnchoredPosition(position);
}

void ExtListView::OnLateUpdate() {
  // Passes a copy, since SetupItems clears requestedState before it reads the state it was given.
  if (requestedState) Reuse(*adapter, State(*requestedState));
  ScrollView::OnLateUpdate();
  if (adapter && !items.empty() && int(items.size()) < adapter->Length()) Recycle();
}

// One row a frame: the one that has left comes back at the other end.
void ExtListView::Recycle() {
  Rect view = ViewRect().LocalRect(), first = BoundsOf(*items.at(begin));
  float pitch = Pitch();
  // How far the end of the first row has come into the view.
  float shown = IsRow() ? first.Max().x - view.Min().x : view.Max().y - first.Min().y;
  // The end of the first row is in the view, so the row before it is needed. The other case waits
  // until that end is more than a pitch outside: with a pitch of 50, a row at -60 leaves, and the
  // next one stands at -10, so it isn't fetched back at once.
  if (begin > 0 && shown > 0) {
    MoveRow(end--, --begin);
    --index;
    items.at(begin)->SetAsFirstSibling();
    ChangePosition(WayWithout(-1));
  } else if (end < adapter->Length() - 1 && shown + pitch < 0) {
    MoveRow(begin++, ++end);
    ++index;
    items.at(end)->SetAsLastSibling();
    ChangePosition(WayWithout(1));
  }
}

void ExtListView::MoveRow(int from, int to) {
  auto row = items.extract(from);
  // The adapter may return another view than the one offered, so its answer is what gets stored.
  items[to] = &Bind(to, row.mapped().Get());
}

// How far the content moves when so many rows leave its start, so that the others stay where they are.
Vector2 ExtListView::WayWithout(int rows) const {
  float way = Pitch() * float(rows);
  return IsRow() ? Vector2(way, 0) : Vector2(0, -way);
}

void ExtListView::ChangePosition(Vector2 by) {
  // The remembered positions move along with the content, so that later differences against them
  // don't contain this jump.
  contentStart += by;
  previousPosition += by;
  previousContentBounds.x += by.x;
  previousContentBounds.y += by.y;
  content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

Rect ExtListView::WholeContent() const {
  if (!adapter) return {};
  int axis = MainAxis();
  // Rows 10 to 19 of 100 with a pitch of 50 have 500 before them and 4000 after. In a column y
  // points up, so what comes before is added at the high end.
  float before = Pitch() * float(begin), after = Pitch() * float(adapter->Length() - end - 1);
  Vector2 low = contentBounds.Min(), high = contentBounds.Max();
  low[axis] -= IsRow() ? before : after;
  high[axis] += IsRow() ? after : before;
  return Rect::Between(low, high);
}

Vector2 ExtListView::NormalizedPosition() {
  UpdateBounds();
  return Normalized(WholeContent());
}

void ExtListView::UpdateScrollbars(Vector2) {
  Rect whole = WholeContent();
  for (int axis = 0; axis < 2; ++axis) {
    auto& bar = bars[axis].bar;
    if (!bar) continue;
    float low = whole.Min()[axis], high = whole.Max()[axis], length = high - low;
    float viewLow = viewBounds.Min()[axis], viewHigh = viewBounds.Max()[axis], view = viewHigh - viewLow;
    auto isInside = [&](float end) { return end > viewLow && end < viewHigh; };
    // The empty strip that shows when the content is pulled past its end. It shortens the handle:
    // 200 of 1000 gives 0.2, and with 50 pulled 0.15.
    float pulled = isInside(low) ? low - viewLow : isInside(high) ? viewHigh - high : 0;
    bar->SetHandleSize(length > 0 ? std::clamp((view - pulled) / length, 0.f, 1.f) : 1);
    // Set without an event, so that the bar doesn't scroll the list in turn.
    bar->SetWithoutEvent(length > view ? (viewLow - low) / (length - view) : viewLow > low ? 1 : 0);
  }
}

// The saved state is emptied here, and from then on requests go to the list itself. Without one,
// the list starts at item 0.
void SmartScrollSaver::ApplyStateAndAttachToListView() { listView.Reuse(adapter, std::exchange(savedState, std::nullopt)); }

void SmartScrollSaver::SaveStateAndDetachFromListView() {
  // A second call keeps the state that was saved first.
  if (!savedState) savedState = listView.GetState();
}

ExtListView::State SmartScrollSaver::GetState() const {
  if (savedState) return *savedState;
  // A request that is still waiting comes first, so that several changes before the next late
  // update add up.
  return listView.RequestedState().value_or(listView.GetState());
}

void SmartScrollSaver::RequestStateChange(const ExtListView::State& state) {
  if (savedState) savedState = state;
  else listView.RequestStateChange(state);
}

void SmartScrollSaver::NotifyItemAdded(int index) { Shift(index, 1); }
void SmartScrollSaver::NotifyItemRemoved(int index) { Shift(index, -1); }

// What comes or goes before the first item in sight moves none of those that can be seen.
void SmartScrollSaver::Shift(int index, int by) {
  auto state = GetState();
  // With item 5 first in sight, an item added at 3 makes it 6, while one added at 5 shifts
  // nothing. The content position stays, as the window moves along with its items.
  if (index < state.Index) {
    state.Index += by;
    state.Begin += by;
    state.End += by;
  }
  state.End = std::min(state.End, adapter.Length() - 1);
  RequestStateChange(state);
}

void ExtListViewConstrainer::OnCreate() { ListView->OnSetupItems.On(this, &ExtListViewConstrainer::Constrain); }

void ExtListViewConstrainer::Constrain() {
  SceneObject* first = ListView->GetItem(0);
  // Item 0 has no row when the list is empty or its window starts later; the size then stays as it
  // was.
  if (!first) return;
  RectTransform& content = *ListView->Content();
  int axis = isHorizontal ? 0 : 1;
  // With rows of 50 and a maximum of 3, content of 120 is short and content of 150 isn't.
  bool isShort = content.Size()[axis] < first->Find<RectTransform>()->Size()[axis] * float(constrainMax);
  Vector2 size = sizeMaskStandart;
  if (isShort) size[axis] = content.Size()[axis];

  if (auto* mask = ListView->ViewRect().Object().Find<Mask>()) mask->SetEnabled(!isShort);
  for (auto& element : HideElements) {
    if (element) element->SetActive(!isShort);
  }
  if (isHorizontal) ListView->SetHorizontal(!isShort);
  else ListView->SetVertical(!isShort);
  // A short list can't be scrolled any more, so it has to be put back to its start.
  if (isShort) content.SetAnchoredPosition({0, 0});
  // Where a LayoutElement is present, the size is given as a wish for the layout, not set
  // directly.
  if (auto* wishes = ListView->Object().Find<LayoutElement>()) wishes->SetMin(size);
  else RectTransform::Of(ListView->Object()).SetSize(size);
}

void ScrollRectBarHider::OnEnable() {
  auto* view = Object().Find<ScrollView>();
  moves = view->OnValueChanged.On(this, [this, view](Vector2) {
    // Values can change while the view hardly moves; below a speed of 1 on both axes the bars stay
    // as they are.
    if (glm::all(glm::lessThan(glm::abs(view->Velocity()), Vector2(1)))) return;
    lastActivityTime = FrameTime::Unscaled();
    Show(true);
  });
  Show(false);
}

void ScrollRectBarHider::OnDisable() {
  moves.End();
  Show(false);
}

void ScrollRectBarHider::OnLateUpdate() {
  constexpr double restSeconds = 1;
  // Unscaled time, like that of the fades, so that the bars also go away while the game's time
  // stands still.
  if (visible && FrameTime::Unscaled() - lastActivityTime > restSeconds) Show(false);
}

void ScrollRectBarHider::Show(bool toShow) {
  visible = toShow;
  for (int i = 0; i < 2; ++i) {
    if (!bars[i] || bars[i]->Alpha() == float(toShow)) continue;
    // Ends a fade that may still run the other way, so that two don't work on the same bar.
    fades[i].Kill();
    fades[i] = Tween::Fade(*bars[i], toShow ? 1 : 0, toShow ? 0.15f : 0.45f).SetUnscaled();
  }
}
