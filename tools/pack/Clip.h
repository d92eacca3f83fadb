#pragma once
#include "engine/files/Bundle.h"
#include "tools/art/Recipe.h"

// An animation drawn frame by frame: its page "NAME_tex", its clip "NAME" and the template "NAME_pref" that plays it. The
// other names of the recipe have templates of their own, which play the same clip.
struct ClipDrawing {
  std::string name;
  Recipe recipe;
  Facing facing = Facing::sw;
};
std::vector<Bundle::Asset> MakeClip(const ClipDrawing& drawing);
