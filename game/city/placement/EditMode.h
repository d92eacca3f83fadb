#pragma once

// How the player sees the city while arranging it: with transparent houses, or with none.
enum class EditMode { HIDE_OVERLAP, HIDE_ALL };

// Whatever looks different then.
class IEditModeApplicable {
 public:
  virtual void ApplyEditMode(EditMode mode, bool apply) = 0;

 protected:
  ~IEditModeApplicable() = default;
};
