#pragma once
#include "game/city/views/EntityRenderer.h"

// Draws what looks the same from all sides: its picture has a name of its own.
class TemplateMeshRenderer : public EntityRenderer {
 public:
  using EntityRenderer::EntityRenderer;
  // The suffix tells how a road joins its neighbours.
  void UpdateView(const std::string& modelPrefix, const std::string& model, bool visible, const std::string& smartConectionDir = "");
  void SetDirection(Direction) override {}

 private:
  void Load(const std::string& name, const std::string& suffix, bool visible);

  std::string shown;
};

class RoadsMeshRenderer : public TemplateMeshRenderer {
  using TemplateMeshRenderer::TemplateMeshRenderer;
};

class ObstacleRenderer : public TemplateMeshRenderer {
  using TemplateMeshRenderer::TemplateMeshRenderer;
};
