#pragma once
#include "engine/ui/RectTransform.h"

// A component that says what size its element would like to have. A negative value says nothing.
class LayoutSource {
 public:
  virtual void Measure(Axis) {}  // after all below it, before it is asked
  virtual float MinSize(Axis) const { return -1; }
  virtual float PreferredSize(Axis) const { return -1; }
  virtual float FlexibleSize(Axis) const { return -1; }  // its part of the room that is left
  virtual int LayoutPriority() const { return 0; }       // the highest that says something wins

 protected:
  ~LayoutSource() = default;
};

// A component that sets the size or the place of its element, or of those below it.
class LayoutController {
 public:
  virtual void Fit(Axis) {}      // its element to what was measured, before the one above is measured
  virtual void Arrange(Axis) {}  // before all below it

 protected:
  ~LayoutController() = default;
};

// Arranges what has changed, once a frame and after everything that moves.
class Layout {
 public:
  static void Changed(RectTransform& element);     // its wishes, its rectangle, or what lies in it
  static void RebuildNow(RectTransform& element);  // it and all below
  static void RebuildChanged();

  struct Sizes {
    float min = 0, preferred = 0, flexible = 0;
  };
  static Sizes SizesOf(const RectTransform& element, Axis axis);

 private:
  friend class LayoutGroup;
  friend class ContentSizeFitter;
  static void AddController(Component& controller, int count);
  static void Measure(SceneObject& object, Axis axis);
  static void Arrange(SceneObject& object, Axis axis);
};
