/*
 * Registers the component classes of the map by name through a static object, with nothing to call
 * by hand. Classes that aren't components, such as Culling, have no place in the list.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/map/Background.h"
#include "game/city/map/BorderLine.h"
#include "game/city/map/CloudsBehaviour.h"
#include "game/city/map/Decals.h"
#include "game/city/map/EditModeApplicable.h"
#include "game/city/map/ExpansionSelectedView.h"
#include "game/city/map/ExpansionTile.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/FrobiddenZoneView.h"
#include "game/city/map/Map.h"
#include "game/city/map/MapController.h"
#include "game/city/map/SceneryLife.h"
#include "game/city/map/Shore.h"
#include "game/city/map/SnowfallController.h"
#include "game/city/placement/CameraBehaviour.h"

// Being static, the object is private to its translation unit, so others may use the same name for
// theirs.
static const AtStart components([] {
  // Each class stands here under its own C++ name. The name is a plain string, so renaming a class
  // doesn't change it, and the compiler won't notice a difference between the two.
  ComponentClass::Register<MapController>("MapController");
  ComponentClass::Register<Map>("Map");
  ComponentClass::Register<Background>("Background");
  ComponentClass::Register<Decals>("Decals");
  ComponentClass::Register<ExpansionTile>("ExpansionTile");
  ComponentClass::Register<ExpansionSelectedView>("ExpansionSelectedView");
  ComponentClass::Register<Expansions>("Expansions");
  ComponentClass::Register<EditModeApplicable>("EditModeApplicable");
  ComponentClass::Register<Shore>("Shore");
  ComponentClass::Register<SnowfallController>("SnowfallController");
  ComponentClass::Register<CloudsBehaviour>("CloudsBehaviour");
  ComponentClass::Register<BouyAnimation>("BouyAnimation");
  ComponentClass::Register<ValleySignAnim>("ValleySignAnim");
  ComponentClass::Register<AnimalSort>("AnimalSort");
  ComponentClass::Register<BorderLine>("BorderLine");
  ComponentClass::Register<FrobiddenZoneView>("FrobiddenZoneView");
});
