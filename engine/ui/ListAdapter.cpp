/*
 * Supplies the rows of a list and keeps released ones in pools by template. GetView binds the
 * offered view again if its template fits; otherwise it releases that view and takes a spare one
 * or a new clone.
 */
#include "engine/ui/ListAdapter.h"

SceneObject& ListAdapter::GetView(int index, SceneObject* viewToRecycle) {
  auto& item = *items.at(size_t(index));
  const SceneObject* kind = &item.ViewType();
  if (viewToRecycle && templates[viewToRecycle] == kind) {
    item.Bind(*viewToRecycle);
    return *viewToRecycle;
  }
  if (viewToRecycle) ReleaseView(*viewToRecycle);

  auto& spare = pools[kind];
  // A spare view may have been destroyed while it waited.
  std::erase_if(spare, [](auto& view) { return !view; });
  SceneObject* view = nullptr;
  if (spare.empty()) {
    view = &kind->CloneInto(nullptr);
  } else {
    view = spare.back().Get();
    spare.pop_back();
  }
  templates[view] = kind;
  item.Bind(*view);
  return *view;
}

void ListAdapter::ReleaseView(SceneObject& view) {
  auto handedOut = templates.extract(&view);
  if (handedOut) pools[handedOut.mapped()].push_back(&view);
}

void ListAdapter::ClearPools() {
  for (auto& [kind, spare] : std::exchange(pools, {})) {
    for (auto& view : spare) {
      if (view) view->Destroy();
    }
  }
}
