#pragma once
#include "engine/draw/MeshRenderer.h"

// One side of a frame around something on the map: an upright strip whose picture runs along it.
class BorderLine : public Component {
 public:
  // It reaches `offsetPercent` of the way from one point to the other.
  void Init(std::shared_ptr<Material> material, Vector2 pos1, Vector2 pos2, int order, SortingLayer layer, float height,
            float offsetPercent);
  Rect Bounds() const { return meshRenderer->Bounds(); }

  void OnUpdate() override;

 private:
  Ref<MeshRenderer> meshRenderer;
  float curTextureTime = 0, curTextureOffset = 0;
};
