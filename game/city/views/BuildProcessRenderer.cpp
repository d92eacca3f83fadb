/*
 * The mesh of a building site is picked by footprint, height, direction and step, loaded in the
 * background, and then made into a child object with its outline. UpdateView and SetDirection both
 * lead to Load, which asks for the mesh, and Show builds the object when it arrives. Requests are
 * numbered, so a late answer can't replace a newer picture.
 */
#include "game/city/views/BuildProcessRenderer.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/city/entities/Entity.h"
#include "game/city/views/PCArray.h"

void BuildProcessRenderer::UpdateView(BuildStepNumber buildStepNumber) {
  // The direction is compared too, as the entity may have turned since the last call. Before the
  // first call buildStep is empty, so that one always loads.
  if (buildStep == buildStepNumber && direction == Entity.Direction()) return;
  buildStep = buildStepNumber;
  direction = Entity.Direction();
  Load(buildStepNumber.CurrentBuildStep);
}

void BuildProcessRenderer::SetDirection(Direction to) {
  PlacementRenderer.UpdateSize();
  // Without a step there is nothing to draw yet; UpdateView will load with the direction of the
  // entity.
  if (std::exchange(direction, to) != to && buildStep) Load(buildStep->CurrentBuildStep);
}

// "building_3_2_sw_x2" is the site of a house of 3 by 2 cells that faces south-west; square ones look the same from all
// sides. A step that has no picture shows the one before.
void BuildProcessRenderer::Load(int step) {
  Vector2i size = Entity.Data->mapData.size;
  std::string name =
      fmt::format("building_{}_{}{}{}_x2", size.x, size.y, Entity.Data->viewData.buildingViewType == BuildingViewType::tall ? "_tall" : "",
                  size.x == size.y ? "" : DirectionExt::To_Str(direction));
  std::string folder = "Entities/build_process/" + name;
  name += "_frame";
  auto& resources = *ResourcesManager::Instance();
  // If only frames 0 and 1 exist, step 3 goes down to 1. If not even frame 0 exists, this is
  // reported and the load is still tried.
  auto isDrawn = [&](int step) { return resources.IsAssetExist(fmt::format("{}/{}{}", folder, name, step)); };
  while (step > 0 && !isDrawn(step)) --step;
  if (!isDrawn(step)) Report::Error("Missing build process mesh: " + name);
  name += std::to_string(step);
  auto onLoaded = [this, request = NextRequest(), folder, name](const Asset<Json>& mesh) {
    if (mesh && IsLatest(request)) Show(folder, name, *mesh);  // else the whole location has been called off
  };
  resources.Entities.LoadAssetAsync<Json>(folder + "/" + name, Callback<Asset<Json>>(this, onLoaded), true);
  ShowLoading();
}

void BuildProcessRenderer::Show(const std::string& folder, const std::string& name, const Json& mesh) {
  auto& resources = *ResourcesManager::Instance();
  auto material = resources.TryLoadAsset<Material>("Entities/build_process/build_process_material", true);
  // The page is put in only while the material has none.
  if (!material->GetTexture("_MainTex")) {
    material->Set("_MainTex", resources.TryLoadAsset<Texture>("Entities/build_process/build_process_new_x1_png", true));
  }
  SceneObject& made = Parent().AddChild("view");
  auto& renderer = made.Add<MeshRenderer>();
  auto& outline = made.Add<PolygonCollider>();
  std::shared_ptr<const Mesh> shape;
  ReadOwnJson(mesh, shape, Path{nullptr, name});
  renderer.SetMesh(std::move(shape));
  renderer.SetSharedMaterial(std::move(material));
  if (auto stored = resources.TryLoadAsset<Json>(folder + "/Paths/" + name, true)) {
    PCArray paths;
    ReadJson(*stored, paths);
    paths.SetPaths(outline);
  } else {
    // The site is shown all the same, but its outline gets no paths.
    Report::Error("no PolygonCollider2D paths for " + name);
  }
  Take(&made, &renderer, &outline);
}
