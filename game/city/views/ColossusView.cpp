/*
 * The mother and her child are shown as a model chosen by quest and building step. ColossusView
 * names the model and ColossusRenderer fetches it; when it arrives, the view sorts the figures and
 * hides the child if it is away. Culling then switches the animations on and off. The state of the
 * child is kept in the view, as each new model brings new figures.
 */
#include "game/city/views/ColossusView.h"

#include "engine/animate/AnimationStates.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/IQuests.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/rules/Ids.h"

ColossusRenderer::~ColossusRenderer() {
  auto maps = MapController::Instance();
  // The map or its culling may be gone before this renderer, so each is checked.
  if (maps && maps->Map && maps->Map->Culling) maps->Map->Culling->RemoveFromCulling(*this);
}

void ColossusRenderer::UpdateView(const std::string& model, bool visible) {
  constexpr const char* COLOSSUS_PATH = "Prefabs/Custom/Excavations/SuperColossus/";
  // The same model is fetched again only after a failure.
  if (std::exchange(shown, model) == model && !hasFailed) return;
  Fetch(COLOSSUS_PATH + model, visible, {this, &ColossusRenderer::OnArrival});
}

void ColossusRenderer::OnArrival(SceneObject* made) {
  if (!made) return LoadingFailed(shown);
  made->name = shown;
  momColossus = made->Child("momColossus");
  kidColossus = made->Child("kidColossus");
  auto moving = made->FindAllInChildren<AnimationStates>();
  animations.assign(moving.begin(), moving.end());
  Show(*made);
  auto& map = *MapController::Instance()->Map;
  // It may still be listed from the model before, so it is taken out first and never listed twice.
  // A preview stays out of the list.
  map.Culling->RemoveFromCulling(*this);
  if (!map.IsInPreview(Entity)) map.Culling->AddToCulling(*this);
}

// When a window uncovers the map, all are told that they can be seen, near and far.
void ColossusRenderer::OnCullingVisible(bool isInView) {
  bool isSeen = isInView && MapController::Instance()->Map->Culling->CheckIsInVision(*this);
  for (auto& each : animations) {
    if (each) each->SetEnabled(isSeen);
  }
}

// Nobody here knows what a friend has been told. His building says enough.
ColossusView::ColossusView(EntityBehaviour& behaviour) : EntityView(behaviour) {
  constexpr int questholderId = QuestId::COLOSSUS_QUEST_HOLDER;
  auto& quests = IQuests::Current();
  isStarted = entity.IsFriend || quests.IsQuestActive(questholderId) || quests.CanActivateQuestHolder(questholderId);
  quests.OnNewQuestHolder.On(&*watching, [this](int questId) {
    // Only the first sign of this quest redraws her; by then isStarted is true and Model gives
    // another name.
    if (questId != questholderId || std::exchange(isStarted, true)) return;
    UpdateView(MoveEntityAction::None, true);
  });
  OnPictureArrived.On(&*watching, [this] { OnFamilyArrived(); });
}

std::string ColossusView::Model() const {
  constexpr int last = 6;  // they say thanks, and go home when she is finished
  int step = dynamic_cast<const BuildingEntity&>(entity).CurrentBuildStepNumber();
  // Before the quest the model is 0. Afterwards step 0 gives 1, step 2 gives 3, and from step 5 on
  // it stays at 6.
  return "SuperColossusStep" + std::to_string(isStarted ? std::min(step + 1, last) : 0);
}

void ColossusView::MakeBuilding(bool visible) { Family().UpdateView(Model(), visible); }

// The new figures know neither the sorting nor whether the child is away, so both are applied
// again.
void ColossusView::OnFamilyArrived() {
  UpdateSortingOrder();
  SetChildAway(isChildAway);
}

void ColossusView::SetChildAway(bool to) {
  // This is kept even if there is no child yet, for OnFamilyArrived to use.
  isChildAway = to;
  if (auto& child = Family().kidColossus) child->SetActive(!isChildAway);
}

// Each figure lies over all houses around it.
void ColossusView::UpdateSortingOrder() {
  constexpr int COLOSSUS_ORDER = 31000;  // above the highway and its cars
  SetSorting(LayerOf(sceneObject), COLOSSUS_ORDER);
  for (auto& figure : {Family().momColossus, Family().kidColossus}) {
    if (!figure) continue;
    auto layer = LayerOf(*figure);
    for (auto* part : figure->FindAllInChildren<::Renderer>()) part->SetSorting(layer, COLOSSUS_ORDER);
  }
}

SortingLayers ColossusView::LayerOf(const SceneObject& figure) const {
  Vector2 ground(MapUtils::MakePixelsFromIsometric(entity.IsometricData->Position()));
  // Taking this off brings a figure back to its place on the map: with the ground at 100 and the
  // building at 1100, a figure at 1130 counts as 130. Each figure is judged by its own place, so
  // mother and child may get different layers.
  float yPivotForLocationBuildingWindow = behaviour.Object().transform.Position().y - ground.y;  // it shows her far above the map
  Vector2 place = Vector2(figure.transform.Position()) - Vector2(0, yPivotForLocationBuildingWindow);
  auto houses = MapSortingData::GetOrder(MapUtils::MakeIsometricFromPixels(place), entity.Location);
  return houses < SortingLayers::delimiter_a ? SortingLayers::delimiter_a : SortingLayers::delimiter_b;
}
