/*
 * Adds to the basic entity view what placing, haunting and joining need. The start of a move puts
 * up a border on the ground, and the end of the move takes it down again. A ghost's visibility is
 * worked out anew from what others asked for, whether it is active and whether it is still
 * leaving. Connected decor asks a grid which sides are joined, turns the answer into a suffix and
 * hands that to a renderer, again after a neighbour or its own position has changed.
 */
#include "game/city/views/DecorViews.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/GhostEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/views/Entity3DRenderer.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/TemplateMeshRenderer.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

// Its own kind counts even without a zone id. The id is tested before it is compared, so that two
// kinds that both lack one don't pass as sharing a zone.
bool EntityWithBorder::KeepsAwayFrom(const Entity& other) const {
  auto zone = entity.Data->mapData.forbiddenZoneId;
  return other.Data->id == entity.Data->id || (zone && other.Data->mapData.forbiddenZoneId == zone);
}

void EntityWithBorder::OnOnMoveActionStart(MoveEntityAction action) {
  EntityView::OnOnMoveActionStart(action);
  ShowZones();
}

void EntityWithBorder::OnActionFinished(bool applied, MoveEntityAction action) {
  EntityView::OnActionFinished(applied, action);
  HideZones();
}

void EntityWithBorder::DestroyEntityView() {
  EntityView::DestroyEntityView();
  // A view that goes in the middle of an action still has to take its border down and give the
  // others their sorting back.
  if (entity.IsometricData->Action != MoveEntityAction::None) HideZones();
}

// The others are lifted over their zones, so that the player sees what is in the way.
void EntityWithBorder::ShowZones() {
  auto& map = *MapController::Instance()->Map;
  auto& border = *ResourcesManager::Instance()->InstantiateTemplate<FrobiddenZoneView>(FrobiddenZoneView::PATH_TEMPLATE, &map.Object());
  // The wider of the two radii holds for each pair: with 2 here and 3 at the other, the zone
  // around the other is 3 cells.
  int ownRadius = entity.Data->mapData.forbiddenZoneRadius.value_or(0);
  for (Entity* other : Player::City().Entities.Values()) {
    if (other == &entity || other->Location != map.CurrentLocation->id || !other->EntityBehaviour || !KeepsAwayFrom(*other)) continue;
    other->EntityBehaviour->EntityView->SetSorting(SortingLayers::ActionLayer, 0);
    border.Add(*other, std::max(ownRadius, other->Data->mapData.forbiddenZoneRadius.value_or(0)));
  }
  // Only a border that Init accepts is remembered. One that it turns down goes at once, and
  // HideZones then has nothing to destroy.
  if (border.Init()) forbiddenRadiusBorder = &border;
  else border.Object().Destroy();
}

void EntityWithBorder::HideZones() {
  // No test for itself or for the location here, unlike in ShowZones: each one of the kind that
  // has a behaviour gets its usual order back.
  for (Entity* other : Player::City().Entities.Values()) {
    if (other->EntityBehaviour && KeepsAwayFrom(*other)) other->EntityBehaviour->EntityView->UpdateSortingOrder();
  }
  if (forbiddenRadiusBorder) forbiddenRadiusBorder->Object().Destroy();
}

void DecorEntityView::OnOnMoveActionStart(MoveEntityAction action) {
  EntityView::OnOnMoveActionStart(action);
  auto& bonus = entity.Data->decorData->bonusData;
  bonusRadiusBorder = ResourcesManager::Instance()->InstantiateTemplate<DecorBorderView>(DecorBorderView::PATH_TEMPLATE, &sceneObject);
  // Without a bonus the radius is 0, and Add then leaves the set of cells empty.
  bonusRadiusBorder->Add(entity, bonus ? bonus->radius : 0);
  bonusRadiusBorder->Init();
}

void DecorEntityView::OnActionFinished(bool applied, MoveEntityAction action) {
  EntityView::OnActionFinished(applied, action);
  if (bonusRadiusBorder) bonusRadiusBorder->Object().Destroy();
}

// The cast throws for anything but a ghost, so this view may only be made for one, as MakeView
// sees to.
GhostEntity& GhostEntityView::Ghost() const { return dynamic_cast<GhostEntity&>(entity); }

// The wish is kept apart from the result, so that the ghost's own changes can be applied later by
// calling this again with isShown.
void GhostEntityView::SetVisible(bool to) {
  isShown = to;
  EntityView::SetVisible(isShown && (Ghost().IsActive() || isLeaving));
}

bool GhostEntityView::CanBeTouched() const { return EntityView::CanBeTouched() && Ghost().IsActive(); }

// It floats, so it is a scene of its own.
void GhostEntityView::MakeChildrenMeshes(std::optional<BuildStepNumber> step, bool visible, const std::string&) {
  RendererOf<Entity3DRenderer>().UpdateView(Model() + "_scene", step, visible);
  // The new picture came with the caller's visibility; this hides it again if the ghost is at
  // home.
  SetVisible(isShown);
}

bool GhostEntityView::StartAnimation(EntityState*, const StateAnimations::Loaded&) {
  // The exchange stores the new state and yields the old one, so Leave runs only on the step from
  // out to home: true then false starts it, false then false doesn't.
  if (std::exchange(isOut, Ghost().IsActive()) && !isOut) Leave();
  SetVisible(isShown);
  CheckCollider();
  return false;
}

