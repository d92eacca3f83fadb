/*
 * Holds the wishes of one element for its layout and offers them, axis by axis, through
 * LayoutSource.
 */
#pragma once
#include "engine/ui/Layout.h"

// Says what an element wants, over what its picture, text or group would say.
class LayoutElement : public Component, public LayoutSource {
 public:
  // LayoutGroup::Children leaves the element out only while this component is on, so switching it
  // off brings the element back into its group.
  bool IgnoresLayout() const { return ignoreLayout; }
  Vector2 Preferred() const { return preferred; }
  void SetMin(Vector2 to);

  float MinSize(Axis axis) const override { return min[int(axis)]; }
  float PreferredSize(Axis axis) const override { return preferred[int(axis)]; }
  float FlexibleSize(Axis axis) const override { return flexible[int(axis)]; }
  int LayoutPriority() const override { return priority; }

  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("ignore", ignoreLayout);
    f("min", min);
    f("preferred", preferred);
    f("flexible", flexible);
    f("priority", priority);
  }

 private:
  void Changed();

  Vector2 min{-1}, preferred{-1}, flexible{-1};
  int priority = 1;
  bool ignoreLayout = false;
};
