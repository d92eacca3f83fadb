#pragma once
#include <unordered_set>

#include "game/assets/AssetType.h"
#include "game/base/Singleton.h"
#include "game/city/map/EditModeApplicable.h"
#include "game/city/map/MapSortingData.h"

// A kind of road that highways are made of. All its pieces share one material, so that they turn translucent together.
class HighWayProto : public IEditModeApplicable {
 public:
  explicit HighWayProto(const std::string& name);

  void Place(SceneObject& parent, Vector2i cell, Vector2 scale, Vector2 pivot, SortingLayers layer) const;
  void ApplyEditMode(EditMode mode, bool apply) override;

 private:
  Asset<SceneObject> asset;
  std::shared_ptr<Material> mat;
};

// Keeps the kinds of road from the first highway on.
class HighWayAdministrator : public Singleton<HighWayAdministrator> {
 public:
  HighWayProto ProtoDef{"roaddef"}, ProtoColumn{"roaddefcolumn"};
};

// Two locations have a highway along their edge.
class HighWayManager {
 public:
  // A preview of a location shows only the pieces on `availablePositions`.
  void Init(const std::string& location, SceneObject& parent, Vector2 pivot = Vector2(0),
            const std::unordered_set<Vector2i>* availablePositions = nullptr);
  SceneObject* Highway() const { return highway.Get(); }  // the last one that was built for the map

 private:
  Ref<SceneObject> highway;
};
