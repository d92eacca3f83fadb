#pragma once
#include "game/features/tutorials/BaseTutorial.h"
#include "game/net/TrackCode.h"
#include "game/rules/Resource.h"

class Entity;
class Production;
struct EntityData;
enum class ShopPage;

// What many scripts need.
class TutorialLibraryHelper {
 public:
  using Steps = BaseTutorial::Steps;

  // How far the player has come, for the game and for the server's statistics.
  static void Track(TrackCode key);

  // What takes the player to another location. False, and no step, if he is there already. Throws if no way leads there.
  static bool AddTravelStepsIfNeeded(Steps& steps, const std::string& location, std::function<void()> onFinished = {});
  static bool AddTravelStepsIfNeeded(Steps& steps, const Entity& entity, std::function<void()> onFinished = {});
  // Promotions open some expeditions for a while, and lead there by their own window. No steps if none does.
  static inline std::function<Steps(const std::string& location)> StepsThroughPromotion;
  static bool DoesPromotionLeadTo(const std::string& location) { return StepsThroughPromotion && !StepsThroughPromotion(location).empty(); }

  // What stands in other places is known long before the player can do anything there.
  static bool CanBeReached(const Entity& entity);

  static void OpenShopCategory(ShopPage pageType);
  static std::vector<const Production*> ProduceProductions(const EntityData& entityData);
  static bool ProducesItem(const EntityData& entityData, AwardType type);
  static bool ProducesItem(const EntityData& entityData, int itemId);

  // Of the first tutorial.
  static void StartFirstStep();
  static void HideSideArrows();
  static void HideQuestButton() { SetQuestButton(false); }
  static void ShowQuestButton() { SetQuestButton(true); }

 private:
  static void SetQuestButton(bool isShown);
};
