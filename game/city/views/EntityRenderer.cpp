/*
 * Holds an entity's picture together with its animations and keeps them alike in colour, order and
 * visibility. A picture is asked for by Fetch, arrives later as a clone and goes through Take,
 * which swaps out the former one and applies the stored settings again. An animation asked for by
 * MakeAnim waits in loadingAnimationRenderers until OnAnimationLoaded moves it to
 * animationRendererList; GiveAnimation then answers whoever asked. With waitForAnim set the
 * picture stays hidden until such an answer comes, so a path that ends the loading has to reach
 * StopWaitingForAnim.
 */
#include "game/city/views/EntityRenderer.h"

#include <set>

#include "engine/files/Preferences.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapUtils.h"
#include "game/city/views/BuildingTemplateHelper.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"

// An animation moves before its owner. Only the glow of a new house lies behind it.
static int OrderOf(AnimationLayer layer, int order) { return layer == AnimationLayer::UnderBase ? order - 3 : order; }

EntityRenderer::EntityRenderer(::Entity& entity, SceneObject& parentViewGo, EntityRenderer* oldRenderer)
    : Entity(entity), PlacementRenderer(entity, parentViewGo), direction(entity.Direction()), parent(&parentViewGo) {
  if (oldRenderer) TakeOver(*oldRenderer);
}

EntityRenderer::~EntityRenderer() { EndLife(); }

// The picture is moved out of the old renderer before its Destroy runs, which would otherwise take
// it along. LoadingState is not carried over, so CullingBounds keeps to the entity's own estimate
// until the new renderer has a picture of its own. Of the colour just alpha passes on; tint,
// brightness and outline start afresh.
void EntityRenderer::TakeOver(EntityRenderer& old) {
  viewChild = std::exchange(old.viewChild, nullptr);
  meshRenderer = old.meshRenderer;
  parts = std::move(old.parts);
  areTinted = old.areTinted;
  collider = old.collider;
  whiteMaterial = old.whiteMaterial;
  movingCollider = old.movingCollider;
  wantsBigCollider = old.wantsBigCollider;
  animationRendererList = std::move(old.animationRendererList);
  loadingAnimationRenderers = std::move(old.loadingAnimationRenderers);
  for (auto* animations : {&animationRendererList, &loadingAnimationRenderers}) {
    for (auto& [layer, animation] : *animations) animation->SetOwner(*this);
  }
  visible = old.visible;
  PlacementRenderer.TakeOver(old.PlacementRenderer);
  SetAlpha(old.color.a);
  SetSorting(old.sortingLayerName, old.sortingOrder);
  old.Destroy();
}

void EntityRenderer::Destroy() {
  OnDestroyed.Raise();
  NextRequest();
  if (viewChild) viewChild->Destroy();
  if (oldViewChild) oldViewChild->Destroy();
  viewChild = oldViewChild = nullptr;
  meshRenderer = nullptr;
  parts.clear();
}

// With order 10 the placement gets 9, the picture 10, its still frame 11 and an UnderBase
// animation 7. Animations that are still loading are left out; OnAnimationLoaded gives them the
// order of that moment.
void EntityRenderer::SetSorting(SortingLayers layer, int order) {
  sortingLayerName = layer;
  sortingOrder = order;
  PlacementRenderer.SetSorting(layer, order - 1);
  if (meshRenderer) meshRenderer->SetSorting(layer, order);
  for (auto& part : parts) part->SetSorting(layer, order);
  if (ffaMeshRenderer) ffaMeshRenderer->SetSorting(layer, order + 1);
  for (auto& [name, animation] : animationRendererList) animation->SetSorting(layer, OrderOf(name, order));
}

void EntityRenderer::SetColor(const Color& to) {
  color = to;
  UpdateMaterial();
  for (auto& [layer, animation] : animationRendererList) animation->SetColor(color);
}

