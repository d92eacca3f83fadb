/*
 * Connects the expedition features to the rest of the game. Steps of the profile load create their
 * controllers and then start the expeditions, while a separate start-up block registers their
 * components and windows by name. A small adapter lets tutorials and stories ask about the
 * explorer through an interface, without knowing the character class behind it.
 */
#include "game/base/AtStart.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/features/locations/ExpeditionCharacter.h"
#include "game/features/locations/ExpeditionEnergyWindow.h"
#include "game/features/locations/ExpeditionFreeEnergyButton.h"
#include "game/features/locations/ExpeditionHUD.h"
#include "game/features/locations/ExpeditionsController.h"
#include "game/features/locations/ExpeditionsMap.h"
#include "game/features/locations/LocationBuildingWindow.h"
#include "game/features/locations/LocationCurseController.h"
#include "game/features/locations/LocationTooltips.h"
#include "game/features/locations/MapWindow.h"
#include "game/features/locations/ZoneManager.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

namespace {

// The explorer as tutorials and stories know him.
class ExplorerOfTheMap : public IExplorer {
 public:
  // Creating the adapter is enough to make it the current explorer, so the load step below does
  // nothing more with it.
  ExplorerOfTheMap() { current = this; }

  // The character is looked up anew at each call, so the adapter may exist before it and outlast
  // it. Without one the answers are null, an empty id or cell (0, 0).
  SceneObject* Object() const override { return Explorer() ? &Explorer()->Object() : nullptr; }
  std::string CharacterId() const override { return Explorer() ? Explorer()->CharacterId() : ""; }
  Vector2i Cell() const override { return Explorer() ? Explorer()->Cell() : Vector2i(); }
  Vector2i NextCellTo(const Entity& target) const override { return Explorer() ? Explorer()->NextCellTo(target) : Vector2i(); }
  Entity* NextOnTheWayTo(const Entity& target) const override { return Explorer() ? Explorer()->NextOnTheWayTo(target) : nullptr; }
  bool CanReach(const Entity& target) const override {
    // The character isn't asked here. Where no zone manager exists, every target counts as
    // reachable.
    return !ZoneManager::Current() || ZoneManager::Current()->CanClickOnMapObject(target);
  }

 private:
  static ExpeditionCharacter* Explorer() { return ExpeditionCharacter::Current(); }
};

}  // namespace

// These objects are made per profile load, and Init waits for a step of its own.
static const StepOf<ProfileLoad> expeditions("expeditions", [](ProfileLoad& load) {
  load.Make<ExpeditionsController>();
  load.Make<ExplorerOfTheMap>();
  load.Make<LocationCurseController>();
});
// This uses the controller that the step above creates, so it must run after it.
static const StepOf<ProfileLoad> start("start of the expeditions", [](ProfileLoad&) { ExpeditionsController::Instance()->Init(); });

// The names are plain strings, independent of the C++ ones. Renaming a class or method here
// doesn't change the name it is registered under, and whatever refers to that name relies on it
// staying the same.
static const AtStart components([] {
  ComponentClass::Register<ExpeditionCharacter>("ExpeditionCharacter");
  ComponentClass::Register<ValleyCurseObject>("ValleyCurseObject");
  ComponentClass::Register<ExpeditionHUD>("ExpeditionHUD")
      .Extends<HudBehaviour>()
      .Operation("OpenExpeditionEnergyWindow", &ExpeditionHUD::OpenExpeditionEnergyWindow)
      .Operation("OnHomeClick", &ExpeditionHUD::OnHomeClick);
  ComponentClass::Register<ExpeditionFreeEnergyButton>("ExpeditionFreeEnergyButton");
  ComponentClass::Register<FreeEnergyMark>("FreeEnergyMark");
  ComponentClass::Register<ExpeditionEnergyItem>("ExpeditionEnergyItem");
  RegisterWindow<ExpeditionEnergyWindow>("ExpeditionEnergyWindow");

  ComponentClass::Register<LocationElement>("LocationElement");
  ComponentClass::Register<ComingSoonElement>("ComingSoonElement").Operation("OnClick", &ComingSoonElement::OnClick);
  ComponentClass::Register<UnlockTooltip>("UnlockTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<QuestTooltip>("QuestTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<ExpeditionsMap>("ExpeditionsMap");
  ComponentClass::Register<ExpeditionUIItem>("ExpeditionUIItem");
  ComponentClass::Register<ExpeditionMapTooltip>("ExpeditionMapTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<ExpeditionMapLocationItem>("ExpeditionMapLocationItem");
  RegisterWindow<LocationBuildingWindow>("LocationBuildingWindow");
  RegisterWindow<MapWindow>("MapWindow").Operation("OpenCashBank", &MapWindow::OpenCashBank);
});
