#pragma once
#include "game/city/views/EntityRenderer.h"

// Draws a building site, which depends on the footprint and on how far the work has come.
class BuildProcessRenderer : public EntityRenderer {
 public:
  using EntityRenderer::EntityRenderer;
  void UpdateView(BuildStepNumber buildStepNumber);
  void SetDirection(Direction to) override;

 private:
  void Load(int step);
  void Show(const std::string& folder, const std::string& name, const Json& mesh);

  std::optional<BuildStepNumber> buildStep;
};