void EntityRenderer::SetBrightness(float to) {
  brightness = to;
  UpdateMaterial();
}

void EntityRenderer::SetOutLine(bool to) {
  if (std::exchange(outLine, to) != to) UpdateMaterial();
}

// A tint costs nothing: all pictures of a page keep sharing their material. Only an outlined one needs its own.
void EntityRenderer::UpdateMaterial() {
  // Brightness scales red, green and blue but not alpha: a tint of (1, 0.45, 0.4) at 1.2 is drawn
  // as (1.2, 0.54, 0.48).
  Color modified{color.r * brightness, color.g * brightness, color.b * brightness, color.a};
  PlacementRenderer.SetColor({modified.r, modified.g, modified.b, 1});
  if (ffaMeshRenderer) ffaMeshRenderer->SetColor(modified);
  for (auto& part : parts) {
    if (areTinted) part->SetColor(modified);
  }
  if (!meshRenderer) return;
  meshRenderer->SetColor(modified);
  if (!whiteMaterial) return;
  // Made at the first outline and kept until Take brings another picture. The shader is found by
  // name, so renaming one means renaming its Outline partner too.
  if (outLine && !outLineMaterial) {
    outLineMaterial = whiteMaterial->Copy();
    outLineMaterial->SetShader(Shader::Find(whiteMaterial->GetShader()->Name() + "Outline"));
  }
  auto& material = outLine ? outLineMaterial : whiteMaterial;
  if (meshRenderer->SharedMaterial() != material) meshRenderer->SetSharedMaterial(material);
}

void EntityRenderer::SetVisible(bool to) {
  if (std::exchange(visible, to) == to) return;
  if (visible) ShowLoading();
  ShowMeshes();
}

// Until there is something to see.
void EntityRenderer::ShowLoading() {
  if (!viewChild && LoadingState != ResourceLoadingState::Loaded) PlacementRenderer.RequestShowLoading();
}

void EntityRenderer::ShowMeshes() {
  // While waitForAnim is set the mesh and its still frame are hidden, but not the parts or the
  // animations.
  if (meshRenderer) meshRenderer->SetEnabled(visible && !waitForAnim);
  if (ffaMeshRenderer) ffaMeshRenderer->SetEnabled(visible && !waitForAnim);
  for (auto& part : parts) part->SetEnabled(visible);
  for (auto& [layer, animation] : animationRendererList) animation->SetVisible(visible);
}

void EntityRenderer::UpdatePrefs() {
  SetSorting(sortingLayerName, sortingOrder);
  UpdateMaterial();
  ShowMeshes();
}

Rect EntityRenderer::CullingBounds() const {
  if (LoadingState != ResourceLoadingState::Loaded) return Entity.MakeCullingBounds();
  if (colliderOnly || !parts.empty()) return collider ? collider->Bounds() : Rect();
  return meshRenderer ? meshRenderer->Bounds() : Rect();
}

uint64_t EntityRenderer::NextRequest() { return ++lastRequest; }

// Asks for a template and hands a clone of it to `onArrival`, or null if it could not be had. Of
// requests 4 and 5 just 5 counts: should 4 arrive last, IsLatest turns it away. The parent is
// checked as well, since it may be gone by then.
void EntityRenderer::Fetch(const std::string& templateName, bool isVisible, Callback<SceneObject*> onArrival) {
  hasFailed = false;
  auto arrived = [this, request = NextRequest(), onArrival = std::move(onArrival)](const Asset<SceneObject>& tree) {
    if (IsLatest(request) && parent) onArrival(tree ? &tree->CloneInto(parent.Get()) : nullptr);
  };
  ResourcesManager::Instance()->Entities.LoadAssetAsync<SceneObject>(templateName, Callback<Asset<SceneObject>>(this, arrived), true,
                                                                     isVisible ? Priority::Normal : Priority::Low);
  if (isVisible) ShowLoading();
}

