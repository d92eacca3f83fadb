#pragma once
#include "game/features/stickerbook/CollectionPage.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"

// Something about the page of the stickerbook that lies open. Most of it only wants to be read; then any tap goes on.
class StickerbookStep : public WindowedTutorialStep {
 public:
  explicit StickerbookStep(StickerbookHint hint) : WindowedTutorialStep(StickerbookWindow::TEMPLATE_PATH, int(hint)), hint(hint) {
    lockVisual = false;
  }

 protected:
  void OnStartWindowStep() override {
    WindowedTutorialStep::OnStartWindowStep();
    if (hint != StickerbookHint::Name && hint != StickerbookHint::NewSticker) WaitAnyClickToFinish();
  }

 private:
  StickerbookHint hint;
};

// Turns to a page, or to the stickers of a collection.
class OpenStickerbookPageStep : public WindowedTutorialStep {
 public:
  explicit OpenStickerbookPageStep(StickerbookPageType page, const StickerbookCollection* collection = nullptr)
      : WindowedTutorialStep(StickerbookWindow::TEMPLATE_PATH), page(page), collection(collection) {
    lockVisual = false;
  }

 protected:
  void OnStartWindowStep() override {
    auto& book = dynamic_cast<StickerbookWindow&>(*window);
    bool isOpen = book.CurrentPage().Type() == page;
    if (auto* stickers = dynamic_cast<CollectionPage*>(&book.CurrentPage()); stickers && collection)
      isOpen = &stickers->Shown() == collection;
    if (isOpen) return Finish();
    book.OnPageOpened.On(Life(), [this](StickerbookPageType) { Finish(); });
    if (collection) book.OpenCollection(*collection);
    else book.OpenPage(page);
  }

 private:
  StickerbookPageType page;
  const StickerbookCollection* collection;
};
