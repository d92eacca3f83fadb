#pragma once
#include "game/features/tutorials/BaseTutorial.h"

class EntityBehaviour;
struct CraftData;

// To a recipe in its workshop.
class CraftTutorial : public BaseTutorial {
 public:
  explicit CraftTutorial(const CraftData& craftData);
};

class ItemTutorial : public BaseTutorial {
 public:
  explicit ItemTutorial(int itemId);
};

// Takes something out of the warehouse, with a few words.
class PlaceFromWarehouseTutorial : public BaseTutorial {
 public:
  explicit PlaceFromWarehouseTutorial(int entityId);
};

// The same, until it stands. What comes after that waits for a free screen.
class RateAppPlaceFromWarehouseTutorial : public BaseTutorial {
 public:
  RateAppPlaceFromWarehouseTutorial(int entityId, std::function<void()> onEnd);
  void End() override;

 private:
  void FindRoom();
  void AfterPlacing();

  std::function<void()> onEnd;
  Ref<EntityBehaviour> entity;
};

// To the building that has got a new look, or to the look itself.
class ShowNewSkinTutorial : public BaseTutorial {
 public:
  explicit ShowNewSkinTutorial(int entityId);
};
