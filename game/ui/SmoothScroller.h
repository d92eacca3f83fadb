#pragma once
#include "engine/base/Streams.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"

// Lets a scroll view glide to a place or, step by step, to the next of its elements. A drag ends the glide.
class TwoDirectionsSmoothScroller : public Component {
 public:
  enum class ScrollDirection { Backward, Forward };
  // The element that stands nearest to the start of the view, and its neighbours. Each may be missing.
  struct ScrollState {
    RectTransform *previous = nullptr, *current = nullptr, *next = nullptr;
    float offset = 0;  // of the current one from its place
  };

  static TwoDirectionsSmoothScroller& Create(ScrollView& scrollRect, float smoothScrollDuration, Axis axis);
  void Init(ScrollView& scrollRect, float smoothScrollDuration, Axis axis);

  void SmoothScrollTo(float normalizedPosition);
  void SmoothScrollTo(const RectTransform& item);
  void SmoothScrollTo(int index);
  void SmoothScrollToTop() { SmoothScrollTo(1.f); }
  void SmoothScrollContent(ScrollDirection direction);
  void StopSmoothScroll() { gliding.Stop(); }
  bool IsCanSmoothScroll(ScrollDirection direction) const;
  ScrollState GetScrollState() const;
  float Padding() const;

 private:
  static constexpr float NormalizedPositionEpsilon = 0.001f;

  Routine Glide(float target);

  Ref<ScrollView> scrollRect;
  float duration = 0;
  Axis axis = Axis::Horizontal;
  Running gliding;
};

// Makes pages of the elements of the scroll view beside it: a quick drag turns one, a slow one settles on the nearest.
class HorizontalSwipeRect : public Component {
 public:
  Stream<int> CurrentItemChangeObservable() const { return currentItemChangeSubject; }
  RectTransform* Content() const { return scrollRect->Content(); }
  void SmoothScrollTo(int index);

  void OnCreate() override;
  void OnUpdate() override;

 private:
  static constexpr float MIN_SWIPE_VELOCITY_UNITS = 284;

  void Settle();

  Ref<ScrollView> scrollRect;
  Ref<TwoDirectionsSmoothScroller> scroller;
  Ref<RectTransform> oldPreviousItem, oldNextItem;  // when the drag began
  bool wasDragging = false;
  Subject<int> currentItemChangeSubject;
};
