#pragma once
#include "engine/draw/MeshRenderer.h"
#include "engine/input/Collider.h"
#include "game/assets/AssetLoadRequest.h"
#include "game/map/Direction.h"
#include "game/map/MapSortingData.h"

class Entity;

// Draws one entity: its picture comes from a template that is found by name, and carries colour, order and outline.
class EntityRenderer : public Living {
 public:
  // What to draw. The suffix tells how connected decor joins its neighbours.
  struct Picture {
    std::string model;
    std::string prefix;
    std::optional<int> step;
    std::string suffix;
    bool hasDirection = true;
    bool isSite = false;  // the building site of this footprint instead of the model

    bool operator==(const Picture&) const = default;
  };

  EntityRenderer(Entity& entity, SceneObject& parent) : entity(entity), parent(&parent) {}
  ~EntityRenderer() { EndLife(); }

  void Show(Picture wanted, bool visible);
  void SetDirection(Direction to);

  SortingLayers SortingLayerName() const { return layer; }
  int SortingOrder() const { return order; }
  void SetSorting(SortingLayers newLayer, int newOrder);
  void SetColor(Color to);
  void SetBrightness(float to);
  void SetAlpha(float to);
  void SetVisible(bool to);
  bool IsVisible() const { return visible; }
  bool IsLoaded() const { return bool(viewChild); }
  ::Collider* Collider() const { return collider.Get(); }

 private:
  void Load(bool isFallback);
  void OnLoaded(uint64_t request, bool isFallback, SceneObject* made);
  void LoadSite();
  void OnSiteLoaded(uint64_t request, const std::string& name, const Json& mesh);
  void Take(SceneObject& made);
  void Refresh();

  Entity& entity;
  Ref<SceneObject> parent;
  Picture picture;
  Direction direction = Direction::none;
  uint64_t lastRequest = 0;  // only the latest picture may replace the current one
  Ref<SceneObject> viewChild;
  Ref<Renderer> mesh;
  Ref<::Collider> collider;
  SortingLayers layer = SortingLayers::Default;
  int order = 0;
  Color color{1, 1, 1, 1};
  float brightness = 1;
  bool visible = true;
};