BuildingTemplateHelper* EntityRenderer::Helper() const { return viewChild ? viewChild->Find<BuildingTemplateHelper>() : nullptr; }
bool EntityRenderer::HasFirstFrameAnim() const { return Helper() && !Helper()->FrameAnimMainTexture.empty(); }
bool EntityRenderer::PrefersStill() const { return Preferences::Get("animations") == "0" && HasFirstFrameAnim(); }

void EntityRenderer::Take(SceneObject& made) {
  auto* helper = made.Find<BuildingTemplateHelper>();
  if (!helper) return Refuse(made);
  Take(&made, helper->MeshRenderer.Get(), helper->PolygonCollider2D.Get());
}

void EntityRenderer::Take(SceneObject* made, MeshRenderer* mesh, ::Collider* outline) {
  // While the first animation is awaited, the picture on show moves to oldViewChild and remains
  // until StopWaitingForAnim. If a further picture comes in that time, the place is taken and the
  // one in between is destroyed.
  if (waitForAnim && !oldViewChild) std::swap(oldViewChild, viewChild);
  if (viewChild) viewChild->Destroy();
  // Read before DropFirstFrameAnim clears it: a still frame on show is to be made again from the
  // new picture.
  bool isStill = bool(ffaMeshRenderer);
  DropFirstFrameAnim();
  viewChild = made;
  meshRenderer = mesh;
  collider = outline;
  whiteMaterial = mesh ? mesh->SharedMaterial() : nullptr;
  outLineMaterial = nullptr;
  LoadingState = ResourceLoadingState::Loaded;
  PlacementRenderer.HideLoading();
  UpdatePrefs();
  // Needs viewChild to be the new picture, as its helper tells whether there is a still frame.
  // EndOwnAnimations also drops a still frame, so it has to run before MakeFirstFrameAnim.
  if (PrefersStill()) isStill |= EndOwnAnimations();
  if (isStill && HasFirstFrameAnim()) MakeFirstFrameAnim();
  if (wantsBigCollider) {
    RemoveBigCollider();  // it had the outline of the picture before
    AddBigCollider();
  }
  if (Entity.EntityBehaviour && Entity.EntityBehaviour->EntityView) Entity.EntityBehaviour->EntityView->OnPictureArrived.Raise();
}

void EntityRenderer::Take(SceneObject& made, const std::vector<Renderer*>& madeOf, bool isTinted, ::Collider* outline) {
  parts.assign(madeOf.begin(), madeOf.end());
  areTinted = isTinted;
  Take(&made, nullptr, outline);
}

void EntityRenderer::LiftFence(SceneObject& made) const {
  if (Entity.Data->mapData.smartConnectionId != EntityMapData::SmartConnectionType::Fence) return;
  made.transform.SetLocalPosition(Vector2(made.transform.LocalPosition()) - Vector2(0, MapUtils::TileHalfSizeY));
}

// Said once, however many stand in the city.
void EntityRenderer::LoadingFailed(const std::string& templateName) {
  hasFailed = true;
  static std::set<std::string> known;
  if (known.insert(templateName).second) Report::Error("EntityRenderer: failed to instantiate the template " + templateName);
  if (viewChild) viewChild->Destroy();
  viewChild = nullptr;
  meshRenderer = nullptr;
  parts.clear();
  collider = nullptr;
  // Asked for directly, because ShowLoading stays silent once LoadingState is Loaded, as it
  // remains from an earlier picture.
  PlacementRenderer.RequestShowLoading();
}

// Without its helper nobody knows where to touch it.
void EntityRenderer::Refuse(SceneObject& made) {
  LoadingFailed(made.name + ", which has no helper");
  made.Destroy();
}

