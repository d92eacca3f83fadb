#pragma once
#include "game/base/Vector2i.h"
#include "game/features/tutorials/BaseTutorial.h"
#include "game/rules/EntityKinds.h"

class Entity;
struct EntityData;

class BaseBuildingTutorial : public BaseTutorial {
 protected:
  bool TryFindInPromotions(int entityId);  // takes over the way into an offer that has it
};

// Buys and places an entity. What another building becomes begins at that one.
class BuildBuildingTutorial : public BaseBuildingTutorial {
 public:
  static constexpr const char* SHOP = "Prefabs/UI/Windows/ShopWindow/ShopWindow";
  static inline std::function<bool(ShopPage)> HavePageInShop = [](ShopPage) { return true; };  // the shop itself says which

  BuildBuildingTutorial(int entityId, bool canCheckUpgradesFrom);

 private:
  void Rebuild(int olderId);
  void Buy(const EntityData& data);
};

// Goes on with a site, or begins with one.
class BuildPlacedBuildingTutorial : public BaseTutorial {
 public:
  explicit BuildPlacedBuildingTutorial(Entity& entity) { Show(entity); }
  explicit BuildPlacedBuildingTutorial(int entityId);

 private:
  void Show(Entity& entity);
};

// The road that a building lacks, or a path where no road has room. It comes to that building, wherever the player would begin one himself.
class RoadTutorial : public BaseTutorial {
 public:
  explicit RoadTutorial(int buildingSceneId);
  void OnStart() override;
  void End() override;

 private:
  Ref<Entity> building;
  std::function<Vector2i(const Entity&)> standardPlace;
};
