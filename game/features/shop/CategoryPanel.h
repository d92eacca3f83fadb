/*
 * Declares the panel that feeds a list view with shop cards, and its decor version. The base class
 * owns the entities and the list, and subclasses change three things through virtual methods:
 * which card template is used, which entities are shown and where the list's state is kept.
 */
#pragma once
#include "engine/ui/ListView.h"
#include "engine/ui/Toggle.h"
#include "game/features/shop/ShopEntries.h"

class IWindowStep;

// The cards of one page. Each page comes back to where the player left it.
class CategoryPanel : public Component, public IListAdapter {
 public:
  virtual void Init(ShopPage page);
  void SetTutorial(IWindowStep& step, int entityId);  // to buy that one

  // The list's indices are positions in entities, which GetView relies on.
  int Length() const override { return int(entities.size()); }
  Vector2 ItemSize() const override { return itemSize; }
  SceneObject& GetView(int index, SceneObject* viewToRecycle) override;
  void ReleaseView(SceneObject& view) override { view.Destroy(); }

  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("list", ItemsList, Required);
    f("itemSize", itemSize, Required);
    f("empty", emptyText, Required);
  }

 protected:
  void SaveState();
  void UpdateEntities();
  virtual const char* GetTemplate() const;
  virtual std::vector<const EntityData*> GetEntities() const { return ShopEntries::OfPage(shopPage); }
  // Returned by reference, since SaveState writes through it. A page not seen before gets an empty
  // state.
  virtual std::optional<ExtListView::State>& State() { return states[shopPage]; }

  ShopPage shopPage = ShopPage::houses;

 private:
  // Borrowed pointers, replaced as a whole by UpdateEntities.
  std::vector<const EntityData*> entities;
  std::map<ShopPage, std::optional<ExtListView::State>> states;
  Ref<ExtListView> ItemsList;
  Vector2 itemSize{0};
  Ref<SceneObject> emptyText;
  // True from UpdateEntities until the state has been saved.
  bool isShown = false;
};

// The same for decor, which can be narrowed down to what stands on a tab.
class DecorCategoryPanel : public CategoryPanel {
 public:
  void Init(ShopPage page) override;
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    CategoryPanel::Describe(f);
    f("tabs", Tags, Required);
    f("everything", everything, Required);
  }

 protected:
  const char* GetTemplate() const override;
  std::vector<const EntityData*> GetEntities() const override;
  // With a tag chosen, the state belongs to that tag; without one, to the page as in the base
  // class.
  std::optional<ExtListView::State>& State() override { return decorTag ? decorStates[*decorTag] : CategoryPanel::State(); }

 private:
  void Narrow(std::optional<DecorTag> tag);

  Ref<ToggleGroup> Tags;
  Ref<Toggle> everything;
  std::optional<DecorTag> decorTag;
  std::map<DecorTag, std::optional<ExtListView::State>> decorStates;
  // False while Init resets the tabs, so that Narrow ignores them.
  bool initialized = false;
};
