#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListView.h"
#include "game/profile/Inventory.h"
#include "game/ui/BaseWindow.h"

enum class InventoryCategory { Miscellaneous, Rewards, Port, Specialists, Energy, ExplorersEnergy };  // the last is a part of Energy
constexpr auto NamesOf(InventoryCategory) {
  using enum InventoryCategory;
  return Names<InventoryCategory>({{"Miscellaneous", Miscellaneous},
                                   {"Rewards", Rewards},
                                   {"Port", Port},
                                   {"Specialists", Specialists},
                                   {"Energy", Energy},
                                   {"ExplorersEnergy", ExplorersEnergy}});
}

using InventoryItems = std::vector<const Inventory::ItemContainer*>;

// What the player holds, by kinds. A kind that he has nothing of can't be opened; as long as he has nothing at all, somebody says what will
// come here.
class InventoryCategoryWindow : public BaseWindow {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Inventory/InventoryCategoryWindow";

  static InventoryItems GetItemsByCategory(InventoryCategory category);
  static void OpenInventoryByCategory(InventoryCategory category);

  void Init() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("categories", categories, Required);
    f("empty", empty, Required);
  }

 private:
  void UpdateButtons();

  Ref<SceneObject> categories;  // its children carry their names
  Ref<SceneObject> empty;
};

// An item with its count. A tap uses one, if it can be used.
class InventoryItem : public Component {
 public:
  void Reuse(const ItemData& item);
  void Use();

  template <class Fields>
  void Describe(Fields& f) {
    f("name", Name, Required);
    f("number", Number, Required);
    f("icon", Icon, Required);
    f("button", Button, Required);
    f("effect", effect, Required);
    f("purpose", purpose, Required);
  }

 private:
  void ShowCount();

  const ItemData* data = nullptr;
  Ref<Label> Name, Number, effect, purpose;
  Ref<Image> Icon;
  Ref<::Button> Button;
};

// The items of one kind, those with energy first.
class InventoryWindow : public DataWindow<InventoryCategory>, public IListAdapter {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Inventory/InventoryWindow";
  static constexpr const char* ITEM_PATH = "Prefabs/UI/Windows/Inventory/InventoryItem";

  void Init(InventoryCategory shown) override;
  void Back();
  void TryClose() override {}  // it is left by its own buttons

  int Length() const override { return int(items.size()); }
  Vector2 ItemSize() const override { return itemSize; }
  SceneObject& GetView(int index, SceneObject* viewToRecycle) override;
  void ReleaseView(SceneObject& view) override { view.Destroy(); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("list", scroll, Required);
    f("itemSize", itemSize, Required);
  }

 private:
  void UpdateItems();

  InventoryCategory category = InventoryCategory::Miscellaneous;
  std::vector<const ItemData*> items;
  Ref<ExtListView> scroll;
  Vector2 itemSize{0};
};
