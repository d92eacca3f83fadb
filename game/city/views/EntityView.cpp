/*
 * Ties an entity to what is seen and heard of it: changes of state, position, direction and
 * building step, and the player's actions, become a picture, a tint, a sorting order, animations
 * and sounds. Init calls UpdateView first, since it settles the renderer that the later steps work
 * on, and then Watch subscribes to the events. The kind of renderer follows from the entity's data
 * and its building step. Reveal decides whether the view is seen, from edit mode and the camera
 * together.
 */
#include "game/city/views/EntityView.h"

#include "game/assets/AudioController.h"
#include "game/assets/AudioEmitter.h"
#include "game/assets/Consts.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/map/ParticleController.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/ISelectable.h"
#include "game/city/views/BuildProcessHelper.h"
#include "game/city/views/BuildProcessRenderer.h"
#include "game/city/views/Entity3DRenderer.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityChildrenMeshesRenderer.h"
#include "game/city/views/HouseWarming.h"
#include "game/city/views/TemplateMeshRenderer.h"
#include "game/city/views/TurningLoot.h"
#include "game/city/views/ViewHelper.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

using enum MoveEntityAction;

namespace {

constexpr const char* demolishBonusBar = "Prefabs/UI/EntityUI/DemolishBonusProgressBar";  // shows what will be found

// Put on the map for the first time. Until the player agrees it shows what it will be.
bool IsNew(MoveEntityAction action) { return action == Placing || action == FromItem; }
bool IsOfChain(MoveEntityAction action) { return action == ContinuousPlacingCore || action == ContinuousPlacingSub; }

AudioClipType AmbienceOf(int entityId) {
  switch (entityId) {
    case EntityID::AIRPORT: return AudioClipType::Airport;
    case EntityID::SKI: return AudioClipType::SkiElevator;
    case EntityID::WATER_BIKE: return AudioClipType::JetSkiLoop;
    case EntityID::PORT_ID: return AudioClipType::Seaport;
    default: return AudioClipType::None;
  }
}

bool IsDoingLastStep(const Entity& entity) {
  auto* site = entity.IsFriend ? nullptr : dynamic_cast<const BuildingEntity*>(&entity);
  return site && site->HasState(EntityStateType::Preparing) && site->CurrentBuildStepNumber() == int(site->BuildingSteps().size()) - 1;
}

// The player sees his work before anybody says a word about it.
Routine ShowFinished(Ref<EntityBehaviour> house) {
  // The great moment lasts for the 0.5 and 1.6 seconds after the finish animation begins. The 4
  // seconds of smoke lie outside its block, so it has ended by then.
  constexpr double untilTheyCome = 0.5, untilAllHaveCome = 1.6, smokes = 4;
  auto& view = *house->EntityView;
  EntityTweens tweens(*house->Object().Children().at(0));
  {
    GreatMoment moment;
    if (HouseWarming::Shell shell(view.Renderer()); shell) {
      view.SetVisible(false);
      co_await shell.Close();
      // Reveal and not SetVisible(true): by now the camera may be off, or edit mode may hide the
      // house.
      view.Reveal();
      AudioController::TryPlaySound(AudioClipType::BuildingSetup);
      BuildProcessHelper::MakeStepAnim(view.Renderer(), tweens);
    }
    BuildProcessHelper::MakeFinishAnim(view.Renderer(), tweens);
    co_await Seconds(untilTheyCome);
    HouseWarming::Smoke(view.Renderer());
    HouseWarming::MoveIn(view.Renderer());
    co_await Seconds(untilAllHaveCome);
  }
  co_await Seconds(smokes);
  view.Renderer().DestroyAnim(AnimationLayer::Building_FireFolk);
}

}  // namespace

// The object needs at least one child: the first is the root that the tweens move and the sounds
// are attached to.
EntityView::EntityView(EntityBehaviour& behaviour)
    : behaviour(behaviour), entity(*behaviour.Entity), sceneObject(*behaviour.Object().Children().at(0)), entityTweens(sceneObject) {}

EntityView::~EntityView() { EndLife(); }

