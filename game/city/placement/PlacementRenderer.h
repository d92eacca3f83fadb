#pragma once
#include "engine/draw/MeshRenderer.h"
#include "engine/input/Collider.h"
#include "game/base/Vector2i.h"

class Entity;

// The cells under an entity: a checkerboard while the player arranges the city, or a frame of tiles that stands for a
// picture that is on its way. The checkerboard goes before the frame. It becomes part of the scene when it is first needed.
class PlacementRenderer {
 public:
  static constexpr const char* LOADINGMAT = "Sprite/Map/Loading/LoadingMat";
  static constexpr const char* PLACEMENTMAT = "Prefabs/Map/Grid/GridEditModeMaterial";

  PlacementRenderer(const Entity& entity, SceneObject& viewGO);

  // The pieces of the frame, for as long as a map is there.
  static void MakeIndexes();
  static void ClearIndexes();

  void TakeOver(const PlacementRenderer& old);  // what it has been told, by the renderer before this one

  void PreloadPlacement() const { GetOrCreatePlacementMeshFor(Size()); }
  void ShowPlacement(bool shown);
  void EnableCollider(bool enable);  // what edit mode hides can still be touched
  bool ColliderEquals(const Collider* collider) const;

  void RequestShowLoading();
  void HideLoading();
  bool IsLoadingShown() const { return showLoadingRequested && !placementShown; }

  void SetSorting(SortingLayer layer, int order);
  void SetColor(const Color& to);
  void UpdateSize();  // the entity has turned

  static std::shared_ptr<const Mesh> GetOrCreatePlacementMeshFor(Vector2i size);
  static std::shared_ptr<const Mesh> GetOrCreateLoadingMeshFor(Vector2i size);

 private:
  Vector2i Size() const;
  void ShowLoading(bool shown);
  void Show(const char* material, const std::shared_ptr<const Mesh>& mesh);
  void HideMesh();

  const Entity& entity;
  Ref<SceneObject> viewGO;
  Ref<::MeshRenderer> meshRenderer;
  Ref<::MeshCollider> meshCollider;
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  bool showLoadingRequested = false;
  bool placementShown = false;
  bool placementColliderEnabled = false;
};

// A quad that pulses, to point at a place.
class PlaceMesh : public Component {
 public:
  void Init(std::shared_ptr<Material> material, Vector2 top, Vector2 left, Vector2 right, Vector2 bottom, int order, SortingLayer layer);
  void OnUpdate() override;

 private:
  Ref<::MeshRenderer> meshRenderer;
};
