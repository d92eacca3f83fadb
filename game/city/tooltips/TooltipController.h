#pragma once
#include "engine/base/Vectors.h"
#include "game/base/Singleton.h"
#include "game/city/tooltips/TooltipType.h"

class ActionTooltipController;
class BusinessEntity;
class DecorBonusTooltipController;
class Entity;
class EntityBehaviour;
class FeedingTooltipController;
class PreparingState;
class ProductionEntity;
class TooltipBase;
class Production;
enum class EntityStateType;

// Chooses the sign over each building anew whenever something changes that matters, and hides it while the player has other plans with
// the building. Beside it stands at most one bar of something that is getting done.
class TooltipController : public SingletonBehaviour<TooltipController> {
 public:
  static constexpr const char* Prefabs_Tooltips = "Prefabs/Tooltips/";

  std::unique_ptr<::ActionTooltipController> ActionTooltipController;
  std::unique_ptr<::FeedingTooltipController> FeedingTooltipController;
  std::unique_ptr<::DecorBonusTooltipController> DecorBonusTooltipController;

  TooltipController();
  ~TooltipController() override;
  void Init();  // the map, the windows and the profile are there

  void OnAdd(const Ref<EntityBehaviour>& behaviour);  // its view has come: from now on its sign follows it
  static std::string GetCustomEntityTooltipPath(int entityId);
  void UpdateTooltip(EntityBehaviour& holder);
  static TooltipBase* GetTooltip(const EntityBehaviour& holder);  // its sign, or else its bar
  static void HideTooltip(const EntityBehaviour& holder, bool hide);

  // Offers at once what has just been started to all others that wait for it.
  void FeedingModeOn(ProductionEntity& fed, const ::Production& production);
  void ChargingModeOn(BusinessEntity& tapped);

  void OnUpdate() override;

 private:
  void WatchActions();
  void UpdateAllIn(EntityStateType state);
  bool IsCovered(const Entity& entity) const;  // by a panel, or it is being carried
  void ShowSlider(EntityBehaviour& holder, const PreparingState& state);
  void LookUnderButtons(bool isResting);

  Rect seen;  // by the camera
  double nextLook = 0;
  bool hidesSome = false;  // under buttons
};
