#pragma once
#include <map>

#include "engine/animate/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"

// The data of a list: how many rows there are, and what each looks like.
class IListAdapter {
 public:
  virtual int Length() const = 0;
  virtual Vector2 ItemSize() const = 0;  // of every row
  // The view of this item: the old one with new content, or another.
  virtual SceneObject& GetView(int index, SceneObject* viewToRecycle) = 0;
  virtual void ReleaseView(SceneObject& view) = 0;

 protected:
  ~IListAdapter() = default;
};

// A list of any length. Only the rows near the visible part exist; one that leaves at one end comes back at the other with the next
// item. The content needs a horizontal or a vertical layout group.
//
//   list->Reuse(adapter, 0);   when the window opens; the adapter lives until Clear()
//   list->SetContentDirty();   when the data has changed
class ExtListView : public ScrollView {
 public:
  static constexpr int INVISIBLE_ITEMS_COUNT_HALF = 2;

  struct State {
    int Index = 0;  // the first item that is wholly in sight
    int Begin = 0, End = -1;
    Vector2 ContentPosition{0};

    bool IsEmpty() const { return End == -1; }
  };

  Event<> OnSetupItems;  // its rows stand around an index that was asked for

  void Reuse(IListAdapter& listAdapter, int index);
  void Reuse(IListAdapter& listAdapter, const std::optional<State>& state);
  void ImmediateScrollTo(int index);
  void ScrollToCenter(int item);  // glides there, if the item has a row
  void SetContentDirty() { RequestStateChange(GetState()); }
  void RequestStateChange(const State& state);  // with the next late update
  void Clear();

  State GetState() const;
  const std::optional<State>& RequestedState() const { return requestedState; }
  int Index() const { return index; }
  SceneObject* GetItem(int item) const;  // null while it has no row
  std::vector<SceneObject*> Items() const;
  bool IsCanScroll() const;
  Vector2 NormalizedPosition() override;  // among all items, also those without a row

  using ScrollView::SetNormalizedPosition;
  void SetNormalizedPosition(float, Axis) override {}  // the bars only show where the list is
  void OnLateUpdate() override;

 protected:
  void UpdateScrollbars(Vector2 offset) override;

 private:
  bool IsRow() const;  // else a column
  int MainAxis() const { return IsRow() ? 0 : 1; }
  float Pitch() const;
  void SetupItems(int around, const std::optional<State>& before);
  void ReturnTo(const State& before);
  void InitIndexes(int around);
  SceneObject& Bind(int item, SceneObject* recycled);
  void CenterOn(SceneObject& row);
  void Recycle();
  void MoveRow(int from, int to);
  Vector2 WayWithout(int rows) const;
  void ChangePosition(Vector2 by);  // neither a drag nor the inertia feels it
  Rect BoundsOf(const SceneObject& row) const;
  Rect WholeContent() const;  // with the rows that don't exist

  IListAdapter* adapter = nullptr;
  std::map<int, Ref<SceneObject>> items;
  int index = 0, begin = 0, end = -1;
  std::optional<State> requestedState;
  Tween scrollTweener;
};

// Keeps the place of a list while its tab is closed, also when items come and go meanwhile.
class SmartScrollSaver {
 public:
  SmartScrollSaver(IListAdapter& adapter, ExtListView& listView) : adapter(adapter), listView(listView) {}

  void ApplyStateAndAttachToListView();
  void SaveStateAndDetachFromListView();
  void NotifyItemAdded(int index);  // the adapter knows it already
  void NotifyItemRemoved(int index);
  ExtListView::State GetState() const;

 private:
  void Shift(int index, int by);
  void RequestStateChange(const ExtListView::State& state);

  IListAdapter& adapter;
  ExtListView& listView;
  std::optional<ExtListView::State> savedState;
};

// Makes a short list as small as its content, and keeps it from scrolling.
class ExtListViewConstrainer : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("listView", ListView, Required);
    f("horizontal", isHorizontal);
    f("max", constrainMax);
    f("standardSize", sizeMaskStandart, Required);
    f("hideElements", HideElements);
  }

 private:
  void Constrain();

  Ref<ExtListView> ListView;
  bool isHorizontal = false;
  int constrainMax = 3;
  Vector2 sizeMaskStandart{0};
  std::vector<Ref<SceneObject>> HideElements;  // only seen beside a long list
};

// Shows the bars of a scroll view while it moves.
class ScrollRectBarHider : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("horizontalBar", bars[0]);
    f("verticalBar", bars[1]);
  }

 private:
  void Show(bool toShow);

  Ref<CanvasGroup> bars[2];  // either may be missing
  Tween fades[2];
  double lastActivityTime = 0;
  bool visible = false;
  Subscription moves;
};
