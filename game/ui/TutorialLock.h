#pragma once
#include "engine/ui/CanvasGroup.h"

// Takes an element and all below it out of the player's hands, but for the children that it is told to spare.
class TutorialLock {
 public:
  enum class Type {
    Raycast,      // controls look as ever, and touches go through them
    Interactable  // controls look disabled
  };

  TutorialLock(SceneObject& root, Type type);
  TutorialLock(const TutorialLock&) = delete;
  ~TutorialLock() { UnlockAll(); }

  void UnlockChild(SceneObject& child);
  void UnlockAll();

 private:
  struct Spared {
    Ref<CanvasGroup> group;
    bool ignoredParents;  // before
  };

  void SetLock(CanvasGroup& group, bool lock) const;

  Type type;
  Ref<CanvasGroup> rootCanvasGroup;
  std::vector<Spared> unlockedChildren;
};

// The one lock that somebody holds over his own part of the interface.
class TutorialLockHelper {
 public:
  explicit TutorialLockHelper(const Component& root) : root(root) {}

  void LockAll() { LockAllExcept({}); }
  void LockAllExcept(const std::vector<SceneObject*>& children);
  void UnlockAll() { tutorialLock = nullptr; }

 private:
  const Component& root;
  std::unique_ptr<TutorialLock> tutorialLock;
};
