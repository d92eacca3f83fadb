#include "game/views/EntityRenderer.h"

#include "game/assets/ResourcesManager.h"
#include "game/entities/Entity.h"
#include "game/map/MapUtils.h"
#include "game/shell/Report.h"
#include "game/views/BuildingTemplateHelper.h"
#include "game/views/ResMapping.h"

void EntityRenderer::Show(Picture wanted, bool isVisible) {
  direction = wanted.hasDirection ? entity.Direction() : Direction::none;
  if (wanted == picture && viewChild) return;
  picture = std::move(wanted);
  visible = isVisible || visible;
  Load(false);
}

void EntityRenderer::SetDirection(Direction to) {
  if (!picture.hasDirection || to == direction) return;
  direction = to;
  Load(false);
}

void EntityRenderer::Load(bool isFallback) {
  std::string name = picture.prefix + picture.model;
  if (picture.hasDirection) name += ResMapping::GetBuildingStepDirection(picture.model, picture.step, isFallback ? Direction::se : direction);
  name += isFallback && !picture.hasDirection ? "_se" : picture.suffix;
  uint64_t request = ++lastRequest;
  auto onLoaded = [this, request, isFallback](SceneObject* made) { OnLoaded(request, isFallback, made); };
  ResourcesManager::Instance()->Entities.TryInstantiateTemplateAsync(name + "_pref", parent.Get(), Callback<SceneObject*>(this, onLoaded), true,
                                                                     visible ? Priority::Normal : Priority::Low);
}

void EntityRenderer::OnLoaded(uint64_t request, bool isFallback, SceneObject* made) {
  if (request != lastRequest) {
    if (made) made->Destroy();
    return;
  }
  if (!made && !isFallback) return Load(true);
  if (!made) return Report::Error("failed to instantiate the picture of " + entity.Data->ToString());

  if (viewChild) viewChild->Destroy();
  viewChild = made;
  // Fences stand on the edge of their cell.
  if (entity.Data->mapData.smartConnectionId == EntityMapData::SmartConnectionType::Fence) {
    made->transform.SetLocalPosition(Vector2(0, -MapUtils::TileHalfSizeY));
  }
  mesh = made->FindInChildren<Renderer>();
  collider = made->FindInChildren<::Collider>();
  Refresh();
}

void EntityRenderer::Refresh() {
  if (!mesh) return;
  mesh->SetSorting(layer, order);
  mesh->SetColor({color.r * brightness, color.g * brightness, color.b * brightness, color.a});
  mesh->SetEnabled(visible);
}

void EntityRenderer::SetSorting(SortingLayers newLayer, int newOrder) {
  layer = newLayer;
  order = newOrder;
  Refresh();
}

void EntityRenderer::SetColor(Color to) {
  color = to;
  Refresh();
}

void EntityRenderer::SetBrightness(float to) {
  brightness = to;
  Refresh();
}

void EntityRenderer::SetAlpha(float to) {
  color.a = to;
  Refresh();
}

void EntityRenderer::SetVisible(bool to) {
  visible = to;
  Refresh();
}
