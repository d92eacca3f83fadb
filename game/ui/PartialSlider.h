#pragma once
#include "engine/ui/CanvasGroup.h"

// A bar in steps. Both rows lie on each other: the full steps over the empty ones. Each grows from the sample that it holds.
class PartialSlider : public Component {
 public:
  void SetMax(int to);
  void SetProgress(int progress);

  template <class Fields>
  void Describe(Fields& f) {
    f("backgroundItems", backgroundItems, Required);
    f("progressItems", progressItems, Required);
    f("backgroundItem", backgroundItem, Required);
    f("progressItem", progressItem, Required);
  }

 private:
  Ref<SceneObject> backgroundItems, progressItems;
  Ref<SceneObject> backgroundItem;
  Ref<CanvasGroup> progressItem;
  int maxProgress = 0;
};
