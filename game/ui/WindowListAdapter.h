#pragma once
#include "engine/ui/ListView.h"
#include "game/ui/BaseWindow.h"

// A window that is the adapter of its own list.
template <class T>
class BaseWindowListAdapter : public DataWindow<T>, public IListAdapter {
 public:
  void Init() override { Init(0); }
  void Init(int index) {
    BaseWindow::Init();
    ListView->SetEnabled(true);
    ListView->Reuse(*this, index);
  }

  Vector2 ItemSize() const override { return ItemTemplate->Size(); }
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
};
