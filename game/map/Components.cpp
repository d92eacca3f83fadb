/*
 * Pairs component classes of the map, its tooltips, its views and the player's profile with text
 * names. RegisterMapComponents is a flat list of separate calls, except that MovingTooltip chains
 * three named methods onto its entry. Register is a template over the class, so a class needs its
 * full definition included here before it can have a line.
 */
#include "game/map/Components.h"

#include "engine/scene/Template.h"
#include "game/map/BorderLine.h"
#include "game/map/CloudsBehaviour.h"
#include "game/map/Decals.h"
#include "game/map/ExpansionTile.h"
#include "game/map/MapController.h"
#include "game/map/SceneryLife.h"
#include "game/map/SnowfallController.h"
#include "game/placement/ActionTooltip.h"
#include "game/placement/InputManager.h"
#include "game/placement/MovingTooltip.h"
#include "game/placement/SimpleCamera.h"
#include "game/profile/ProfileController.h"
#include "game/social/FriendProfileController.h"
#include "game/views/BuildingTemplateHelper.h"
#include "game/views/DecorViews.h"
#include "game/views/EntityBehaviour.h"
#include "game/views/StateBubble.h"

void RegisterMapComponents() {
  // The string is plain text that the compiler doesn't compare with the class. The two are spelled
  // alike on each line here, but renaming a class leaves its string as it was, and whatever uses
  // the name depends on that string.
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
  // Each Operation ties a name to a member function and returns something to chain the next one
  // to, so all three belong to this class alone.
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
