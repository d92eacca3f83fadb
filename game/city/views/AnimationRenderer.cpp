/*
 * Brings an animation onto the map in stages: the template is loaded and cloned, then its frame
 * clip, then the textures of each page. Load starts this, and FrameAnimResourceLoader counts the
 * textures still on their way. When the last has answered, it hands the materials to the animation
 * and calls back. AnimationRenderer passes the result to its owner, the EntityRenderer, which then
 * decides when to show it. Drop clears the owner, and answers that come later check for that and
 * do nothing.
 */
#include "game/city/views/AnimationRenderer.h"

#include "engine/base/Retire.h"
#include "game/assets/Consts.h"
#include "game/assets/ResourcesManager.h"
#include "game/assets/ShadersController.h"
#include "game/base/Report.h"
#include "game/city/views/EntityRenderer.h"

void FrameAnimResourceLoader::ReloadResource(const std::string& texturePath, Callback<bool> callback) {
  whenOver = std::move(callback);
  auto onClip = [this, texturePath](const Asset<FrameClip>& loaded) {
    if (!loaded) {
      Report::Error("FrameAnimResourceLoader: wrong asset for " + texturePath);
      return whenOver(false);
    }
    Object().Find<FrameAnimation>()->SetClip(loaded);
    bool hasOwnPages = ResourcesManager::Instance()->IsAssetExist(texturePath + std::string(Consts::TEXTUER_ENDING));
    // Several models can share a clip: one with textures of its own uses those, the others use the
    // textures named after the clip.
    const std::string& name = hasOwnPages ? texturePath : clip;
    // Sized before any page is asked for, as LoadPage and its callbacks write by index.
    pages.resize(size_t(loaded->pages));
    // The loop itself holds one count, given back by the Arrived below. Otherwise textures that
    // answer at once could bring the count to zero before all pages were asked for.
    underway = 1;
    // The first page has the bare name and the second ends in "_2".
    for (size_t page = 0; page < pages.size(); ++page) LoadPage(name + (page == 0 ? "" : "_" + std::to_string(page + 1)), page);
    Arrived();
  };
  ResourcesManager::Instance()->LoadAssetAsync<FrameClip>(clip, Callback<Asset<FrameClip>>(this, onClip));
}

void FrameAnimResourceLoader::LoadPage(std::string name, size_t page) {
  auto& resources = *ResourcesManager::Instance();
  std::string alpha = name + std::string(Consts::ALPHA_ENDING);
  bool hasAlpha = resources.IsAssetExist(alpha);
  // The shader depends on whether the page has a separate alpha texture, so the material is made
  // before either texture comes.
  pages[page] = std::make_shared<Material>(hasAlpha ? ShadersController::ETC1_ALPHA_SHADER_FRAME_ANIM
                                                    : ShadersController::ETC1_ALPHA_SHADER_FRAME_ANIM_MIRROR);
  auto load = [&](const std::string& texture, std::string_view property) {
    ++underway;
    // The property is only a view, so its text must outlive the load, as the constants passed
    // below do.
    auto set = [this, page, property](const Asset<Texture>& loaded) {
      if (loaded) pages[page]->Set(property, loaded);
      // Called even if the texture failed, or the count would never reach zero and whenOver would
      // not be called.
      Arrived();
    };
    resources.LoadAssetAsync<Texture>(texture, Callback<Asset<Texture>>(this, set));
  };
  load(name + std::string(Consts::TEXTUER_ENDING), Consts::MAIN_TEXTURE);
  if (hasAlpha) load(alpha, Consts::ALPHA_TEXTURE);
}

void FrameAnimResourceLoader::Arrived() {
  if (--underway > 0) return;
  Object().Find<FrameAnimation>()->SetMaterials(pages);
  whenOver(true);
}

