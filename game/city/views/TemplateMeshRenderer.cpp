/*
 * Loads a picture by prefix, model and suffix, and falls back to "_se" if that fails: road_1 with
 * the suffix _x tries road_1_x_pref, then road_1_se_pref, and only then reports a failure.
 */
#include "game/city/views/TemplateMeshRenderer.h"

void TemplateMeshRenderer::UpdateView(const std::string& modelPrefix, const std::string& model, bool visible,
                                      const std::string& smartConectionDir) {
  std::string name = modelPrefix + model;
  // A name already asked for isn't fetched again unless it failed.
  if (shown == name + smartConectionDir && !hasFailed) return;
  shown = name + smartConectionDir;
  Load(name, smartConectionDir, visible);
}

void TemplateMeshRenderer::Load(const std::string& name, const std::string& suffix, bool visible) {
  std::string path = name + suffix + "_pref";
  auto show = [this, name, suffix, visible, path](SceneObject* made) {
    if (made) Take(*made);
    else if (suffix != "_se") Load(name, "_se", visible);
    else LoadingFailed(path);
  };
  Fetch(path, visible, {this, show});
}
