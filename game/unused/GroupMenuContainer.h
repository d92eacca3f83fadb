#pragma once
#include <any>

#include "game/unused/PageTurner.h"

class GroupMenuContainer;
class LinearLayoutGroup;
class GridLayoutGroup;

// A button that stands for one of the things on the menu.
class GroupElement : public Component {
 public:
  virtual void Init(GroupMenuContainer& container, std::any thing);  // only once

 private:
  Ref<GroupMenuContainer> gmc;
  std::any paramenetr;
};

// A menu of buttons that turns its pages. The layout group beside it lays the buttons out; how many its parent shows at once makes the
// pages.
class GroupMenuContainer : public Component {
 public:
  void Init(const std::vector<std::any>& entities, std::function<void(const std::any&)> callBackClick);
  void InitWithoutCreating(const std::vector<SceneObject*>& buttons);
  void ElementClicked(const std::any& thing) {
    if (callBack) callBack(thing);
  }
  void Clear();

  void OnCreate() override;
  void OnChildrenChanged() override { isDirty = true; }
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("button", buttonBase);
    f("autoSpacing", autoSpacing);
    f("unequal", anywaySamePagesCount);
  }

 private:
  // On one axis: an element, the view, and what is left beside as many as it shows.
  struct Fit {
    Fit(float element, float view);
    float element, view;
    int count;  // one that is larger than the view counts as one
    float spare;
  };

  void ClearButtons();
  void CalcLayouts();
  void CalcGrid(GridLayoutGroup& grid, int count);
  void CalcLine(LinearLayoutGroup& line, const std::vector<RectTransform*>& children);
  static Vector2 SizeOf(const RectTransform& element);
  static float CalcOffset(float view, float step) { return step - (view - step * std::floor(view / step)); }

  Ref<GroupElement> buttonBase;
  bool autoSpacing = true;
  bool anywaySamePagesCount = false;  // its elements may differ in size
  std::function<void(const std::any&)> callBack;
  Ref<PageTurner> page;
  Vector2 givenSpacing{0};  // of the template, from which every layout begins
  bool isDirty = true;
  Subscription resized;
};
