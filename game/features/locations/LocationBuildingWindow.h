#pragma once
#include <unordered_set>

#include "engine/draw/Camera.h"
#include "game/base/Vector2i.h"
#include "game/city/loading/LocationBuildingData.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/BaseWindow.h"

class Entity;
class Image;

// Shows a building where it stands, in another location, while it is built, waits for its quest or gets a new look. A camera of its own
// looks at a copy of the place, far above the map.
class LocationBuildingWindow : public DataWindow<LocationBuildingData> {
 public:
  static constexpr const char* TEMPLATE_PATH = LocationBuildingData::TEMPLATE_PATH;

  void Init(Data data) override;
  void OnClose() override { Clear(); }
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", WindowTitle, Required);
    f("view", RenderImage, Required);
    f("loader", Loader, Required);
    f("arrow", Arrow, Required);
    f("goButton", GoButton, Required);
    f("goText", GoButtonText, Required);
    f("buildingButton", BuildingButton, Required);
  }

 private:
  Routine Show();
  bool IsElsewhere() const;
  void ShowNeighbours();
  void MakeCamera();
  void WireButtons();
  void PointAtBuilding();
  void Travel();
  void StartQuestHolder();
  void ShowSkins();
  void Clear();

  static constexpr float height = 10'000;  // above the map, and above any veil over it

  Data data;
  std::vector<Ref<Entity>> entities;  // shown here and nowhere else
  std::unordered_set<Vector2i> cells;
  Ref<SceneObject> background, expansionGo;
  Ref<::Camera> Camera;
  Subscription buildStep;
  Ref<LocalizationComponent> WindowTitle, GoButtonText;
  Ref<Image> RenderImage;
  Ref<SceneObject> Loader, Arrow;
  Ref<Button> GoButton, BuildingButton;
};