void EntityView::Init(MoveEntityAction entityAction, bool visible) {
  UpdateView(entityAction, visible);
  UpdateSortingOrder();
  Watch();
  SetUpAmbient();
  bool isCoolingDown = entity.HasState(EntityStateType::Building) && entity.State()->HasWorkers();
  // All others begin to move together, when their location has loaded.
  if (entityAction != None || isCoolingDown) StartAnimation(entity.State());
  if (!entity.IsFriend) StateAnimations::ShowEmergency(*renderer, entity.State());
  // The action has begun before there was a view.
  if (entity.IsometricData->Action != None) OnOnMoveActionStart(entity.IsometricData->Action);
}

void EntityView::Watch() {
  // The subscriptions below end with this object, so DestroyEntityView can cut them off together
  // by resetting it.
  Watching* until = &*watching;
  auto& place = *entity.IsometricData;
  entity.OnEntityStateChanged.On(until, [this](const Ref<EntityState>& state) { OnViewStateChange.Raise(state, &behaviour); });
  entity.OnEntityStateChanged.On(until, [this](const Ref<EntityState>& state) {
    if (!entity.IsFriend) StateAnimations::ShowEmergency(*renderer, state.Get());
    StartAnimation(state.Get());
    TurningLoot::Update(entity, state.Get());
    if (IsDoingLastStep(entity)) behaviour.Start(HouseWarming::AwaitLastStep(dynamic_cast<BuildingEntity*>(&entity)));
  });
  place.OnPositionChanged.On(until, [this](bool canBePlaced) { OnPositionChanged(canBePlaced); });
  place.OnDirectionChanged.On(until, [this](Direction to, bool canBePlaced) { OnDirectionChanged(to, canBePlaced); });
  place.OnMoveActionStart.On(until, [this](MoveEntityAction action, const Ref<EntityBehaviour>&) { OnOnMoveActionStart(action); });
  place.OnMoveActionFinish.On(
      until, [this](bool applied, MoveEntityAction action, const Ref<EntityBehaviour>&) { OnActionFinished(applied, action); });
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) building->OnBuildStepFinished.On(until, [this] { OnBuildStepFinished(); });
  entity.OnDestroyEventView.On(until, [this](const Ref<Entity>&) { DestroyEntityView(); });
  // A new picture brings its own collider, which has to be switched off again if the entity cannot
  // be touched at the moment.
  OnPictureArrived.On(until, [this] {
    if (!CanBeTouched()) CheckCollider();
  });
  auto& handler = *behaviour.InputHandler();
  handler.OnLongClickProgressEvent.On(until, [this](float progress) { OnLongClickProgress(progress); });
  handler.OnDown.On(until, [this] {
    if (entity.IsometricData->Action == None) entityTweens.Down();
  });
  handler.OnUp.On(until, [this](bool isDragging) {
    if (!isDragging) SpawnParticles();
  });
  if (auto* selectable = dynamic_cast<ISelectable*>(&handler)) {
    selectable->OnSelected.On(until, [this] { MakeBlinking(); });
    selectable->OnUnSelected.On(until, [this] { StopBlinking(); });
  }
  auto& windows = Windows();
  windows.OnCameraStop.On(until, [this] { Reveal(); });
  windows.OnCameraStart.On(until, [this] { Reveal(); });
}

void EntityView::Reveal() {
  auto ui = UIController::Instance();  // gone first when the game is left
  auto* camera = ui ? ui->MapCamera() : nullptr;
  // No interface or no camera counts as a camera that is on; edit mode can still hide the view.
  SetVisible(isEditModeVisible && (!camera || camera->IsOn()));
}

void EntityView::DestroyEntityView() {
  // First, so that no event reaches a view whose animations are being taken away.
  watching.reset();
  entityTweens.Destroy();
  DestroyAnim();
}

std::string EntityView::Model() const { return entity.SkinData() ? entity.SkinData()->model : entity.Data->viewData.model; }

void EntityView::UpdateSkin() {
  UpdateView(None, true);
  StartAnimation(entity.State());
}

