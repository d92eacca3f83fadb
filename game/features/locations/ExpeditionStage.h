#pragma once
#include "game/features/locations/ZoneManager.h"

class LocationLoad;

// What is special about the map of an expedition: its zones and its explorer. It goes when the next location begins to load.
class ExpeditionStage : public Component {
 public:
  static Routine Show(Ref<LocationLoad> load);

  void OnDestroy() override;

 private:
  void Begin(LocationLoad& load);
  Routine BringExplorer();
  Routine ChooseFirst();
  Entity* FirstToClear() const;

  std::unique_ptr<ZoneManager> zones;
  Ref<SceneObject> explorer;
  Ref<SceneObject> steps;  // from him to what he should clear first
};
