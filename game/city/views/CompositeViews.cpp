/*
 * Some buildings need more than one picture, because their parts must be sorted apart or change on
 * their own. The shared base keeps the additional renderers in step with the main one in
 * visibility and alpha, and removes them together. Stations, bridges and gates add their parts
 * once the building is finished and again when the model changes, while farms replace their crop
 * as it grows. LinerView has no parts, but swaps its model and animation when the ship is done.
 */
#include "game/city/views/CompositeViews.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/states/ProductionLootState.h"
#include "game/city/entities/states/ProductionState.h"
#include "game/profile/Player.h"

namespace {

// A cast to a reference throws if the entity is no building, so this is for views of buildings
// only.
int CurrentStep(const Entity& entity) { return dynamic_cast<const BuildingEntity&>(entity).CurrentBuildStepNumber(); }

// A location without an entry draws the road with the station itself.
std::optional<std::pair<SortingLayers, int>> RoadOrderIn(const std::string& location) {
  if (location == "def") return {{SortingLayers::delimiter_b, 24000}};
  if (location == "valley") return {{SortingLayers::delimiter_2, -15000}};
  return {};
}

}  // namespace

void EntityViewWithMultipleRenderers::SetVisible(bool to) {
  EntityView::SetVisible(to);
  for (auto& part : additionalRenderers) part->SetVisible(to);
}

void EntityViewWithMultipleRenderers::SetAlpha(float to) {
  EntityView::SetAlpha(to);
  for (auto& part : additionalRenderers) part->SetAlpha(to);
}

EntityRenderer& EntityViewWithMultipleRenderers::AddRenderer(const EntityChildrenMeshesRenderer::Picture& picture, bool visible,
                                                             Place place) {
  auto& part = *additionalRenderers.emplace_back(std::make_unique<EntityChildrenMeshesRenderer>(entity, sceneObject, nullptr));
  // The part takes over place, alpha and visibility before its picture is asked for, so it can't
  // show up with other values than the main one.
  part.SetSorting(place.layer, place.order);
  part.SetAlpha(Renderer().GetColor().a);
  part.SetVisible(Renderer().IsVisible());
  part.UpdateView(picture, visible);
  return part;
}

void EntityViewWithMultipleRenderers::RemoveRenderers() {
  // The list is emptied before the parts are destroyed, so nothing that runs meanwhile finds a
  // part that is half gone. Retire then takes over each of them.
  for (auto& part : std::exchange(additionalRenderers, {})) {
    part->Destroy();
    Retire(std::move(part));
  }
}

bool EntityViewWithMultipleRenderers::NeedsParts() {
  // Asking has an effect: the model is noted and the old parts are removed, so a caller that gets
  // true has to add the new ones. An unfinished building returns before its model is noted, and so
  // gets its parts at the first update after the end.
  if (!dynamic_cast<BuildingEntity&>(entity).IsBuildingFinished() || std::exchange(modelOfParts, Model()) == Model()) return false;
  RemoveRenderers();
  return true;
}

EntityViewWithMultipleRenderers::Place EntityViewWithMultipleRenderers::PlaceOf(Vector2i shift) const {
  auto& place = *entity.IsometricData;
  // The shift changes only the order within the layer. The layer comes from the true position, and
  // the picture isn't moved.
  return {MapSortingData::GetOrder(place.Position(), entity.Location),
          MapSortingData::GetSortingOrder(place.Position() + shift, entity.Data->mapData.size, entity.Direction())};
}

void EntityViewWithMultipleRenderers::DestroyEntityView() {
  RemoveRenderers();
  EntityWithBorder::DestroyEntityView();
}

FarmView::FarmView(EntityBehaviour& behaviour) : EntityViewWithMultipleRenderers(behaviour) {
  entity.OnEntityStateChanged.On(&*watching, [this](const Ref<EntityState>& state) { ShowCrop(state.Get()); });
}

void FarmView::UpdateView(MoveEntityAction entityAction, bool visible) {
  EntityView::UpdateView(entityAction, visible);
  ShowCrop(entity.State());
}

void FarmView::SetSorting(SortingLayers layer, int order) {
  EntityView::SetSorting(layer, order);
  // The crop lies one above its field, here as in SetStage.
  for (auto& crop : additionalRenderers) crop->SetSorting(layer, order + 1);
}

void FarmView::DestroyEntityView() {
  // Otherwise the timer would go on for a field that has been taken down.
  if (timer) timer->Cancel();
  EntityViewWithMultipleRenderers::DestroyEntityView();
}

// All stages but the last take the same time. The last one waits to be harvested.
FarmView::Crop FarmView::CropOf(const Production& production, Duration timeLeft) {
  // With 5 progressFrames the last stage is 3. If growing takes 90 minutes, each stage before it
  // takes 30; with 50 minutes left, 40 have passed, so it is stage 1 and the next comes in 60 - 40
  // = 20 minutes. With 2 frames or fewer there is only stage 0.
  int last = production.progressFrames - 2;
  if (last <= 0) return {0};
  auto whole = std::chrono::duration_cast<Duration>(production.time), each = whole / last;
  int stage = std::clamp(int((whole - timeLeft) / each), 0, last);
  return {stage, stage < last ? each * (stage + 1) - (whole - timeLeft) : Duration(0)};
}