// Without decor data it is a building; obstacles have a winter picture in the location `def`;
// other decor goes to MakeChildrenMeshes. The tint is checked after the picture is chosen, and
// just for an action: None leaves the colour alone.
void EntityView::UpdateView(MoveEntityAction entityAction, bool visible) {
  auto& decor = entity.Data->decorData;
  if (!decor) {
    MakeBuilding(visible);
    if (entityAction != None) CheckColorTint(entity.IsometricData->CanBePlaced());
    return;
  }
  if (decor->type == DecorType::Obstacle) {
    bool isSnowy = ProfileController::Instance()->IsWinter() && entity.Location == "def";
    return RendererOf<ObstacleRenderer>().UpdateView(isSnowy ? "Winter/" : "", Model(), visible);
  }
  MakeChildrenMeshes({}, visible);
  if (entityAction != None && !IsOfChain(entityAction)) CheckColorTint(entity.IsometricData->CanBePlaced());
}

// Chooses by view type; take three steps, counted from 0. Type none has a picture for each step:
// {1, 4} during step 1, {3, 4} when finished. Type mixed leaves steps 0 and 1 to
// BuildProcessRenderer, shows {0, 1} during step 2 and {1, 2} when finished. Other types use
// BuildProcessRenderer until the end and have no step afterwards. What is no BuildingEntity, or is
// being placed for the first time, counts as finished.
void EntityView::MakeBuilding(bool visible) {
  int steps = int(entity.Data->buildingData->buildSteps.size());
  auto type = entity.Data->viewData.buildingViewType;
  auto* building = dynamic_cast<BuildingEntity*>(&entity);
  if (building && !building->IsBuildingFinished() && !IsNew(entity.IsometricData->Action)) {
    BuildStepNumber step{building->CurrentBuildStepNumber(), steps + 1};
    if (type == BuildingViewType::none) return MakeChildrenMeshes(step, visible);
    if (type == BuildingViewType::mixed && step.CurrentBuildStep >= steps - 1) return MakeChildrenMeshes(BuildStepNumber{0, 1}, visible);
    return RendererOf<BuildProcessRenderer>().UpdateView(step);
  }
  std::optional<BuildStepNumber> finished;
  if (steps > 0 && type == BuildingViewType::none) finished = {steps, steps + 1};
  if (steps > 0 && type == BuildingViewType::mixed) finished = {1, 2};
  MakeChildrenMeshes(finished, visible);
}

void EntityView::MakeChildrenMeshes(std::optional<BuildStepNumber> step, bool visible, const std::string& smartConectionDir) {
  if (entity.Data->decorData && entity.Data->viewData.renderType == RenderType::render3d) {
    return RendererOf<Entity3DRenderer>().UpdateView(Model(), step, visible);
  }
  std::optional<int> stage;
  if (step) stage = step->CurrentBuildStep;
  bool waitsForAnim = ViewHelper::CheckWaitForAnimations(entity.Data->id);
  bool animationShowsAll = entity.Data->viewData.animationModel && ViewHelper::CheckColliderOnly(entity.Data->id, stage);
  RendererOf<EntityChildrenMeshesRenderer>().UpdateView(
      {.model = Model(), .step = step, .smartConectionDir = smartConectionDir, .colliderOnly = animationShowsAll}, visible, waitsForAnim);
  // The picture has just been told to stay hidden until an animation answers, so one is asked for
  // right here; not every caller does so afterwards.
  if (waitsForAnim) StartAnimation(entity.State());
}

void EntityView::UpdateSortingOrder() {
  using enum EntityMapData::SmartConnectionType;
  auto& place = *entity.IsometricData;
  auto layer = MapSortingData::GetOrder(place.Position(), entity.Location);
  int order = MapSortingData::GetSortingOrder(entity);
  // Pieces that connect leave here in any case, carried or not: roads and sidewalks on layers of
  // their own, others on that of their position, and a ContinuousPlacingSub piece one order
  // higher.
  if (auto joins = entity.Data->mapData.smartConnectionId) {
    if (joins == Road) layer = SortingLayers::Road;
    if (joins == Sidewalk) layer = SortingLayers::Sidewalk;
    return SetSorting(layer, place.Action == ContinuousPlacingSub ? order + 1 : order);
  }
  if (place.Action == MoveEntityAction::None) SetSorting(layer, order);
  else SetSorting(SortingLayerName(), 2);
}

