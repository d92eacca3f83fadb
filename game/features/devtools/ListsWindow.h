#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ListAdapter.h"
#include "game/ui/PagedTooltip.h"
#include "game/ui/PartialSlider.h"
#include "game/ui/SmoothScroller.h"

// A row of the lists below; it only shows its number.
class NumberedRow : public Component {
 public:
  void Reuse(int number) { text->SetText(std::to_string(number)); }

  template <class Fields>
  void Describe(Fields& f) {
    f("text", text, Required);
  }

 private:
  Ref<Label> text;
};

// A window for developers with lists of a thousand items: one with two kinds of rows, one with two items in each row. Below them
// lies a strip that turns item by item, with a bar that counts them. "show Practice/Lists" in the console opens it.
class ListsWindow : public Component {
 public:
  void OnCreate() override;
  void OnStart() override;  // the strip knows its scroll view by then

  void InsertAbove();
  void CloseOrReopen();  // the first list, as a tab does
  void OpenHint();

  template <class Fields>
  void Describe(Fields& f) {
    f("list", list, Required);
    f("grid", grid, Required);
    f("row", row, Required);
    f("otherRow", otherRow, Required);
    f("pair", pair, Required);
    f("strip", strip, Required);
    f("steps", steps, Required);
    f("hint", hint, Required);
    f("hintButton", hintButton, Required);
  }

 private:
  using Pair = LayoutItemPair<NumberedRow, int>;

  std::shared_ptr<const IReusableViewProvider> ItemOf(int number) const;

  Ref<ExtListView> list, grid;
  Ref<NumberedRow> row, otherRow;
  Ref<Pair> pair;
  Ref<HorizontalSwipeRect> strip;
  Ref<PartialSlider> steps;
  Ref<PagedTooltip> hint;
  Ref<Button> hintButton;

  ListAdapter::Items items, pairs;
  std::optional<ListAdapter> listAdapter, gridAdapter;
  std::optional<SmartScrollSaver> saver;
  int firstNumber = 0;
  bool isOpen = true;
};
