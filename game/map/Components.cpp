#include "game/map/Components.h"

#include "engine/scene/Template.h"
#include "game/map/MapController.h"
#include "game/profile/ProfileController.h"
#include "game/views/BuildingTemplateHelper.h"
#include "game/views/EntityBehaviour.h"

void RegisterMapComponents() {
  ComponentClass::Register<ProfileController>("ProfileController");
  ComponentClass::Register<MapController>("MapController");
  ComponentClass::Register<Map>("Map");
  ComponentClass::Register<Background>("Background");
  ComponentClass::Register<Decals>("Decals");
  ComponentClass::Register<ExpansionTile>("ExpansionTile");
  ComponentClass::Register<CameraBehaviour>("CameraBehaviour");
  ComponentClass::Register<EntityBehaviour>("EntityBehaviour");
  ComponentClass::Register<BuildingTemplateHelper>("BuildingTemplateHelper");
}
