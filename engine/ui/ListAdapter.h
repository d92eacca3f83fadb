#pragma once
#include <map>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ListView.h"

// An item of a list that knows how its row looks.
class IReusableViewProvider {
 public:
  virtual ~IReusableViewProvider() = default;
  virtual const SceneObject& ViewType() const = 0;  // the template; rows of one kind can stand in for each other
  virtual void Bind(SceneObject& view) const = 0;
};

// The usual one: a template with a component that takes the data.
template <class TView, class TData>
class ViewProvider : public IReusableViewProvider {
 public:
  ViewProvider(const TView& view, TData data) : view(&view.Object()), data(std::move(data)) {}

  const SceneObject& ViewType() const override { return *view; }
  void Bind(SceneObject& row) const override { row.Find<TView>()->Reuse(data); }
  const TData& Data() const { return data; }

 private:
  Ref<SceneObject> view;
  TData data;
};

// Shows a collection that its owner may change. Spare rows wait for the next item of their kind.
class ListAdapter : public IListAdapter {
 public:
  using Items = std::vector<std::shared_ptr<const IReusableViewProvider>>;

  ListAdapter(const Items& items, Vector2 itemSize) : items(items), itemSize(itemSize) {}
  ~ListAdapter() { ClearPools(); }

  int Length() const override { return int(items.size()); }
  Vector2 ItemSize() const override { return itemSize; }
  SceneObject& GetView(int index, SceneObject* viewToRecycle) override;
  void ReleaseView(SceneObject& view) override;
  void ClearPools();

 private:
  const Items& items;
  Vector2 itemSize;
  std::map<const SceneObject*, std::vector<Ref<SceneObject>>> pools;  // by template
  std::map<const SceneObject*, const SceneObject*> templates;         // of the rows that are handed out
};

// A view for each of a few items, in a layout. Views that are there already are used again, also those that the template shows as
// samples.
template <class TView>
class SimpleList {
 public:
  explicit SimpleList(SceneObject& layout, const TView* sample = nullptr) : layout(&layout), sample(sample ? &sample->Object() : nullptr) {
    for (SceneObject* child : layout.ChildList()) {
      auto* view = child->Find<TView>();
      if (!view) continue;
      child->SetActive(false);
      elements.push_back(view);
      this->sample = child;
    }
    if (!this->sample) throw std::invalid_argument("No prefab for elements in list " + layout.name);
  }

  // `process` puts an item into its view.
  template <class Data, class Process>
  void SetData(const Data& data, Process process) {
    count = 0;
    for (auto& item : data) {
      if (count == elements.size()) elements.push_back(sample->CloneInto(layout.Get()).template Find<TView>());
      TView& view = *elements[count++];
      view.Object().SetActive(true);
      process(view, item);
    }
    for (size_t i = count; i < elements.size(); ++i) elements[i]->Object().SetActive(false);
  }

  size_t Count() const { return count; }
  TView& operator[](size_t index) const { return *elements[index]; }

 private:
  Ref<SceneObject> layout;
  Ref<const SceneObject> sample;
  std::vector<Ref<TView>> elements;
  size_t count = 0;
};

// Several items side by side as one row, so that a list becomes a grid. Views that it holds already count, as in a copy of a living row.
template <class TView, class TData>
class LayoutItemPair : public Component {
 public:
  void OnCreate() override {
    for (SceneObject* child : Object().ChildList()) {
      if (auto* view = child->Find<TView>()) views.push_back(view);
    }
    while (int(views.size()) < maxItemsCount) views.push_back(sample->Object().CloneInto(&Object()).template Find<TView>());
  }

  // Those that are missing at the end keep their place.
  void Reuse(const std::vector<TData>& data) {
    for (size_t i = 0; i < views.size(); ++i) {
      bool isUsed = i < data.size();
      if (isUsed) views[i]->Reuse(data[i]);
      auto& group = views[i]->Object().template GetOrAdd<CanvasGroup>();
      group.SetAlpha(isUsed ? 1 : 0);
      group.SetBlocksRaycasts(isUsed);
    }
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("template", sample, Required);
    f("maxItems", maxItemsCount, Required);
  }

 private:
  Ref<TView> sample;
  int maxItemsCount = 2;
  std::vector<Ref<TView>> views;
};
