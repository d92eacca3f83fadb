#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Toggle.h"
#include "game/config/LocalizationComponent.h"
#include "game/rules/EntityKinds.h"
#include "game/ui/BaseWindow.h"

struct DbSkin;
struct EntityData;

// What the player owns but hasn't placed: things that were stored, items that become things, and skins that nobody wears.
struct WarehouseEntry {
  const EntityData* entityData = nullptr;
  int count = 0;
  std::optional<int> itemId{};
  const DbSkin* skinData = nullptr;

  // What keeps it in the warehouse, and where the player can do something about it.
  struct Obstacle {
    std::string text;
    std::string wayKey{};
    std::function<void()> goThere{};
  };

  ShopPage Page() const;
  std::optional<Obstacle> WhyNotHere() const;  // null if it can be placed
  void Place() const;

  // The kinds that were moved last come first, then buildings, then decor.
  static std::vector<WarehouseEntry> All();
};

// The card of an entry.
class WarehouseWindowItem : public Component {
 public:
  void Reuse(const WarehouseEntry& shown);
  void Place();  // or goes where the player can do something about it
  Button* PlaceButton() const;

  template <class Fields>
  void Describe(Fields& f) {
    f("name", nameField, Required);
    f("icon", icon, Required);
    f("count", countField, Required);
    f("skin", skinImage, Required);
    f("lock", lockOverlay, Required);
    f("need", need, Required);
    f("needText", unlockInfo, Required);
    f("use", use, Required);
    f("useText", useText, Required);
    f("place", placeButton, Required);
    f("placeText", placeText, Required);
    f("resting", restingButton, Required);
  }

 private:
  WarehouseEntry entry;
  Ref<Label> nameField, countField, unlockInfo, useText;
  Ref<LocalizationComponent> placeText;
  Ref<Image> icon;
  Ref<SceneObject> skinImage, lockOverlay, need, use, placeButton, restingButton;
};

class WarehouseWindow : public DataWindow<ShopPage>, public IListAdapter {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Warehouse/WarehouseWindow";

  void Init() override;
  void Init(ShopPage page) override;
  void SetTutorial(IWindowStep& step, int entityId, TutorialStepInfo info) override;  // to take that one out, or a look for it

  int Length() const override { return int(shown.size()); }
  Vector2 ItemSize() const override { return itemSize; }
  SceneObject& GetView(int index, SceneObject* viewToRecycle) override;
  void ReleaseView(SceneObject& view) override { view.Destroy(); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("tabs", tabs, Required);
    f("list", scroll, Required);
    f("item", item, Required);
    f("itemSize", itemSize, Required);
    f("empty", EmptyStorageText, Required);
  }

 private:
  void ShowBuildings(std::optional<ShopPage> page);
  void Toggle(std::optional<ShopPage> page, bool isOn);

  std::vector<WarehouseEntry> shown;
  Ref<ToggleGroup> tabs;
  Ref<ExtListView> scroll;
  std::string item;  // the template of a card
  Vector2 itemSize{0};
  Ref<SceneObject> EmptyStorageText;
};
