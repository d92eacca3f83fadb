#pragma once
#include "engine/scene/SceneObject.h"

// Rules for an element and all below it. Groups add up: an element is as clear, as usable and as solid as all its groups allow,
// up to the first that ignores those above it.
class CanvasGroup : public Component {
 public:
  float Alpha() const { return alpha; }
  bool Interactable() const { return interactable; }  // else its controls look disabled
  bool BlocksRaycasts() const { return blocksRaycasts; }
  bool IgnoresParentGroups() const { return ignoreParentGroups; }
  void SetAlpha(float to) { alpha = to; }
  void SetInteractable(bool to);
  void SetBlocksRaycasts(bool to) { blocksRaycasts = to; }
  void SetIgnoreParentGroups(bool to);
  void SetVisible(bool to) {  // touches pass through what can't be seen
    alpha = to;
    blocksRaycasts = to;
  }

  // With the groups above.
  float TotalAlpha() const;
  static bool IsInteractable(const SceneObject& object);
  static bool Blocks(const SceneObject& object);

  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("alpha", alpha);
    f("interactable", interactable);
    f("blocksRaycasts", blocksRaycasts);
    f("ignoreParentGroups", ignoreParentGroups);
  }

 private:
  void ShowInControls();

  float alpha = 1;
  bool interactable = true, blocksRaycasts = true, ignoreParentGroups = false;
};
