#pragma once
#include "engine/ui/LayoutElement.h"
#include "engine/ui/ListView.h"
#include "game/ui/BaseWindow.h"

// A window that is the adapter of its own list: it says how many rows there are and fills them.
template <class T>
class BaseWindowListAdapter : public DataWindow<T>, public IListAdapter {
 public:
  void Init() override { Init(0); }
  void Init(int index) {
    BaseWindow::Init();
    InitListView(index);
  }
  void InitListView(int index) {
    ListView->SetEnabled(true);
    auto* wishes = ItemTemplate->Object().template Find<LayoutElement>();
    elementSize = wishes ? wishes->Preferred() : ItemTemplate->Size();
    ListView->Reuse(*this, index);
  }
  using DataWindow<T>::Init;

  Vector2 ItemSize() const override { return elementSize; }
  void ReleaseView(SceneObject& view) override { view.Destroy(); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("listView", ListView, Required);
    f("itemTemplate", ItemTemplate, Required);
  }

 protected:
  Ref<ExtListView> ListView;
  Ref<RectTransform> ItemTemplate;
  Vector2 elementSize{0};
};