AnimationRenderer::Pathes AnimationRenderer::MakePathes(const std::string& animationModel, std::optional<BuildStepNumber> step,
                                                        Direction direction, bool simpleModel,
                                                        const std::optional<std::string>& stepAnimationModel) {
  // A simple model has neither sides nor steps, so one name serves for both.
  if (simpleModel) return {animationModel, animationModel};
  // The first name keeps the side asked for, the second takes the direction that ResMapping
  // returns, so the two can differ.
  std::string side(DirectionExt::To_Str(direction));
  if (!step || !stepAnimationModel)
    return {animationModel + side, animationModel + ResMapping::GetAnimationDirection(animationModel, direction)};
  // Reached only with both a building step and a model for steps; if either is lacking, the plain
  // model is used above.
  auto found = ResMapping::GetAnimationStepDirection(*stepAnimationModel, step->CurrentBuildStep, direction);
  return {*stepAnimationModel + found.step + side, *stepAnimationModel + found.step + found.direction};
}

void AnimationRenderer::Drop(std::unique_ptr<AnimationRenderer> dropped) {
  if (!dropped) return;
  // Cleared first, so that a template or clip still loading finds no owner to report to.
  dropped->owner = nullptr;
  if (dropped->animation) {
    dropped->animation->Object().SetActive(false);
    dropped->animation->Object().Destroy();
  }
  // Not deleted on the spot, because Drop may be reached from a call this renderer makes to its
  // owner, such as OnAnimationOver, and that method still has to finish.
  Retire(std::move(dropped));
}

void AnimationRenderer::Load(EntityRenderer& shownBy) {
  // Set before the request, as OnTemplate gives up without an owner.
  owner = &shownBy;
  ResourcesManager::Instance()->Animations.LoadAssetAsync<SceneObject>(pathes.path + std::string(Consts::PEFAB_ENDING),
                                                                       Callback<Asset<SceneObject>>(this, &AnimationRenderer::OnTemplate),
                                                                       true, Priority::Low);
}

void AnimationRenderer::OnTemplate(const Asset<SceneObject>& tree) {
  if (!owner) return;
  SceneObject* made = tree ? &tree->CloneInto(&owner->Parent()) : nullptr;
  animation = made ? made->Find<FrameAnimation>() : nullptr;
  auto* loader = made ? made->Find<FrameAnimResourceLoader>() : nullptr;
  if (!animation || !loader) return owner->OnAnimationLoaded(*this, false);
  // Stays hidden while its pages load, until SetVisible(true).
  made->SetActive(false);
  animation->OnCycleCompleted.On(this, &AnimationRenderer::OnCycleCompleted);
  loader->ReloadResource(pathes.texturePath, Callback<bool>(this, [this](bool canPlay) {
                           // Asked again, since Drop may have come while the pages were loading.
                           if (owner) owner->OnAnimationLoaded(*this, canPlay);
                         }));
}

void AnimationRenderer::OnCycleCompleted() {
  // Taken out before anything is called, so it runs once, may be followed by a new one set
  // meanwhile, and does not depend on what the owner does to this renderer.
  auto call = std::exchange(onComplete, {});
  if (once && owner) owner->OnAnimationOver(*this);
  call();
}

// Drawn over the picture, and over the first frame that may stand for it.
void AnimationRenderer::SetSorting(SortingLayers layer, int order) {
  // Before the template has arrived, this, SetVisible and SetColor do nothing and keep no value,
  // so the owner has to set them again after loading.
  if (animation) animation->SetSorting(layer, order + 2);
}

void AnimationRenderer::SetVisible(bool visible) {
  if (!animation) return;
  animation->Object().SetActive(visible);
  if (visible) animation->Play();
  else animation->Pause();
}

void AnimationRenderer::SetColor(Color to) {
  if (animation) animation->SetColor(to);
}

void AnimationRenderer::Replay() {
  // Only an animation that plays once and has stopped starts over; a looping or running one is
  // left alone.
  if (animation && animation->wrap == WrapMode::Once && !animation->IsPlaying()) animation->GoToAndPlay(0);
}
