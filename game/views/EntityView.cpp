/*
 * Turns the state of an entity into what its renderer shows: picture, order, tint and brightness.
 * Init draws the entity once and then subscribes to its events, so later changes run from an event
 * through a small handler into the renderer. While a move action runs, the picture lies on the
 * action layer and blinks; the finish handler stops that and works out order and tint anew.
 * Connected decor shares all of this and replaces only the choice of picture, which it derives
 * from its neighbours.
 */
#include "game/views/EntityView.h"

#include "game/assets/AudioController.h"
#include "game/entities/BuildingEntity.h"
#include "game/map/MapController.h"
#include "game/profile/ProfileController.h"
#include "game/views/EntityBehaviour.h"

// Init is a step of its own because it calls the virtual UpdateView: from the EntityView
// constructor, connected decor would get the base version.
std::unique_ptr<EntityView> EntityView::Create(EntityBehaviour& behaviour, bool visible) {
  auto& data = *behaviour.Entity->Data;
  bool isConnected = data.type == EntityType::Decor && data.mapData.smartConnectionId;
  std::unique_ptr<EntityView> view(isConnected ? new ConnectedDecorEntityView(behaviour) : new EntityView(behaviour));
  view->Init(visible);
  return view;
}

// The behaviour's object needs a child already, since the first one becomes the parent of the
// picture. The renderer is built from entity and sceneObject, so both must stay declared before
// it.
EntityView::EntityView(EntityBehaviour& behaviour)
    : behaviour(behaviour),
      entity(*behaviour.Entity),
      sceneObject(*behaviour.Object().Children().at(0)),
      renderer(entity, sceneObject) {}

void EntityView::Init(bool visible) {
  UpdateView(visible);
  UpdateSortingOrder();
  auto& place = *entity.IsometricData;
  place.OnPositionChanged.On(this, &EntityView::OnPositionChanged);
  place.OnDirectionChanged.On(this, [this](Direction to, bool canBePlaced) {
    renderer.SetDirection(to);
    UpdateSortingOrder();
    CheckColorTint(canBePlaced);
  });
  place.OnMoveActionStart.On(this, [this](MoveEntityAction, const Ref<EntityBehaviour>&) { OnActionStart(); });
  place.OnMoveActionFinish.On(this, [this](bool applied, MoveEntityAction action, const Ref<EntityBehaviour>&) {
    OnActionFinished(applied, action);
  });
  entity.OnEntityStateChanged.On(this, [this](const Ref<EntityState>& state) { OnViewStateChange.Raise(state, &behaviour); });
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) {
    auto* audio = AudioController::Instance();
    if (audio) audio->SetupAmbient(*building, sceneObject);
    // A finished step changes both picture and ambient sound. The handler can run long after Init,
    // so it tests audio again.
    building->OnBuildStepFinished.On(this, [this, building, audio = Ref(audio)] {
      UpdateView(true);
      if (audio) audio->SetupAmbient(*building, sceneObject);
    });
  }
  // An action that began before the subscriptions above won't announce its start here, so its
  // layer, tint and blinking are set by hand.
  if (place.Action != MoveEntityAction::None) OnActionStart();
}

std::string EntityView::Model() const { return entity.Data->viewData.model; }

// Empty means a picture without a stage. A building at step 1 gives 1, but the same building gives
// nothing while its action is Placing or FromItem.
std::optional<int> EntityView::BuildStep() const {
  auto* building = dynamic_cast<BuildingEntity*>(&entity);
  if (!building || building->BuildingSteps().empty()) return {};
  auto action = entity.IsometricData->Action;
  bool isNew = action == MoveEntityAction::Placing || action == MoveEntityAction::FromItem;  // shows what it will be
  if (building->IsBuildingFinished() || isNew) return {};
  return building->CurrentBuildStepNumber();
}

void EntityView::UpdateView(bool visible) {
  bool isObstacle = entity.Data->decorData && entity.Data->decorData->type == DecorType::Obstacle;
  // Obstacles leave early: they have neither stage nor direction, and only they can get the winter
  // prefix, which needs both winter and the location "def".
  if (isObstacle) {
    bool isSnowy = ProfileController::Instance()->IsWinter() && entity.Location == "def";
    return renderer.Show({.model = Model(), .prefix = isSnowy ? "Winter/" : "", .hasDirection = false}, visible);
  }
  auto step = BuildStep();
  bool isSite = step && entity.Data->viewData.buildingViewType != BuildingViewType::none;
  renderer.Show({.model = Model(), .step = step, .isSite = isSite}, visible);
}

void EntityView::UpdateSortingOrder() {
  auto& place = *entity.IsometricData;
  // During an action the map position doesn't count: the entity gets the fixed order 2 on the
  // action layer.
  if (place.Action != MoveEntityAction::None) return renderer.SetSorting(SortingLayers::ActionLayer, 2);
  using enum EntityMapData::SmartConnectionType;
  auto layer = MapSortingData::GetOrder(place.Position(), entity.Location);
  // Roads and sidewalks replace the layer of their location, but keep the order computed for the
  // entity.
  if (entity.Data->mapData.smartConnectionId == Road) layer = SortingLayers::Road;
  if (entity.Data->mapData.smartConnectionId == Sidewalk) layer = SortingLayers::Sidewalk;
  renderer.SetSorting(layer, MapSortingData::GetSortingOrder(entity));
}

