#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "game/features/shop/ShopEntries.h"

class BaseEntityItem;
class IWindowStep;
class PopularItem;

// The pages of the shop, and below them a strip with what was bought lately and what is new. A tap on one of these lifts out its card.
class MainPanel : public Component {
 public:
  static constexpr const char* POPULAR_PATH = "Prefabs/UI/Windows/ShopWindow/PopularButton";

  Event<ShopPage> OnShopPageClicked;

  void Init();
  void PutBackCard();
  bool HasCard() const { return bool(selectedItem); }
  void SetTutorial(IWindowStep& step, ShopPage page);

  void OnDisable() override { DestroyTooltip(); }
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("pages", pages, Required);
    f("popular", PopularScrollRect, Required);
    f("overlay", Overlay, Required);
  }

 private:
  void InitPopular();
  void OnPopularClick(PopularItem& item, const EntityData& entity);
  void DestroyTooltip();

  Ref<SceneObject> pages;  // its children carry the names of the pages
  Ref<ScrollView> PopularScrollRect;
  Ref<Button> Overlay;
  Ref<BaseEntityItem> selectedItem;
  Ref<SceneObject> liftedItem;  // its card is open
};
