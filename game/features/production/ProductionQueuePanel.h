#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/Image.h"
#include "game/profile/PriceTag.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/BaseWindow.h"

class CraftEntity;
struct ProductionSlotState;

// A bench of a workshop: what lies on it and how far it is, or what the bench costs.
class ProductionSlotItem : public Component {
 public:
  static constexpr float IN_QUEUE_SIZE = 140, IN_PROGRESS_SIZE = 180;

  Event<ProductionSlotItem*> OnClicked;

  void Fill(const CraftEntity& workshop, const ProductionSlotState* slot);  // null is free
  void Fill(const std::vector<Resource>& price);
  void ShowTaken(const CraftEntity& workshop);  // free, and as wide as before
  bool IsFinished() const { return complete->IsActive(); }
  bool IsTaken() const { return isTaken; }
  bool IsForSale() const { return forSale->IsActive(); }
  void OnClick() { OnClicked.Raise(this); }
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("working", working, Required);
    f("workingIcon", workingIcon, Required);
    f("progress", progress, Required);
    f("timer", timer, Required);
    f("complete", complete, Required);
    f("skip", skip, Required);
    f("skipPrice", skipPrice, Required);
    f("waiting", waiting, Required);
    f("waitingIcon", waitingIcon, Required);
    f("loader", loader, Required);
    f("forSale", forSale, Required);
    f("price", price, Required);
  }

 private:
  void Show(bool isWorking);

  bool isTaken = false;
  Ref<const CraftEntity> running;  // the workshop, while this bench is served
  Ref<SceneObject> working, waiting, complete, skip, loader, forSale;
  Ref<Image> workingIcon, waitingIcon, progress;
  Ref<BaseTimer> timer;
  Ref<PriceTag> skipPrice, price;
};

// The benches of a workshop, with the next one that the player can buy.
class ProductionQueuePanel : public Component {
 public:
  void Init(CraftEntity& workshop, BaseWindow& within);
  SceneObject* Finished(std::optional<ResourceType> kind = {}) const;  // the first thing that can be taken, whichever recipe has made it

  template <class Fields>
  void Describe(Fields& f) {
    f("slotsLayout", slotsLayout, Required);
    f("slotItemTemplate", slotItemTemplate, Required);
  }

 private:
  int IndexOf(const ProductionSlotItem& item) const;  // in the workshop's queue
  void UpdateSlots();
  void OnSlotItemClick(ProductionSlotItem* item);
  void Use(ProductionSlotItem& item);                       // buys it, ends its work or takes what is ready
  std::optional<std::vector<Resource>> TakeOut(int index);  // while the row stays as it is

  Ref<CraftEntity> entity;
  Ref<BaseWindow> window;
  Ref<SceneObject> slotsLayout;
  std::string slotItemTemplate;
  std::vector<Ref<ProductionSlotItem>> slotItems;
  Tween closingUp;
  bool isRowHeld = false;
};