void EntityView::CheckColorTint(bool canBePlacedHere) {
  using enum MoveEntityAction;
  auto action = entity.IsometricData->Action;
  // The continuous actions leave the colour as it is. Otherwise Moving with false gives the red
  // tint, while None gives white whatever the argument.
  if (action == ContinuousPlacingCore || action == ContinuousPlacingSub || action == ContinuousSelecting) return;
  bool isRefused = action != None && !canBePlacedHere;
  renderer.SetColor(isRefused ? Color{1, 0.45f, 0.4f, 1} : Color{1, 1, 1, 1});
}

void EntityView::OnPositionChanged(bool canBePlacedHere) {
  UpdateSortingOrder();
  CheckColorTint(canBePlacedHere);
}

void EntityView::OnActionStart() {
  renderer.SetSorting(SortingLayers::ActionLayer, 2);
  CheckColorTint(entity.IsometricData->CanBePlaced());
  MakeBlinking();
}

void EntityView::OnActionFinished(bool applied, MoveEntityAction action) {
  StopBlinking();
  OnDown();
  // While an entity is being placed, BuildStep hides its stage, so an applied placing needs a new
  // picture. Moving doesn't change the stage and skips this.
  if (applied && action != MoveEntityAction::Moving) UpdateView(true);
  // Both calls read the action again: the map order returns only if it is None by now, and true
  // clears the red tint unless a continuous action is still set.
  UpdateSortingOrder();
  CheckColorTint(true);
}

void EntityView::OnDown() {
  // A quick second press starts from full size instead of a half squeezed one. The whole movement
  // takes 0.08 + 0.22 = 0.3 seconds.
  squeeze.Kill();
  sceneObject.transform.SetLocalScale(1);
  squeeze = Tween::Sequence()
                .Append(Tween::Scale(sceneObject, {1.04f, 0.94f}, 0.08f))
                .Append(Tween::Scale(sceneObject, {1, 1}, 0.22f).SetEase(Ease::OutBack));
}

void EntityView::MakeBlinking() {
  if (blinking.IsActive()) return;
  // One way takes half a second, so a full pulse from 1 to 1.35 and back takes one. It has no end
  // of its own, hence the binding to this view.
  blinking = Tween::Value<float>(1, 1.35f, 0.5f, [this](float brightness) { renderer.SetBrightness(brightness); })
                 .SetLoops(Tween::endless, Tween::Loop::Yoyo)
                 .BindTo(this);
}

void EntityView::StopBlinking() {
  blinking.Kill();
  // A tween killed halfway can leave the brightness anywhere between 1 and 1.35.
  renderer.SetBrightness(1);
}

ConnectedDecorEntityView::ConnectedDecorEntityView(EntityBehaviour& behaviour) : EntityView(behaviour) {
  entity.NeighbourChangedObservable.On(this, [this](const Ref<Entity>&) { UpdateView(true); });
}

void ConnectedDecorEntityView::UpdateView(bool visible) {
  bool isFence = entity.Data->mapData.smartConnectionId == EntityMapData::SmartConnectionType::Fence;
  // Only fences also pass on their facing; for roads and sidewalks the suffix alone tells the
  // sides apart.
  renderer.Show({.model = Model(), .suffix = SuffixOf(entity, MapController::Instance()->Map->Grid), .hasDirection = isFence}, visible);
}

// Joins the sides that have a neighbour into a key and translates it into the suffix of a picture.
// A road with neighbours at ne and sw gives "_ne_sw" and shows "_sw_ne"; a fence with the same
// neighbours has no entry and keeps "_ne_sw".
std::string ConnectedDecorEntityView::SuffixOf(const Entity& entity, const Grid& grid) {
  static const std::map<std::string, std::string, std::less<>> roadSuffixes{
      {"", "_close"},           {"_ne", "_t_ne"},         {"_se", "_t_se"},         {"_nw", "_nw_t"},
      {"_sw", "_sw_t"},         {"_se_sw", "_sw_se"},     {"_nw_sw", "_sw_nw"},     {"_ne_sw", "_sw_ne"},
      {"_ne_nw", "_nw_ne"},     {"_nw_se_sw", "_sw_nw_se"}, {"_ne_nw_se", "_nw_ne_se"}, {"_ne_se_sw", "_sw_ne_se"},
      {"_ne_nw_sw", "_sw_nw_ne"}, {"_ne_nw_se_sw", "_x"}};
  // A fence with no neighbour or just one shows a straight piece: "_ne" alone becomes "_ne_sw".
  static const std::map<std::string, std::string, std::less<>> fenceSuffixes{
      {"", "_nw_se"},       {"_ne", "_ne_sw"},           {"_sw", "_ne_sw"},           {"_se", "_nw_se"},     {"_nw", "_nw_se"},
      {"_se_sw", "_sw_se"}, {"_ne_nw", "_nw_ne"},        {"_ne_nw_se", "_nw_ne_se"},  {"_ne_nw_sw", "_nw_ne_sw"},
      {"_ne_nw_se_sw", "_x"}};

  std::string joined;
  // The keys of both tables are spelled in this order, ne, nw, se, sw. Another order here would
  // miss them.
  if (grid.CheckYRoad(entity, true)) joined += "_ne";
  if (grid.CheckXRoad(entity, true)) joined += "_nw";
  if (grid.CheckXRoad(entity, false)) joined += "_se";
  if (grid.CheckYRoad(entity, false)) joined += "_sw";
  bool isFence = entity.Data->mapData.smartConnectionId == EntityMapData::SmartConnectionType::Fence;
  auto& suffixes = isFence ? fenceSuffixes : roadSuffixes;
  auto found = suffixes.find(joined);
  return found == suffixes.end() ? joined : found->second;
}
