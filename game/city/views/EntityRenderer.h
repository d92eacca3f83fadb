#pragma once
#include "engine/base/Callback.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/input/Collider.h"
#include "game/city/map/Culling.h"
#include "game/city/placement/PlacementRenderer.h"
#include "game/city/views/AnimationRenderer.h"

class BuildingTemplateHelper;

enum class ResourceLoadingState { NeverLoadedBefore, Loaded };

// One animation may play on each of them.
enum class AnimationLayer { UnderBase, BaseAnim, WorkAnim, Building_Dust, Building_FireWork, Building_FireFolk, FireMan, Fire, All };

// Draws one entity. Which picture that is, the kinds of renderers know; its colour, order, outline and animations are alike
// for all.
//
// A view has one renderer at a time. The next one takes over how the one before looks, and goes on showing its picture until
// the new one has arrived.
class EntityRenderer : public Living, public ICullable {
 public:
  struct Anim {
    std::string model;
    AnimationLayer layer = AnimationLayer::BaseAnim;
    std::optional<BuildStepNumber> step;
    bool simpleModel = false;  // the name is complete
    bool waitForLoad = false;  // what plays on the layer goes on until then
    bool once = false;         // and then it goes
  };

  Event<> OnDestroyed;

  ::Entity& Entity;
  ::PlacementRenderer PlacementRenderer;
  ResourceLoadingState LoadingState = ResourceLoadingState::NeverLoadedBefore;

  EntityRenderer(::Entity& entity, SceneObject& parentViewGo, EntityRenderer* oldRenderer);
  ~EntityRenderer() override;
  void Destroy();

  SceneObject& Parent() const { return *parent; }  // the root of all that the view draws
  ::Collider* Collider() const { return collider.Get(); }
  bool HasFirstFrameAnim() const;

  SortingLayers SortingLayerName() const { return sortingLayerName; }
  int SortingOrder() const { return sortingOrder; }
  void SetSorting(SortingLayers layer, int order);

  const Color& GetColor() const { return color; }
  void SetColor(const Color& to);
  void SetAlpha(float to) { SetColor(color.WithAlpha(to)); }
  void SetBrightness(float to);
  void SetOutLine(bool to);

  bool IsVisible() const { return visible; }
  void SetVisible(bool to);
  virtual void SetDirection(Direction to) = 0;

  Rect CullingBounds() const override;
  void OnCullingVisible(bool) override {}

  // While something small is being carried, it is easier to touch.
  void AddBigCollider();
  void RemoveBigCollider();

  // `callback` gets the animation, or nothing if there is none; `onComplete` comes at the end of its cycle.
  void MakeAnim(const Anim& anim, Callback<Ref<AnimationRenderer>> callback = {}, Callback<> onComplete = {});
  AnimationRenderer* Animation(AnimationLayer layer) const;
  void DestroyAnim(AnimationLayer layer = AnimationLayer::All);
  void OnAnimationLoaded(AnimationRenderer& animation, bool canPlay);
  void OnAnimationOver(AnimationRenderer& animation);
  void StopWaitingForAnim();

 protected:
  // Only the picture that was asked for last may replace the one on show.
  uint64_t NextRequest();
  bool IsLatest(uint64_t request) const { return request == lastRequest; }
  void Fetch(const std::string& templateName, bool isVisible, Callback<SceneObject*> onArrival);

  void Take(SceneObject& made);  // a template with its helper
  void Take(SceneObject* made, MeshRenderer* mesh, ::Collider* outline);
  void Take(SceneObject& made, const std::vector<Renderer*>& parts, bool isTinted, ::Collider* outline);  // a scene of its own
  void LiftFence(SceneObject& made) const;  // fences stand on the edge of their cell
  void ShowLoading();
  void LoadingFailed(const std::string& templateName);
  void Refuse(SceneObject& made);

  Direction direction;
  bool colliderOnly = false;  // draws nothing, and can be touched all the same
  bool waitForAnim = false;   // the picture stays hidden until its first animation can play
  bool hasFailed = false;     // the last picture could not be had, and is worth another try

 private:
  using Animations = std::map<AnimationLayer, std::unique_ptr<AnimationRenderer>>;

  void TakeOver(EntityRenderer& old);
  void UpdatePrefs();
  void UpdateMaterial();
  void ShowMeshes();
  BuildingTemplateHelper* Helper() const;
  bool PrefersStill() const;  // the player wants no animations, and there is a picture for that
  bool EndOwnAnimations();    // false if there were none
  void MakeFirstFrameAnim();
  void DropFirstFrameAnim();
  void GiveAnimation(AnimationRenderer* animation, const AnimationRenderer::Waiting& to);

  Ref<SceneObject> parent;
  Ref<SceneObject> viewChild, oldViewChild;  // the picture, and the one before while the new one still waits
  Ref<MeshRenderer> meshRenderer, ffaMeshRenderer;
  std::vector<Ref<Renderer>> parts;  // in place of a mesh
  bool areTinted = true;
  Ref<::Collider> collider;
  Ref<SceneObject> movingCollider;
  std::shared_ptr<Material> whiteMaterial, outLineMaterial;
  Animations animationRendererList, loadingAnimationRenderers;
  uint64_t lastRequest = 0;

  SortingLayers sortingLayerName = SortingLayers::Default;
  int sortingOrder = 0;
  Color color;
  float brightness = 1;
  bool outLine = false;
  bool wantsBigCollider = false;
  bool visible = true;
};
