#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/production/ProductionQueuePanel.h"
#include "game/ui/BaseWindow.h"

class BuildingEntity;
struct CraftData;

// One thing that a recipe takes. A tap tells where it comes from. What is missing can also be bought, one by one.
class CraftIngredientItem : public Component {
 public:
  static constexpr const char* SOURCE_TEMPLATE_PATH = "Prefabs/UI/Tooltips/NeedResourceTooltip";

  void Init(const Resource& needed, bool showsSurplus = true);
  void UpdateState();
  const Resource& Needed() const { return resource; }
  bool IsReady() const { return isReady; }
  Button& Source() const { return *sourceButton; }  // tells where it comes from
  void Buy();
  void ShowSource();

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("count", count, Required);
    f("completePanel", completePanel, Required);
    f("buyButton", buyButton, Required);
    f("price", price, Required);
    f("sourceButton", sourceButton, Required);
  }

 private:
  Resource resource;
  bool isReady = false, canBuy = false, showsSurplus = true;
  Ref<Image> icon;
  Ref<Label> count;
  Ref<PriceTag> price;
  Ref<SceneObject> completePanel, buyButton;
  Ref<Button> sourceButton;
};

// A recipe: what comes out, what goes in, and how long it takes.
class CraftItem : public Component {
 public:
  Event<const CraftData*> OnCreateRecipe;

  void Init(const CraftData& recipe);
  void UpdateState();
  void OnClickCreate() { OnCreateRecipe.Raise(craftData); }
  void OnClickBuy();  // the product itself, without making it
  const CraftData* Recipe() const { return craftData; }
  bool CanCreate() const { return createButton->IsActive(); }
  CraftIngredientItem* Missing() const;  // the first
  SceneObject& CreateButton() const { return createButton->IsActive() ? *createButton : *restingButton; }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("name", name, Required);
    f("countContainer", countContainer, Required);
    f("count", count, Required);
    f("timer", timer, Required);
    f("bonus", bonus, Required);
    f("bonusIcon", bonusIcon, Required);
    f("bonusCount", bonusCount, Required);
    f("ingredientsLayout", ingredientsLayout, Required);
    f("ingredientItemTemplate", ingredientItemTemplate, Required);
    f("buttons", buttons, Required);
    f("buyButton", buyButton, Required);
    f("buyIcon", buyIcon, Required);
    f("price", price, Required);
    f("createButton", createButton, Required);
    f("restingButton", restingButton, Required);
    f("createText", createText, Required);
    f("restingText", restingText, Required);
    f("lock", lock, Required);
    f("lockedReasonText", lockedReasonText, Required);
  }

 private:
  const CraftData* craftData = nullptr;
  bool isUnlocked = false;
  std::vector<Ref<CraftIngredientItem>> ingredientItems;
  Ref<Image> icon, bonusIcon, buyIcon;
  Ref<Label> name, count, timer, bonusCount, lockedReasonText;
  Ref<PriceTag> price;
  Ref<LocalizationComponent> createText, restingText;
  Ref<SceneObject> countContainer, bonus, ingredientsLayout, buttons, lock;
  Ref<SceneObject> createButton, restingButton;  // one of them, by whether all is there
  Ref<Button> buyButton;
  std::string ingredientItemTemplate;
};

// A workshop: its recipes above, its benches below.
class CraftWindow : public DataWindow<Ref<BuildingEntity>>, public IEntityWindow {
 public:
  Event<> OnCreateCraft;  // the player wants to make something

  using DataWindow::Init;
  void Init(Ref<BuildingEntity> workshop) override;
  int EntityId() const override;
  void SetTutorial(IWindowStep& step, int craftId, TutorialStepInfo info) override;  // to make that
  void OpenSkinWindow();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("rows", rows, Required);
    f("item", item, Required);
    f("queuePanel", queuePanel, Required);
    f("skinButton", skinButton, Required);
    f("emptyContainer", emptyContainer, Required);
    f("emptyMessage", emptyMessage, Required);
  }

 private:
  void UpdateState();
  Routine HideOldRecipes();  // a promotion may end meanwhile
  void OnCraftItemCreate(const CraftData& recipe);
  void PlayQueueFullTween();

  Ref<CraftEntity> entity;
  std::vector<Ref<CraftItem>> craftItems;
  Ref<Label> title;
  Ref<SceneObject> rows, skinButton;
  std::string item;  // the template of a recipe
  Ref<ProductionQueuePanel> queuePanel;
  Ref<CanvasGroup> emptyContainer;
  Ref<LocalizationComponent> emptyMessage;
  Tween queueFullTween;
};
