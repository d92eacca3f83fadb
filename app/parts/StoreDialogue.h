#pragma once
#include "engine/ui/Label.h"
#include "platform/AppStore.h"

// What the simulated store shows over the game: the product, its price, and all ways in which a payment can go.
class StoreDialogue : public Component {
 public:
  static void Install();

  void Ask(const StoreProduct& product, std::function<void(StoreChoice)> onChoice);
  void OnUpdate() override;  // the back key is the store's while it lies over the game

  template <class Fields>
  void Describe(Fields& f) {
    f("title", title, Required);
    f("price", price, Required);
  }

 private:
  template <StoreChoice choice>
  void Choose() {
    Close(choice);
  }
  void Close(StoreChoice choice);

  Ref<Label> title, price;
  std::function<void(StoreChoice)> onChoice;
};
