/*
 * A picture gets its material, mesh and outline when it is created, each only if the template
 * names it. ShowFirstFrame adds a still frame beside the picture, with a material found in the
 * same way.
 */
#include "game/city/views/BuildingTemplateHelper.h"

#include "game/assets/Consts.h"
#include "game/assets/ResourcesManager.h"

// Without a shader, "club_tex" and "club_alpha" give "n_club_texclub_alpha". A shader's name takes
// the place of the prefix.
std::string BuildingTemplateHelper::MaterialName() const {
  return (!Shader.empty() ? Shader : Mirror ? "m_" : "n_") + (MainTexture.empty() ? Name() : MainTexture) + AlphaTexture;
}

// All pictures of one page share a material, so that a street is drawn in one go.
std::shared_ptr<Material> BuildingTemplateHelper::MaterialOf(const std::string& name, bool mirror, const std::string& shader,
                                                             const std::string& mainTexture, const std::string& alphaTexture) {
  auto& resources = *ResourcesManager::Instance();
  auto material = resources.MaterialsHash->GetMaterial(name, mirror, shader);
  // A main texture shows that the material has been set up before, so its pages aren't loaded
  // again.
  if (material->GetTexture(Consts::MAIN_TEXTURE)) return material;
  material->Set(Consts::MAIN_TEXTURE, resources.TryLoadAsset<Texture>(mainTexture, true));
  if (!mirror && !alphaTexture.empty()) material->Set(Consts::ALPHA_TEXTURE, resources.TryLoadAsset<Texture>(alphaTexture, true));
  return material;
}

void BuildingTemplateHelper::OnCreate() {
  if (!MainTexture.empty()) MeshRenderer->SetSharedMaterial(MaterialOf(MaterialName(), Mirror, Shader, MainTexture, AlphaTexture));
  if (Mesh && !Mesh->triangles.empty()) MeshRenderer->SetMesh(Mesh);
  if (PCArray() && PolygonCollider2D) PCArray()->SetPaths(*PolygonCollider2D);
}

void BuildingTemplateHelper::ShowFirstFrame() {
  if (FrameAnimMainTexture.empty()) return;
  // Each call adds another object, so call it once. A frame without an alpha page counts as
  // mirrored.
  SceneObject& frame = Object().Parent()->AddChild("FirstFrameAnim");
  FFAMeshRenderer = &frame.Add<::MeshRenderer>();
  FFAMeshRenderer->SetMesh(FrameAnimMesh);
  FFAMeshRenderer->SetSharedMaterial(
      MaterialOf(FrameAnimMainTexture, FrameAnimAlphaTexture.empty(), FrameAnimShader, FrameAnimMainTexture, FrameAnimAlphaTexture));
}