void FarmView::ShowCrop(EntityState* state) {
  auto& productions = entity.Data->buildingData->productions;
  if (auto* growing = dynamic_cast<ProductionState*>(state)) {
    Duration left = growing->Timer()->TimeLeft();
    // Time has run out but the state hasn't changed yet, so the crop stays as it is.
    if (left < Duration(0)) return;
    auto& production = productions.at(growing->CurrentProductionId());
    return SetStage(production, CropOf(production, left));
  }
  // In any state but growing the old crop goes. Only a ripe one is then drawn, at its last stage.
  if (timer) timer->Cancel();
  RemoveRenderers();
  if (auto* ripe = dynamic_cast<ProductionLootState*>(state)) {
    auto& production = productions.at(ripe->ProductionId());
    SetStage(production, {std::max(production.progressFrames - 2, 0)});
  }
}

void FarmView::SetStage(const Production& production, Crop crop) {
  // Growing comes here straight from ShowCrop, so the old timer and crop have to be cleared here
  // too. A production without growAnimation ends with a bare field.
  if (timer) timer->Cancel();
  RemoveRenderers();
  if (production.growAnimation.empty()) return;
  BuildStepNumber step{crop.stage, production.progressFrames - 2};
  AddRenderer({.model = production.growAnimation, .step = step, .ignoreDirection = true}, true, {SortingLayerName(), SortingOrder() + 1});
  if (crop.untilNext <= Duration(0)) return;
  Callback<> next(&*watching, [this] { ShowCrop(entity.State()); });
  // The extra second puts the call safely past the change. ShowCrop works the stage out anew from
  // the time left, and a call slightly too early would find the old one.
  timer = Player::Timers().MakeTimer(crop.untilNext + std::chrono::seconds(1), next);
}

void RoadStationEntityView::UpdateView(MoveEntityAction entityAction, bool visible) {
  EntityView::UpdateView(entityAction, visible);
  if (!NeedsParts()) return;
  int step = CurrentStep(entity) + 1;
  // A fixed order is used where the location has one; elsewhere the road is sorted by the
  // station's own cell.
  auto order = RoadOrderIn(entity.Location);
  AddRenderer({.model = Model(), .step = BuildStepNumber{step, step}}, visible,
              order ? Place{order->first, order->second} : PlaceOf({0, 0}));
}

void BrigeEntityView::UpdateView(MoveEntityAction entityAction, bool visible) {
  EntityView::UpdateView(entityAction, visible);
  if (!NeedsParts()) return;
  // Steps 4 and 5 are the two parts of the bridge, sorted as if they stood two cells to either
  // side of it. The main picture keeps its fixed place in the Road layer.
  AddRenderer({.model = Model(), .step = BuildStepNumber{4, 6}}, visible, PlaceOf({0, 2}));
  AddRenderer({.model = Model(), .step = BuildStepNumber{5, 6}}, visible, PlaceOf({0, -2}));
}

void BrigeEntityView::UpdateSortingOrder() { SetSorting(SortingLayers::Road, 100); }

void GateEntityView::UpdateView(MoveEntityAction entityAction, bool visible) {
  EntityView::UpdateView(entityAction, visible);
  if (!NeedsParts()) return;
  int step = CurrentStep(entity);
  std::string name = Model() + ResMapping::GetBuildingStepDirection(Model(), step + 1, entity.Direction()) + "_pref";
  // Not every model has this part. NeedsParts has noted the model by now, so it isn't looked for
  // again until the model changes.
  if (!ResourcesManager::Instance()->IsAssetExist(name)) return;
  AddRenderer({.model = Model(), .step = BuildStepNumber{step + 1, step + 3}}, visible, PlaceOf({0, 2}));
}

void GateEntityView::UpdateSortingOrder() {
  // The gate is ordered as if it stood three cells away on both axes, but in the layer of its real
  // cell.
  auto [layer, order] = PlaceOf({-3, -3});
  SetSorting(layer, order);
}

bool LinerView::IsFinished() const {
  auto* ship = dynamic_cast<const BuildingEntity*>(&entity);
  // An entity that is no building counts as finished.
  return !ship || ship->IsBuildingFinished();
}

std::string LinerView::Model() const {
  auto& looks = *entity.Data->userData;
  return IsFinished() ? looks.baseModel : looks.alternateModel;
}

void LinerView::MakeChildrenMeshes(std::optional<BuildStepNumber> step, bool visible, const std::string& smartConectionDir) {
  // A finished ship drops the step, so the base model is drawn whole and not as a stage of
  // building.
  EntityView::MakeChildrenMeshes(IsFinished() ? std::nullopt : step, visible, smartConectionDir);
}

bool LinerView::StartAnimation(EntityState* state, const StateAnimations::Loaded& onLoad) {
  // No animation is started while the ship is being prepared, and false tells the caller so.
  if (dynamic_cast<PreparingState*>(state)) return false;
  auto& looks = *entity.Data->userData;
  EntityRenderer::Anim anim{.model = IsFinished() ? looks.baseAnimModel : looks.alternateAnimModel};
  Renderer().MakeAnim(anim, onLoad);
  return true;
}
