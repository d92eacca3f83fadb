/*
 * Builds materials at the start from textures. MaterialAssigner does it at once from its saved
 * sprites. FrameAnimCanvasHelper loads the pages of an animation one after another: LoadPage()
 * fetches the picture, LoadAlpha() its alpha if that exists, and Add() makes the material and
 * either asks for the next page or hands all of them to the animation and shows the object.
 */
#include "game/unused/MaterialAssigner.h"

#include "engine/scene/SceneObject.h"
#include "game/assets/Consts.h"
#include "game/assets/ResourcesManager.h"
#include "game/assets/ShadersController.h"

void MaterialAssigner::OnStart() {
  auto* renderer = Object().Find<Renderer>();
  // Without a first texture the renderer is left just as it was, not even enabled.
  if (!renderer || !SavedTexture0) return;
  renderer->SetEnabled(true);
  auto material = std::make_shared<Material>(SavedShader);
  material->Set(Consts::MAIN_TEXTURE, SavedTexture0->texture);
  if (SavedTexture1) material->Set(SecondaryProperty, SavedTexture1->texture);
  renderer->SetSharedMaterial(std::move(material));
}

void FrameAnimCanvasHelper::OnStart() {
  auto* animation = Object().Find<FrameAnimation>();
  // This check comes before the object is hidden, since without a clip no loading would follow to
  // show it again.
  if (!animation || !animation->Clip()) return;
  Object().SetActive(false);
  LoadPage(1);
}

std::string FrameAnimCanvasHelper::NameOf(int page) const { return page == 1 ? Name() : fmt::format("{}_{}", Name(), page); }

void FrameAnimCanvasHelper::LoadPage(int page) {
  Callback<Asset<Texture>> arrived(this, [this, page](const Asset<Texture>& texture) { LoadAlpha(page, texture); });
  ResourcesManager::Instance()->LoadAssetAsync<Texture>(NameOf(page) + std::string(Consts::TEXTUER_ENDING), std::move(arrived));
}

void FrameAnimCanvasHelper::LoadAlpha(int page, std::shared_ptr<Texture> texture) {
  std::string name = NameOf(page) + std::string(Consts::ALPHA_ENDING);
  // A missing alpha picture is a normal case: the null makes Add() choose the other shader.
  if (!ResourcesManager::Instance()->IsAssetExist(name)) return Add(std::move(texture), nullptr);
  // The lambda holds the texture, which keeps it alive while its alpha loads.
  Callback<Asset<Texture>> arrived(this, [this, texture](const Asset<Texture>& alpha) { Add(texture, alpha); });
  ResourcesManager::Instance()->LoadAssetAsync<Texture>(name, std::move(arrived));
}

void FrameAnimCanvasHelper::Add(std::shared_ptr<Texture> texture, std::shared_ptr<Texture> alpha) {
  auto material = std::make_shared<Material>(alpha ? ShadersController::ETC1_ALPHA_SHADER_FRAME_ANIM
                                                   : ShadersController::ETC1_ALPHA_SHADER_FRAME_ANIM_MIRROR);
  material->Set(Consts::MAIN_TEXTURE, std::move(texture));
  if (alpha) material->Set(Consts::ALPHA_TEXTURE, std::move(alpha));
  mat.push_back(std::move(material));

  auto* animation = Object().Find<FrameAnimation>();
  // The next page is requested after this one is stored, so the order in `mat` is the page order
  // whatever the loading times. With 1 of 3 pages stored, page 2 is next.
  if (int(mat.size()) < animation->Clip()->pages) return LoadPage(int(mat.size()) + 1);
  animation->SetMaterials(mat);
  Object().SetActive(true);
}
