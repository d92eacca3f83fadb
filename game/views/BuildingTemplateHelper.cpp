#include "game/views/BuildingTemplateHelper.h"

#include "game/assets/ResourcesManager.h"

void BuildingTemplateHelper::PCArray::SetPaths(PolygonCollider& collider) const {
  Collider::Paths paths;
  for (auto& path : mas) paths.push_back(path.array);
  collider.SetPaths(std::move(paths));
}

void BuildingTemplateHelper::OnCreate() {
  auto& resources = *ResourcesManager::Instance();
  // All pictures of one page share a material, so that a street is drawn in one go.
  auto material = resources.MaterialsHash->GetMaterial(MaterialName(), Mirror);
  if (!material->GetTexture("_MainTex")) material->Set("_MainTex", resources.TryLoadAsset<Texture>(MainTexture, true));
  MeshRenderer->SetSharedMaterial(material);
  if (Mesh) MeshRenderer->SetMesh(Mesh);
  if (PolygonCollider2D) PCArrayInternal.SetPaths(*PolygonCollider2D);
}