void EntityRenderer::AddBigCollider() {
  wantsBigCollider = true;  // also if the picture is still on its way
  auto* helper = Helper();
  if (!helper || !helper->PCArray() || !collider || movingCollider) return;
  Vector2 size = collider->Bounds().Size();
  if (size.x <= 0 || size.y <= 0) return;
  // The collider grows to at least six half tiles each way and never shrinks: one of 4 by 8 half
  // tiles is scaled by 1.5 and 1. The check for an empty size just before keeps the division from
  // zero.
  Vector2 scale{std::max(MapUtils::TileHalfSizeX * 6 / size.x, 1.f), std::max(MapUtils::TileHalfSizeY * 6 / size.y, 1.f)};
  if (scale == Vector2(1)) return;
  movingCollider = &parent->AddChild("collider");
  auto& outline = movingCollider->Add<PolygonCollider>();
  helper->PCArray()->SetPaths(outline);
  movingCollider->transform.SetLocalScale(Vector3(scale, 0));
  // Scaling works from the origin of the object, not from the middle of the outline, so the centre
  // wanders; the shift puts it back over that of the picture.
  Vector2 shift = collider->Bounds().Center() - outline.Bounds().Center();
  movingCollider->transform.SetPosition(Vector2(movingCollider->transform.Position()) + shift);
}

void EntityRenderer::RemoveBigCollider() {
  wantsBigCollider = false;
  if (movingCollider) movingCollider->Destroy();
  movingCollider = nullptr;
}

AnimationRenderer* EntityRenderer::Animation(AnimationLayer layer) const {
  auto found = animationRendererList.find(layer);
  return found == animationRendererList.end() ? nullptr : found->second.get();
}

// Answers in one of these ways: a still frame instead, a replay of what is already shown, a place
// among those who wait for the same load, nothing if the asset does not exist, or a new load.
// Animations count as the same when their paths are equal, and the direction goes into these too.
void EntityRenderer::MakeAnim(const Anim& anim, Callback<Ref<AnimationRenderer>> callback, Callback<> onComplete) {
  AnimationRenderer::Waiting asking{std::move(callback), std::move(onComplete)};
  bool isOwn = anim.layer == AnimationLayer::BaseAnim || anim.layer == AnimationLayer::WorkAnim;
  if (isOwn && PrefersStill()) {  // a fire burns all the same
    DestroyAnim(anim.layer);
    MakeFirstFrameAnim();
    return GiveAnimation(nullptr, asking);
  }
  auto pathes = AnimationRenderer::MakePathes(anim.model, anim.step, direction, anim.simpleModel, Entity.Data->viewData.stepAnimationModel);
  if (auto* shown = Animation(anim.layer); shown && shown->Shown() == pathes) {
    shown->Replay();
    return GiveAnimation(shown, asking);
  }
  auto loading = loadingAnimationRenderers.find(anim.layer);
  bool isLoading = loading != loadingAnimationRenderers.end();
  if (isLoading && loading->second->Shown() == pathes) return loading->second->AddCallback(std::move(asking));

  // Taken out of the list before DestroyAnim looks at it. Otherwise that could see the last load
  // vanish and call StopWaitingForAnim, showing the picture before its new animation.
  if (isLoading) AnimationRenderer::Drop(std::move(loadingAnimationRenderers.extract(loading).mapped()));
  if (!anim.waitForLoad) DestroyAnim(anim.layer);
  if (!ResourcesManager::Instance()->IsAssetExist(pathes.path + "_pref")) return GiveAnimation(nullptr, asking);
  auto& next = loadingAnimationRenderers[anim.layer] = std::make_unique<AnimationRenderer>(pathes, anim.once);
  // Listed and given its callback before Load starts, since OnAnimationLoaded ignores what is not
  // in the list.
  next->AddCallback(std::move(asking));
  next->Load(*this);
}

