/*
 * Locks a part of the interface through the canvas group at its root, and spares single children
 * by letting their groups ignore those above them. What the children had before is kept and put
 * back on unlocking, at the latest by the destructor.
 */
#include "game/ui/TutorialLock.h"

TutorialLock::TutorialLock(SceneObject& root, Type type) : type(type), rootCanvasGroup(&root.GetOrAdd<CanvasGroup>()) {
  SetLock(*rootCanvasGroup, true);
}

void TutorialLock::SetLock(CanvasGroup& group, bool lock) const {
  if (type == Type::Raycast) group.SetBlocksRaycasts(!lock);
  else group.SetInteractable(!lock);
}

void TutorialLock::UnlockChild(SceneObject& child) {
  auto& group = child.GetOrAdd<CanvasGroup>();
  unlockedChildren.push_back({&group, group.IgnoresParentGroups()});
  group.SetIgnoreParentGroups(true);
}

// The latest first: a child that was spared twice gets back what it had at the beginning.
void TutorialLock::UnlockAll() {
  if (rootCanvasGroup) SetLock(*rootCanvasGroup, false);
  rootCanvasGroup = nullptr;
  for (; !unlockedChildren.empty(); unlockedChildren.pop_back()) {
    auto& [group, ignoredParents] = unlockedChildren.back();
    if (group) group->SetIgnoreParentGroups(ignoredParents);
  }
}

void TutorialLockHelper::LockAllExcept(const std::vector<SceneObject*>& children) {
  // The old lock has to go first: if it were only destroyed by the assignment below, it would open
  // the root that the new one has just locked.
  UnlockAll();
  tutorialLock = std::make_unique<TutorialLock>(root.Object(), TutorialLock::Type::Raycast);
  for (auto* child : children) tutorialLock->UnlockChild(*child);
}
