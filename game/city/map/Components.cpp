#include "game/city/map/Components.h"

#include "engine/scene/Template.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/BorderLine.h"
#include "game/city/map/CloudsBehaviour.h"
#include "game/city/map/Decals.h"
#include "game/city/map/ExpansionTile.h"
#include "game/city/map/MapController.h"
#include "game/city/map/SceneryLife.h"
#include "game/city/map/SnowfallController.h"
#include "game/city/placement/ActionTooltip.h"
#include "game/city/placement/InputManager.h"
#include "game/city/placement/MovingTooltip.h"
#include "game/city/placement/SimpleCamera.h"
#include "game/city/views/BuildingTemplateHelper.h"
#include "game/city/views/DecorViews.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/StateBubble.h"
#include "game/profile/ProfileController.h"

void RegisterMapComponents() {
  ComponentClass::Register<ProfileController>("ProfileController");
  ComponentClass::Register<MapController>("MapController");
  ComponentClass::Register<Map>("Map");
  ComponentClass::Register<Background>("Background");
  ComponentClass::Register<Decals>("Decals");
  ComponentClass::Register<ExpansionTile>("ExpansionTile");
  ComponentClass::Register<EditModeApplicable>("EditModeApplicable");
  ComponentClass::Register<SnowfallController>("SnowfallController");
  ComponentClass::Register<CloudsBehaviour>("CloudsBehaviour");
  ComponentClass::Register<BouyAnimation>("BouyAnimation");
  ComponentClass::Register<AnimalSort>("AnimalSort");
  ComponentClass::Register<BorderLine>("BorderLine");
  ComponentClass::Register<FriendProfileController>("FriendProfileController");
  ComponentClass::Register<CameraBehaviour>("CameraBehaviour");
  ComponentClass::Register<SimpleCamera>("SimpleCamera");
  ComponentClass::Register<EntityBehaviour>("EntityBehaviour");
  ComponentClass::Register<StateBubble>("StateBubble");
  ComponentClass::Register<MovingTooltip>("MovingTooltip")
      .Operation("OnSet", &MovingTooltip::OnSet)
      .Operation("OnClickRotate", &MovingTooltip::OnClickRotate)
      .Operation("OnClickCancel", &MovingTooltip::OnClickCancel);
  ComponentClass::Register<ActionTooltip>("ActionTooltip");
  ComponentClass::Register<InputManager>("InputManager");
  ComponentClass::Register<BuildingTemplateHelper>("BuildingTemplateHelper");
  ComponentClass::Register<FrameAnimResourceLoader>("FrameAnimResourceLoader");
  ComponentClass::Register<FrobiddenZoneView>("FrobiddenZoneView");
  ComponentClass::Register<DecorBorderView>("DecorBorderView");
  ComponentClass::Register<ProgressBar>("ProgressBar");
  ComponentClass::Register<PlaceMesh>("PlaceMesh");
}
