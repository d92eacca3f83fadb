/*
 * Builds the pieces of a schematic plan, each a coloured ground mesh with border lines and a stamp
 * in the middle. Create clones the template and Init ties the piece to its entity, after which
 * switching the piece on or off tells the entity's view to enter or leave HIDE_ALL. UpdateShape
 * redraws from the entity's placement data, and does so only when that data differs from what was
 * drawn last.
 */
#include "game/city/placement/PlacementViewModel.h"

#include "engine/draw/LineRenderer.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapUtils.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"

namespace {

SceneObject& Make(const char* path, SceneObject& parent) {
  return ResourcesManager::Instance()->LoadAsset<SceneObject>(path, true)->CloneInto(&parent);
}

}  // namespace

// Buildings are settled first, so the connection type counts only for the rest. Whatever is
// neither building nor fence becomes a flower.
SchematicKind StampViewModel::KindOf(const Entity& entity) {
  if (entity.Data->type == EntityType::Building) return SchematicKind::house;
  bool isFence = entity.Data->mapData.smartConnectionId == EntityMapData::SmartConnectionType::Fence;
  return isFence ? SchematicKind::fence : SchematicKind::flower;
}

float StampViewModel::GetScale(const Entity& entity) {
  Vector2i size = entity.IsometricData->Size();
  // The narrow side decides: 2 by 5 cells gives 0.75, 3 by 3 gives 1.
  int smaller = std::min(size.x, size.y);
  return smaller == 1 ? 0.5f : smaller == 2 ? 0.75f : 1;
}

void StampViewModel::Init(const Entity& entity) {
  Vector2i size = entity.IsometricData->Size();
  // An odd size has its middle half a cell off the entity's point: 3 by 2 cells shifts by (0.5,
  // 0).
  Place().SetLocalPosition(MapUtils::MakePixelsFromFloatIsometric(Vector2(size.x % 2, size.y % 2) * 0.5f));
  Place().SetLocalScale(Vector3(Vector2(GetScale(entity)), 1));
  std::string picture = CONTENT_PATH + std::string(NameOf(KindOf(entity))) + "_stamp";
  Object().Find<SpriteRenderer>()->SetSprite(ResourcesManager::Instance()->TryLoadAsset<Sprite>(picture, true));
}

bool PlacementViewModel::HasTemplates() {
  for (auto* path : {PLACEMENT_TEMPLATE_PATH, BORDER_TEMPLATE_PATH, STAMP_TEMPLATE_PATH}) {
    // The first missing template ends the search, so there is at most one report for each call.
    if (ResourcesManager::Instance()->TryLoadAsset<SceneObject>(path, true)) continue;
    Report::Error(std::string("The city has no plan, since there is no template ") + path);
    return false;
  }
  return true;
}

PlacementViewModel& PlacementViewModel::Create(Entity& entity, SceneObject& parent) {
  auto& piece = *Make(PLACEMENT_TEMPLATE_PATH, parent).Find<PlacementViewModel>();
  piece.Init(entity);
  return piece;
}

void PlacementViewModel::Init(Entity& shown) {
  Place().SetLocalPosition(MapUtils::MakePixelsFromIsometric(shown.IsometricData->Position()));
  Object().Find<MeshRenderer>()->SetColor(ColorOf(shown));
  Make(STAMP_TEMPLATE_PATH, Object()).Find<StampViewModel>()->Init(shown);
  // OnEnable does nothing while entity is null. What it would have done for a piece that is
  // already on is therefore done below, by UpdateShape and the last line.
  entity = &shown;
  UpdateShape();
  shown.NeighbourChangedObservable.On(this, [this](const Ref<Entity>&) {
    if (IsOn()) UpdateShape();
  });
  if (IsOn()) Enable(true);
}

Color PlacementViewModel::ColorOf(const Entity& shown) const {
  if (StampViewModel::KindOf(shown) == SchematicKind::fence) return fenceColor;
  auto& shop = shown.Data->shopData;
  auto found = colors.find(shop ? shop->shopPage : ShopPage::mapobjects);
  // An entity without shop data, or with a page that has no colour, gets the one of mapobjects.
  // That entry must be in the content, since at() throws without it.
  return found == colors.end() ? colors.at(ShopPage::mapobjects) : found->second;
}

// Neighbours may have come and gone while nobody looked.
void PlacementViewModel::OnEnable() {
  if (!entity) return;
  UpdateShape();
  Enable(true);
}
void PlacementViewModel::OnDisable() { Enable(false); }

void PlacementViewModel::Enable(bool enable) {
  // The piece can be switched off after its entity or the entity's view has gone, and then there
  // is nothing to show again.
  if (entity && entity->EntityBehaviour) entity->EntityBehaviour->EntityView->ApplyEditMode(EditMode::HIDE_ALL, enable);
}

void PlacementViewModel::UpdateShape() {
  PlacementData data = EntityPlacementUtil::GetPlacementData(*entity);
  // Before the first drawing drawn is empty and equals no data, so the first call always builds
  // the shape.
  if (drawn == data) return;
  drawn = data;
  Vector2i size = entity->IsometricData->Size();
  Object().Find<MeshRenderer>()->SetMesh(EntityPlacementUtil::CreatePlacementMesh(size, data));
  // Old lines go before new ones are made, and the exchange leaves the list empty for them.
  for (auto& border : std::exchange(borders, {})) border->Destroy();
  for (auto& line : EntityPlacementUtil::CreateOutline(size, data)) {
    SceneObject& border = Make(BORDER_TEMPLATE_PATH, Object());
    // A closed outline repeats its first point at the end: A, B, C, D, A becomes four points and
    // the flag, which draws the closing edge.
    bool isClosed = line.front() == line.back();
    if (isClosed) line.pop_back();
    border.Find<LineRenderer>()->SetPoints(std::move(line), isClosed);
    borders.push_back(&border);
  }
}