void EntityRenderer::OnAnimationLoaded(AnimationRenderer& animation, bool canPlay) {
  auto loading = std::ranges::find_if(loadingAnimationRenderers, [&](auto& one) { return one.second.get() == &animation; });
  if (loading == loadingAnimationRenderers.end()) return;
  auto layer = loading->first;
  auto arrived = std::move(loadingAnimationRenderers.extract(loading).mapped());
  auto waiting = arrived->TakeCallbacks();
  if (canPlay) {
    animation.SetSorting(sortingLayerName, OrderOf(layer, sortingOrder));
    animation.SetColor(color);
    animation.SetVisible(visible);
    // After the swap `arrived` holds what played on the layer before, perhaps nothing, and Drop
    // gets that. If the new one cannot play, it is dropped itself.
    std::swap(animationRendererList[layer], arrived);
  }
  AnimationRenderer::Drop(std::move(arrived));
  // Looked up again for each of them, since a callback may have replaced or destroyed the
  // animation.
  for (auto& one : waiting) GiveAnimation(canPlay ? Animation(layer) : nullptr, one);
}

void EntityRenderer::OnAnimationOver(AnimationRenderer& animation) {
  for (auto& [layer, shown] : animationRendererList) {
    if (shown.get() == &animation) return DestroyAnim(layer);
  }
}

void EntityRenderer::GiveAnimation(AnimationRenderer* animation, const AnimationRenderer::Waiting& to) {
  Ref<AnimationRenderer> given(animation);
  // The callback comes first, so it can act on the animation before the picture appears. With no
  // animation left, onComplete follows at once, and nobody waits for an end that never comes.
  to.callback(given);
  StopWaitingForAnim();
  if (given) given->SetOnComplete(to.onComplete);
  else to.onComplete();
}

void EntityRenderer::StopWaitingForAnim() {
  if (!std::exchange(waitForAnim, false)) return;
  if (oldViewChild) oldViewChild->Destroy();
  oldViewChild = nullptr;
  ShowMeshes();
}

// They were asked for before the picture came, which has a still one in their place.
bool EntityRenderer::EndOwnAnimations() {
  bool hadAny = false;
  for (auto layer : {AnimationLayer::BaseAnim, AnimationLayer::WorkAnim}) {
    auto loading = loadingAnimationRenderers.find(layer);
    bool isLoading = loading != loadingAnimationRenderers.end();
    hadAny |= isLoading || Animation(layer);
    // Goes through OnAnimationLoaded so that those who wait are answered with nothing; DestroyAnim
    // itself hands out no answers.
    if (isLoading) OnAnimationLoaded(*loading->second, false);
    DestroyAnim(layer);
  }
  return hadAny;
}

void EntityRenderer::DestroyAnim(AnimationLayer layer) {
  using enum AnimationLayer;
  // The still frame stands in for the base and work animations, so it goes with them but stays
  // when, say, a fire ends.
  if (layer == BaseAnim || layer == WorkAnim || layer == All) DropFirstFrameAnim();
  bool wasLoading = !loadingAnimationRenderers.empty();
  for (auto* animations : {&animationRendererList, &loadingAnimationRenderers}) {
    for (auto one = animations->begin(); one != animations->end();) {
      auto next = std::next(one);
      if (layer == All || layer == one->first) AnimationRenderer::Drop(std::move(animations->extract(one).mapped()));
      one = next;
    }
  }
  // With nothing left to load no answer would come, and a waiting picture would stay hidden.
  if (wasLoading && loadingAnimationRenderers.empty()) StopWaitingForAnim();
}

void EntityRenderer::MakeFirstFrameAnim() {
  if (ffaMeshRenderer) return;
  Helper()->ShowFirstFrame();
  ffaMeshRenderer = Helper()->FFAMeshRenderer;
  if (direction == Direction::sw) ffaMeshRenderer->Place().SetLocalScale({-1, 1, 1});
  UpdatePrefs();
}

void EntityRenderer::DropFirstFrameAnim() {
  if (ffaMeshRenderer) ffaMeshRenderer->Object().Destroy();
  ffaMeshRenderer = nullptr;
}
