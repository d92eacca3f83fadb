#pragma once
#include "game/base/Direction.h"
#include "game/features/rndquests/RandomQuestPromotion.h"
#include "game/features/rndquests/SeaOrderBoardController.h"

class Entity;
enum class BuildingType;

// A chain with a workshop and an order board of its own, which stand in the city as long as it runs. Orders bring what the workshop's recipes
// take, and each stage opens more of both.
class CraftChainPromotion : public RandomQuestChainPromotion {
 public:
  static constexpr int FIRST_ORDER_SLOT = 3;  // for the server, after those of the citizens

  explicit CraftChainPromotion(const PromotionSource& source);

  RandomQuestManager& OrdersManager() { return ordersManager; }
  const ::CooldownDataProvider& OrdersCooldownDataProvider() const { return ordersCooldownDataProvider; }
  IOrders& Board() { return board; }
  int OrderboardStage() const { return Stage + int(Awards.size()); }  // its stages come after those of the chain
  int GetEntityId(BuildingType type) const;                           // of a building that it brings; 0 if there is none
  int CraftEntityId() const;
  bool IsCraftUnlocked(int craftId) const override;
  void FillBundles(BundleSet& bundleSet) const override;

 protected:
  void SetState(PromotionStatus to, bool isNew) override;
  void OnNewStage(bool isNew) override;
  void InitSlots() override;
  void ClearSlots() override;

 private:
  // A building that comes with it.
  struct CreateEntityData {
    struct Cell {
      int x = 0, y = 0;

      template <class Fields>
      void Describe(Fields& f) {
        f("x", x, Required);
        f("y", y, Required);
      }
    };

    int id = 0;
    std::string location;
    Cell position;
    std::string direction;  // one that nobody knows is none

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Required);
      f("loc", location);
      f("pos", position);
      f("dir", direction);
    }
  };

  int OrdersCount() const;  // of this stage
  void PlaceEntities();
  void RemoveEntities();
  void OnOrderSlotFree(int slotIndex);
  void OnOrderboardQuestFinished(const RandomQuestManager::QuestEventData& data);

  std::shared_ptr<RandomQuestsApiWithSlotOffset> ordersApi;
  std::vector<int> ordersCountByStage;
  std::vector<QuestPtr> savedOrders;
  ::CooldownDataProvider ordersCooldownDataProvider;
  NeedItemsConsumer ordersNeeds;
  std::map<int, int> craftUnlockStagesById;
  RandomQuestManager ordersManager;
  CharactersController ordersCharacters;
  OrdersOnBoard board;
  std::vector<CreateEntityData> entities;
  std::vector<int> placedEntities;  // scene ids
};
