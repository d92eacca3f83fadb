#include "game/city/views/ColossusView.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/views/Entity3DRenderer.h"

void ColossusView::MakeBuilding(bool visible) {
  auto& building = dynamic_cast<BuildingEntity&>(entity);
  int steps = int(building.BuildingSteps().size());
  RendererOf<Entity3DRenderer>().UpdateView(Model(), BuildStepNumber{building.CurrentBuildStepNumber(), steps}, visible);
}
