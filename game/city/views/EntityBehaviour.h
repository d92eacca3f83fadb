#pragma once
#include "engine/scene/ComponentClass.h"
#include "game/city/placement/IMapObject.h"
#include "game/city/placement/InputHandlers.h"
#include "game/city/tooltips/ITooltipTarget.h"

class Entity;
class EntityView;
class IEntityTooltipController;
class SliderTooltip;
class TooltipBase;
enum class MoveEntityAction;

// Binds an entity to what stands for it in the scene.
class EntityBehaviour : public Component, public IMapObject, public ITooltipTarget {
 public:
  Ref<::Entity> Entity;
  std::unique_ptr<::EntityView> EntityView;
  Ref<TooltipBase> Tooltip;  // the sign over it, and a bar while it is getting something done
  Ref<SliderTooltip> Slider;
  std::unique_ptr<IEntityTooltipController> TooltipController;  // of those that have something to say by themselves

  EntityBehaviour();
  ~EntityBehaviour() override;
  void Initialize(::Entity& shown, MoveEntityAction entityAction, bool visible);
  void Destroy();

  BaseInputHandler* InputHandler() const override { return inputHandler.get(); }
  SortingLayer SortingLayerName() const override;
  int SortingOrder() const override;

  ActionTooltip* CreateTooltip(ActionTooltipType type) override;
  Living::Handle GetHandle() const override { return Living::GetHandle(); }

 private:
  std::unique_ptr<::EntityView> MakeView();

  std::unique_ptr<EntityInputHandler> inputHandler;
};
