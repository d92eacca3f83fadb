/*
 * Loads the picture of an entity and keeps its look. Show and SetDirection choose what to load; a
 * template or a building site then arrives later and is handed to Take, which replaces the old
 * picture. Sorting, color and visibility are kept here, so they can be set before anything has
 * loaded and carry over to each new picture.
 */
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
  // Show can make the picture visible but never hides it; that is left to SetVisible.
  visible = isVisible || visible;
  Load(false);
}

void EntityRenderer::SetDirection(Direction to) {
  // A picture without directions looks the same after a turn, so nothing is loaded.
  if (!picture.hasDirection || to == direction) return;
  direction = to;
  Load(false);
}

void EntityRenderer::Load(bool isFallback) {
  if (picture.isSite) return LoadSite();
  std::string name = picture.prefix + picture.model;
  if (picture.hasDirection) name += ResMapping::GetBuildingStepDirection(picture.model, picture.step, isFallback ? Direction::se : direction);
  // The fallback of a picture without directions swaps its suffix for "_se": with no prefix, model
  // "well" and suffix "_old", "well_old_pref" is tried first and "well_se_pref" next. One with
  // directions keeps its suffix and takes the south-east part instead.
  name += isFallback && !picture.hasDirection ? "_se" : picture.suffix;
  // Each load takes a new number, here and in LoadSite, so that an answer which comes after a
  // newer request is recognized as stale.
  uint64_t request = ++lastRequest;
  auto onLoaded = [this, request, isFallback](SceneObject* made) { OnLoaded(request, isFallback, made); };
  ResourcesManager::Instance()->Entities.TryInstantiateTemplateAsync(name + "_pref", parent.Get(), Callback<SceneObject*>(this, onLoaded), true,
                                                                     visible ? Priority::Normal : Priority::Low);
}

void EntityRenderer::OnLoaded(uint64_t request, bool isFallback, SceneObject* made) {
  // A late object already hangs below the parent, so it has to be destroyed, or it would stay
  // beside the right one.
  if (request != lastRequest) {
    if (made) made->Destroy();
    return;
  }
  // One second try with the fallback name; if that fails too, the error is reported and the old
  // picture stays.
  if (!made && !isFallback) return Load(true);
  if (!made) return Report::Error("failed to instantiate the picture of " + entity.Data->ToString());

  // Fences stand on the edge of their cell.
  if (entity.Data->mapData.smartConnectionId == EntityMapData::SmartConnectionType::Fence) {
    made->transform.SetLocalPosition(Vector2(0, -MapUtils::TileHalfSizeY));
  }
  Take(*made);
}

void EntityRenderer::Take(SceneObject& made) {
  // The old picture goes only now that its successor is there, so there is no gap while loading.
  if (viewChild) viewChild->Destroy();
  viewChild = &made;
  mesh = made.FindInChildren<Renderer>();
  collider = made.FindInChildren<::Collider>();
  // A new object knows nothing of the sorting, color and visibility set so far.
  Refresh();
}

// "building_3_2_sw_x2" is the site of a house of 3 by 2 cells that faces south-west; square ones look the same from all sides.
void EntityRenderer::LoadSite() {
  Vector2i size = entity.Data->mapData.size;
  bool isTall = entity.Data->viewData.buildingViewType == BuildingViewType::tall;
  std::string site = fmt::format("building_{}_{}{}{}_x2", size.x, size.y, isTall ? "_tall" : "",
                                 size.x == size.y ? "" : DirectionExt::To_Str(direction));
  // A tall site of 2 by 2 without a step ends in
  // "building_2_2_tall_x2/building_2_2_tall_x2_frame0".
  std::string name = "Entities/build_process/" + site + "/" + site + "_frame" + std::to_string(picture.step.value_or(0));
  uint64_t request = ++lastRequest;
  auto onLoaded = [this, request, name](const Asset<Json>& data) {
    if (data) OnSiteLoaded(request, name, *data);
    else Report::Error("there is no building site " + name);
  };
  ResourcesManager::Instance()->Entities.LoadAssetAsync<Json>(name, Callback<Asset<Json>>(this, onLoaded), true);
}

void EntityRenderer::OnSiteLoaded(uint64_t request, const std::string& name, const Json& data) {
  // Only data has arrived, so a stale answer leaves nothing to destroy. The parent may have gone
  // during the load.
  if (request != lastRequest || !parent) return;
  auto& resources = *ResourcesManager::Instance();
  constexpr const char* page = "Entities/build_process/build_process_new_x1_png";
  auto material = resources.MaterialsHash->GetMaterial(page, true);
  // The material is shared by all sites, so the page is loaded only while it has no texture.
  if (!material->GetTexture("_MainTex")) material->Set("_MainTex", resources.TryLoadAsset<Texture>(page, true));
  SceneObject& made = parent->AddChild("Site");
  auto& renderer = made.Add<MeshRenderer>();
  std::shared_ptr<const Mesh> shape;
  ReadOwnJson(data, shape, Path{nullptr, name});
  renderer.SetMesh(shape);
  renderer.SetSharedMaterial(material);
  size_t folder = name.rfind('/');
  // The outline lies in a folder "Paths" beside the frame: "site/site_frame0" becomes
  // "site/Paths/site_frame0". Without that file the site gets no collider.
  if (auto paths = resources.TryLoadAsset<Json>(name.substr(0, folder) + "/Paths" + name.substr(folder), true)) {
    BuildingTemplateHelper::PCArray outline;
    ReadJson(*paths, outline);
    outline.SetPaths(made.Add<PolygonCollider>());
  }
  Take(made);
}

void EntityRenderer::Refresh() {
  // Before the first picture the setters only store their values; Take applies them later.
  if (!mesh) return;
  mesh->SetSorting(layer, order);
  // Brightness darkens or lightens the color but leaves the alpha alone: red 0.8 at brightness 0.5
  // gives 0.4.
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