void EntityView::SetActionSortingOrder() { SetSorting(SortingLayers::ActionLayer, 2); }

// A selected piece turns green with isContainingExpansionUnlocked and red without it; deselecting
// makes it white again.
void EntityView::SetSelected(bool value, bool isContainingExpansionUnlocked) {
  constexpr Color green{0.55f, 1, 0.5f, 1};
  if (value && isContainingExpansionUnlocked) renderer->SetColor(green);
  else SetColorTint(!value);
}

void EntityView::SetColorTint(bool canBePlaced) {
  constexpr Color red{1, 0.45f, 0.4f, 1};
  renderer->SetColor(canBePlaced ? Color::White : red);
}

// Pieces that are drawn or selected in a row are coloured by whoever does that.
void EntityView::CheckColorTint(bool canBePlacedHere) {
  auto action = entity.IsometricData->Action;
  if (action == None) SetColorTint(true);
  else if (!IsOfChain(action) && action != ContinuousSelecting) SetColorTint(canBePlacedHere);
}

// At rest it is sorted anew by its place. Pieces of a chain go to the UFO layer with the order
// they have, and anything else being carried stays where OnOnMoveActionStart put it.
void EntityView::OnPositionChanged(bool canBePlacedHere) {
  auto action = entity.IsometricData->Action;
  if (action == None) UpdateSortingOrder();
  else if (IsOfChain(action)) SetSorting(SortingLayers::UFO, SortingOrder());
  CheckColorTint(canBePlacedHere);
}

void EntityView::OnDirectionChanged(Direction direction, bool canBePlacedHere) {
  // Turn first: MakeAnim chooses the paths of an animation by the direction of the renderer.
  renderer->SetDirection(direction);
  StartAnimation(entity.State());
  UpdateSortingOrder();
  CheckColorTint(canBePlacedHere);
}

void EntityView::OnOnMoveActionStart(MoveEntityAction) {
  SetActionSortingOrder();
  entityTweens.MoveActionStart(*renderer);
  CheckColorTint(entity.IsometricData->CanBePlaced());
  // Land can be bought while something is being carried, which may turn a forbidden place into an
  // allowed one, so the tint is checked again then. OnActionFinished ends this.
  landBought =
      ExpansionsManager::Current()->OnExpansionUnlocked.On(this, [this](int) { CheckColorTint(entity.IsometricData->CanBePlaced()); });
  renderer->AddBigCollider();
}

// Undoes what OnOnMoveActionStart set up, then shows the outcome. A new entity that was applied
// has its picture chosen again and gets a step animation, whose end is told through
// OnWorkersAnimEnd; one from the warehouse gets just the picture. Moving sheds particles whether
// it was applied or not. After ContinuousPlacingCore the sorting is left as it is.
void EntityView::OnActionFinished(bool applied, MoveEntityAction action) {
  landBought.End();
  entityTweens.ActionFinished();
  renderer->RemoveBigCollider();
  renderer->SetBrightness(1);
  if (action == Moving) SpawnParticles();
  if (applied && (IsNew(action) || action == MovingFromWarehouse)) UpdateView(action, true);
  if (applied && IsNew(action)) {
    BuildProcessHelper::MakeStepAnim(*renderer, entityTweens, Callback<>(this, [this] { behaviour.Start(TellWorkersEnd()); }));
  }
  if (action != ContinuousPlacingCore) UpdateSortingOrder();
  CheckColorTint(true);
}

// Trees lose some leaves; most things have nothing to lose.
void EntityView::SpawnParticles() {
  Vector2 place(behaviour.Object().transform.Position());
  if (auto particles = ParticleController::Instance()) particles->Spawn(Model(), {int(place.x), int(place.y)});
}

// A frame later: where there is no dust to wait for, nobody would have had the time to listen.
Routine EntityView::TellWorkersEnd() {
  co_await NextFrame();
  OnWorkersAnimEnd.Raise();
}

