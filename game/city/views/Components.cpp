/*
 * Component classes of the city's views are registered under names, in one list that is handed to
 * AtStart.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/views/AnimationRenderer.h"
#include "game/city/views/Autodrome.h"
#include "game/city/views/BuildingTemplateHelper.h"
#include "game/city/views/CitySign.h"
#include "game/city/views/DecorBorderView.h"
#include "game/city/views/Entity3DRenderer.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/HouseWarming.h"
#include "game/city/views/ProgressBar.h"

// Each name is a string of its own, and here it equals the name of its class. Renaming a class in
// code leaves the string as it was, so anything that looks a component up by name depends on the
// string and not on the class.
static const AtStart components([] {
  ComponentClass::Register<EntityBehaviour>("EntityBehaviour");
  ComponentClass::Register<BuildingTemplateHelper>("BuildingTemplateHelper");
  ComponentClass::Register<CustomMapobjectHelper>("CustomMapobjectHelper");
  ComponentClass::Register<AutodromeController>("AutodromeController");
  ComponentClass::Register<FrameAnimResourceLoader>("FrameAnimResourceLoader");
  ComponentClass::Register<DecorBorderView>("DecorBorderView");
  ComponentClass::Register<ProgressBar>("ProgressBar");
  ComponentClass::Register<NewcomersSign>("NewcomersSign");
  ComponentClass::Register<CitySignController>("CitySignController");
  ComponentClass::Register<CitySignRenderer>("CitySignRenderer");
});
