/*
 * Fills two lists with the numbers 0 to 999, singly and in pairs, and keeps the first list's state
 * while it is closed. OnStart sets up the strip and its bar.
 */
#include "game/features/devtools/ListsWindow.h"

void ListsWindow::OnCreate() {
  constexpr int count = 1000;
  for (int i = 0; i < count; ++i) items.push_back(ItemOf(i));
  // Steps by two: (0, 1), (2, 3) up to (998, 999), so 500 rows.
  for (int i = 0; i < count; i += 2) {
    pairs.push_back(std::make_shared<ViewProvider<Pair, std::vector<int>>>(*pair, std::vector<int>{i, i + 1}));
  }
  listAdapter.emplace(items, RectTransform::Of(row->Object()).Size());
  gridAdapter.emplace(pairs, RectTransform::Of(pair->Object()).Size());
  list->Reuse(*listAdapter, 0);
  grid->Reuse(*gridAdapter, 0);
  saver.emplace(*listAdapter, *list);
}

void ListsWindow::OnStart() {
  constexpr int cells = 12;
  const auto& cell = *strip->Content()->Object().Children().front();
  // Starts at 1 because the copied cell is itself the first of the twelve.
  for (int i = 1; i < cells; ++i) cell.CloneInto(&strip->Content()->Object());
  int number = 0;
  for (auto* shown : strip->Content()->Object().FindAllInChildren<NumberedRow>()) shown->Reuse(++number);
  steps->SetMax(cells);
  steps->SetProgress(1);
  // Items count from 0, the bar from 1.
  strip->CurrentItemChangeObservable().On(this, [this](int item) { steps->SetProgress(item + 1); });
}

void ListsWindow::OpenHint() {
  auto& opened = hint->Object().CloneInto(&Object());
  opened.SetActive(true);
  opened.Find<PagedTooltip>()->Init(*hintButton);
}

std::shared_ptr<const IReusableViewProvider> ListsWindow::ItemOf(int number) const {
  // Holds for the negative numbers of InsertAbove, too: -5 % 5 is 0.
  const auto& kind = number % 5 == 0 ? *otherRow : *row;
  return std::make_shared<ViewProvider<NumberedRow, int>>(kind, number);
}

void ListsWindow::InsertAbove() {
  // The first new row is -1, the next -2. The saver is told only once the item is in place.
  items.insert(items.begin(), ItemOf(--firstNumber));
  saver->NotifyItemAdded(0);
}

void ListsWindow::CloseOrReopen() {
  isOpen = !isOpen;
  if (isOpen) return saver->ApplyStateAndAttachToListView();
  // The state must be saved before the list is cleared.
  saver->SaveStateAndDetachFromListView();
  for (auto* shown : list->Items()) shown->SetActive(false);
  list->Clear();
}