// Unfinished buildings stay silent. OnBuildStepFinished calls this again, so the sound starts once
// the last step is done.
void EntityView::SetUpAmbient() {
  auto* building = dynamic_cast<BuildingEntity*>(&entity);
  if (!building || !building->IsBuildingFinished()) return;
  int id = building->Data->id;
  AudioClipType type = AmbienceOf(id);
  if (type != AudioClipType::None) AudioEmitter::CreateAndAttach(sceneObject).Loop(type);
  else if (id == EntityID::NESSY_ID) AudioEmitter::CreateAndAttach(sceneObject).LoopWithInterval(AudioClipType::LochnessRoar, 4, 0);
}

void EntityView::OnBuildStepFinished() {
  // The picture is brought up to date even if the location is not active; just the show after it
  // is left out then.
  UpdateView(None, true);
  SetUpAmbient();
  renderer->DestroyAnim(AnimationLayer::WorkAnim);
  renderer->DestroyAnim(AnimationLayer::Building_FireFolk);
  if (!behaviour.Object().IsActiveInTree()) return;  // nobody sees a location that is being left
  // A cast to a reference throws for anything but a building, and Watch subscribes this handler
  // for buildings alone.
  bool isFinished = dynamic_cast<BuildingEntity&>(entity).IsBuildingFinished();
  if (isFinished) behaviour.Start(ShowFinished(&behaviour));
  else if (!IsNew(entity.IsometricData->Action)) BuildProcessHelper::MakeStepAnim(*renderer, entityTweens);
}

bool EntityView::StartAnimation(EntityState* state, const StateAnimations::Loaded& onLoad) {
  return StateAnimations::Start(*renderer, state, onLoad);
}

void EntityView::RestartAnimation() {
  // This clears every layer, so an emergency has to be shown again as well.
  renderer->DestroyAnim();
  if (!entity.IsFriend) StateAnimations::ShowEmergency(*renderer, entity.State());
  StartAnimation(entity.State());
}

void EntityView::EnableColliderByCloudsManager(bool enabled) {
  // Remembered beyond the collider at hand, which goes when its picture is replaced.
  isUnderClouds = !enabled;
  CheckCollider();
  OnCloudsMoved.Raise();
}

void EntityView::CheckCollider() {
  if (Collider()) Collider()->SetEnabled(CanBeTouched());
}

bool EntityView::PlacementColliderEquals(const ::Collider* collider) const {
  if (EntityEditModeController::RequirementsMet(*entity.Data)) return renderer->PlacementRenderer.ColliderEquals(collider);
  // Without the null check an entity that has no collider would match a touch that hit none.
  return collider && collider == renderer->Collider();
}

// HIDE_ALL takes the picture away and makes the placement touchable in its stead; other modes show
// the placement and draw the picture with AlphaInEditMode. The call with `false` undoes either,
// and listeners are told last, when the new state is in place.
void EntityView::ApplyEditMode(EditMode mode, bool apply) {
  if (!entity.EntityBehaviour) return;
  if (mode == EditMode::HIDE_ALL) {
    renderer->PlacementRenderer.EnableCollider(apply);
    isEditModeVisible = !apply;
    Reveal();
  } else {
    renderer->PlacementRenderer.ShowPlacement(apply);
    SetAlpha(apply ? Consts::AlphaInEditMode : 1);
  }
  isEditModeApplied = apply;
  OnEditModeApplied.Raise(apply);
}

void EntityView::OnLongClickProgress(float progress) {
  if (MapController::Instance()->Map->IsFriend) return;
  // A bar that is on its way out is not used again; a new one takes its place. Its kind is settled
  // here: an obstacle with finds gets the one that shows them.
  if (!progressBar || progressBar->IsGoing()) {
    auto* obstacle = dynamic_cast<const ObstacleEntity*>(&entity);
    bool hasFinds = obstacle && !obstacle->DestroyBonus.empty();
    auto* path = hasFinds ? demolishBonusBar : ProgressBar::TEMPLATE_PATH;
    progressBar = ResourcesManager::Instance()->InstantiateTemplate<ProgressBar>(path, &behaviour.Object());
    progressBar->Init();
  }
  progressBar->SetProgress(progress);
}
