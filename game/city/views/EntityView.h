#pragma once
#include "engine/base/Retire.h"
#include "game/city/placement/EditMode.h"
#include "game/city/views/EntityRenderer.h"
#include "game/city/views/EntityTweens.h"
#include "game/city/views/ProgressBar.h"
#include "game/city/views/StateAnimations.h"

class EntityBehaviour;
class EntityState;
enum class MoveEntityAction;

// How an entity looks. It picks the renderer, and keeps picture, order and colour in step with the entity.
//
// Construct it, then call Init(): that builds the picture, which subclasses do in their own way.
class EntityView : public Living, public IEditModeApplicable {
 public:
  Event<Ref<EntityState>, Ref<EntityBehaviour>> OnViewStateChange;
  Event<> OnWorkersAnimEnd;  // a new building has settled on its place
  Event<bool> OnEditModeApplied;
  Event<> OnPictureArrived;  // and with it the outline
  Event<> OnCloudsMoved;     // over it, or away

  explicit EntityView(EntityBehaviour& behaviour);
  virtual ~EntityView();
  void Init(MoveEntityAction entityAction, bool visible);

  EntityRenderer& Renderer() const { return *renderer; }
  ::Collider* Collider() const { return renderer->Collider(); }
  void EnableColliderByCloudsManager(bool enabled);  // what lies under clouds can't be touched, and has no sign
  bool IsUnderClouds() const { return isUnderClouds; }
  bool PlacementColliderEquals(const ::Collider* collider) const;  // while the player arranges the city
  SortingLayers SortingLayerName() const { return renderer->SortingLayerName(); }
  int SortingOrder() const { return renderer->SortingOrder(); }

  virtual void UpdateView(MoveEntityAction entityAction, bool visible);
  void UpdateSkin();
  virtual void UpdateSortingOrder();
  virtual void SetActionSortingOrder();
  virtual void SetSelected(bool value, bool isContainingExpansionUnlocked);
  virtual void SetVisible(bool to) { renderer->SetVisible(to); }
  void Reveal();  // unless the player arranges his city on its plan, or a window's picture stands for it
  virtual void SetAlpha(float to) { renderer->SetAlpha(to); }
  virtual void SetSorting(SortingLayers layer, int order) { renderer->SetSorting(layer, order); }
  void SetOutLine(bool to) { renderer->SetOutLine(to); }
  void ApplyEditMode(EditMode mode, bool apply) override;
  bool IsEditModeApplied() const { return isEditModeApplied; }

  void SetColorTint(bool canBePlaced);
  void CheckColorTint(bool canBePlacedHere);
  void SetBrightness(float to) { renderer->SetBrightness(to); }
  Tween MakeBlinking(float brightest = 1.5f) { return entityTweens.SetBrightness(*renderer, brightest); }
  auto MakeExtraBlinking() { return EntityTweens::SetExtraBrightness(*renderer); }
  void StopBlinking() { entityTweens.UnSelect(*renderer); }
  Tween AnimatedDestroy(std::function<void()> action, float duration) {
    return entityTweens.HideInAlpha(std::move(action), duration, *renderer);
  }

  // What moves while it is in a state. True if the picture itself does; then `onLoad` gets its animation.
  virtual bool StartAnimation(EntityState* state, const StateAnimations::Loaded& onLoad = {});
  void DestroyAnim() { renderer->DestroyAnim(); }
  void RestartAnimation();  // the player has switched animations on or off

 protected:
  struct Watching : Living {};

  virtual std::string Model() const;
  virtual bool CanBeTouched() const { return !isUnderClouds; }
  void CheckCollider();
  virtual void MakeBuilding(bool visible);
  virtual void MakeChildrenMeshes(std::optional<BuildStepNumber> step, bool visible, const std::string& smartConectionDir = "");
  virtual void OnOnMoveActionStart(MoveEntityAction action);
  virtual void OnActionFinished(bool applied, MoveEntityAction action);
  virtual void DestroyEntityView();

  // The renderer of this kind: the one in use, or a new one in its place.
  template <class Kind>
  Kind& RendererOf();

  EntityBehaviour& behaviour;
  Entity& entity;
  SceneObject& sceneObject;                         // everything is drawn below it
  std::optional<Watching> watching{std::in_place};  // hears of the entity, until the view is given up

 private:
  void Watch();
  void SpawnParticles();
  Routine TellWorkersEnd();
  void SetUpAmbient();
  void OnPositionChanged(bool canBePlacedHere);
  void OnDirectionChanged(Direction direction, bool canBePlacedHere);
  void OnBuildStepFinished();
  void OnLongClickProgress(float progress);

  std::unique_ptr<EntityRenderer> renderer;
  EntityTweens entityTweens;
  Ref<ProgressBar> progressBar;
  Subscription landBought;  // while it is in hand: it may now stand there
  bool isEditModeVisible = true;
  bool isEditModeApplied = false;
  bool isUnderClouds = false;
};

template <class Kind>
Kind& EntityView::RendererOf() {
  if (auto* same = dynamic_cast<Kind*>(renderer.get())) return *same;
  auto next = std::make_unique<Kind>(entity, sceneObject, renderer.get());
  Kind& made = *next;
  Retire(std::exchange(renderer, std::move(next)));
  return made;
}
