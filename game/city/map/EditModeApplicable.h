#pragma once
#include <vector>

#include "engine/scene/ComponentClass.h"
#include "game/city/placement/EditMode.h"

// Makes a scene object of things that are none.
class EditModeApplicable : public Component, public IEditModeApplicable {
 public:
  void AddDelegate(IEditModeApplicable& target) { editModeDelegates.push_back(&target); }
  void ApplyEditMode(EditMode mode, bool apply) override {
    for (auto* target : editModeDelegates) target->ApplyEditMode(mode, apply);
  }

 private:
  std::vector<IEditModeApplicable*> editModeDelegates;  // live as long as the program
};
