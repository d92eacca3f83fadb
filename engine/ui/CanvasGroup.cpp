/*
 * Works out how the groups above an element combine, and refreshes the controls below a group when
 * its rule for using them changes. Alpha is multiplied up the tree, while the yes-or-no rules need
 * the consent of each group up to the first that ignores its parents.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"

namespace {

template <class Test>
bool AllAllow(const SceneObject& object, Test test) {
  for (const SceneObject* at = &object; at; at = at->Parent()) {
    auto* group = at->Find<CanvasGroup>();
    if (!group || !group->IsEnabled()) continue;
    // A group that ignores its parents is still asked itself before the climb ends.
    if (!test(*group)) return false;
    if (group->IgnoresParentGroups()) return true;
  }
  return true;
}

}  // namespace

float CanvasGroup::TotalAlpha() const {
  SceneObject* above = Object().Parent();
  // A disabled group counts as 1 and can't cut off those above. Enabled, 0.5 within 0.5 gives
  // 0.25.
  auto* group = (ignoreParentGroups && IsEnabled()) || !above ? nullptr : above->FindInParents<CanvasGroup>();
  return (IsEnabled() ? alpha : 1) * (group ? group->TotalAlpha() : 1);
}

bool CanvasGroup::IsInteractable(const SceneObject& object) { return AllAllow(object, std::mem_fn(&CanvasGroup::Interactable)); }
bool CanvasGroup::Blocks(const SceneObject& object) { return AllAllow(object, std::mem_fn(&CanvasGroup::BlocksRaycasts)); }

void CanvasGroup::SetInteractable(bool to) {
  if (std::exchange(interactable, to) != to) ShowInControls();
}

void CanvasGroup::SetIgnoreParentGroups(bool to) {
  if (std::exchange(ignoreParentGroups, to) != to) ShowInControls();
}

void CanvasGroup::ShowInControls() {
  for (auto* control : Object().FindAllInChildren<Selectable>(false)) control->RefreshState();
}

void CanvasGroup::OnEnable() {
  Canvas::ContentChanged(RectTransform::Of(Object()));
  // A group that allows use changes nothing for its controls by coming or going.
  if (!interactable) ShowInControls();
}

void CanvasGroup::OnDisable() { OnEnable(); }
