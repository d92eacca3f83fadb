#pragma once
#include "engine/scene/SceneObject.h"

class CitizenQuestPromotionWindow;
class CraftChainPromotion;
class RandomQuestPromotion;
enum class BuildingType;

// Ways to the buildings that a craft chain brings.
class ActionPanel : public Component {
 public:
  void Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& shown);

  // For the buttons of the template.
  void ShowOrderboard();
  void ShowCraft();
  void ShowQuests();

 private:
  void ShowBuilding(BuildingType type) const;

  Ref<CitizenQuestPromotionWindow> window;
  Ref<CraftChainPromotion> promotion;  // null for other kinds
};
