#pragma once
#include "engine/base/Event.h"

enum class UnselectReason {
  SelectOther,
  ClearSelection,  // a tap elsewhere
  Destroy          // it is going
};

// What stays chosen after a tap, until something else is.
class ISelectable {
 public:
  Event<> OnSelected, OnUnSelected;

  virtual bool CanBeSelected() const = 0;
  virtual void Select() = 0;
  virtual void SelectAgain() = 0;
  virtual void UnSelect(UnselectReason reason) = 0;

  virtual Living::Handle GetHandle() const = 0;  // of who implements this

 protected:
  ~ISelectable() = default;
};