void GhostEntityView::Leave() {
  constexpr float seconds = 1.2f, rise = 90;
  // Set before StartAnimation calls SetVisible, or the inactive ghost would vanish before it could
  // rise.
  isLeaving = true;
  Vector2 ground(sceneObject.transform.LocalPosition());
  // Takes the share of the way that is done: at 0.5 the ghost is 45 above the ground and half
  // transparent.
  auto show = [this, ground](float gone) {
    sceneObject.transform.SetLocalPosition(ground + Vector2(0, rise * gone));
    SetAlpha(1 - gone);
  };
  Tween::Value<float>(0, 1, seconds, show).BindTo(&*watching).OnComplete([this, show] {
    // Visibility is settled before place and alpha are reset, otherwise the ghost would appear
    // once more on the ground. If it has become active again meanwhile, it stays visible.
    isLeaving = false;
    SetVisible(isShown);
    show(0);
  });
}

ConnectedDecorEntityView::ConnectedDecorEntityView(EntityBehaviour& behaviour) : DecorEntityView(behaviour) {
  entity.IsometricData->SetDirection(Direction::none);  // the picture itself knows where it leads
  entity.NeighbourChangedObservable.On(&*watching, [this](const Ref<Entity>&) {
    if (!IsOfRow()) EntityView::UpdateView(MoveEntityAction::None, true);  // the row draws its pieces itself
  });
  // Another cell has other neighbours, so the picture is chosen again after each change of
  // position.
  entity.IsometricData->OnPositionChanged.On(&*watching, [this](bool) { EntityView::UpdateView(MoveEntityAction::Moving, true); });
}

bool ConnectedDecorEntityView::IsOfRow() const {
  auto action = entity.IsometricData->Action;
  return action == MoveEntityAction::ContinuousPlacingCore || action == MoveEntityAction::ContinuousPlacingSub;
}

void ConnectedDecorEntityView::MakeChildrenMeshes(std::optional<BuildStepNumber>, bool visible, const std::string& smartConectionDir) {
  auto& maps = *MapController::Instance();
  // Pieces of a row look for neighbours in the grid of the placing, all others in that of the map.
  MakeChildrenMeshes(IsOfRow() ? maps.ContinuousPlacing->Grid : maps.Map->Grid, visible, smartConectionDir);
}

void ConnectedDecorEntityView::MakeChildrenMeshes(const Grid& grid, bool visible, const std::string& smartConectionDir) {
  // Needs a connection id; MakeView picks this class only for decor that has one.
  auto type = *entity.Data->mapData.smartConnectionId;
  // The sides are always added in the order ne, nw, se, sw, and the keys in SuffixOf rely on it.
  // Neighbours at sw and ne give "_ne_sw", which a road turns into "_sw_ne"; a key written the
  // other way round would never be found.
  std::string sides;
  if (grid.CheckYRoad(entity, true)) sides += "_ne";
  if (grid.CheckXRoad(entity, true)) sides += "_nw";
  if (grid.CheckXRoad(entity, false)) sides += "_se";
  if (grid.CheckYRoad(entity, false)) sides += "_sw";
  std::string suffix = smartConectionDir + SuffixOf(type, sides);
  // A fence is drawn by the ordinary renderer, without a build step; the other types go to the one
  // for roads.
  if (type == EntityMapData::SmartConnectionType::Fence) return EntityView::MakeChildrenMeshes({}, visible, suffix);
  RendererOf<RoadsMeshRenderer>().UpdateView("", Model(), visible, suffix);
}

// The names of the pictures. Those that aren't listed are named like the sides that are joined.
std::string ConnectedDecorEntityView::SuffixOf(EntityMapData::SmartConnectionType type, const std::string& sides) {
  using Suffixes = std::map<std::string, std::string, std::less<>>;
  // "_nw_se" and "_ne_se" are missing because their pictures bear the same name as the key.
  static const Suffixes roadSuffixes{{"", "_close"},
                                     {"_ne", "_t_ne"},
                                     {"_se", "_t_se"},
                                     {"_nw", "_nw_t"},
                                     {"_sw", "_sw_t"},
                                     {"_se_sw", "_sw_se"},
                                     {"_nw_sw", "_sw_nw"},
                                     {"_ne_sw", "_sw_ne"},
                                     {"_ne_nw", "_nw_ne"},
                                     {"_nw_se_sw", "_sw_nw_se"},
                                     {"_ne_nw_se", "_nw_ne_se"},
                                     {"_ne_se_sw", "_sw_ne_se"},
                                     {"_ne_nw_sw", "_sw_nw_ne"},
                                     {"_ne_nw_se_sw", "_x"}};
  // A fence has no end pieces: with one neighbour or none it takes a straight picture, so "_sw"
  // becomes "_ne_sw".
  static const Suffixes fenceSuffixes{
      {"", "_nw_se"},       {"_ne", "_ne_sw"},    {"_sw", "_ne_sw"},          {"_se", "_nw_se"},          {"_nw", "_nw_se"},
      {"_se_sw", "_sw_se"}, {"_ne_nw", "_nw_ne"}, {"_ne_nw_se", "_nw_ne_se"}, {"_ne_nw_sw", "_nw_ne_sw"}, {"_ne_nw_se_sw", "_x"}};

  auto& suffixes = type == EntityMapData::SmartConnectionType::Fence ? fenceSuffixes : roadSuffixes;
  auto found = suffixes.find(sides);
  return found == suffixes.end() ? sides : found->second;
}
