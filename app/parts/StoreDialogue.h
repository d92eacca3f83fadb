#pragma once
#include "engine/ui/Label.h"
#include "game/config/LocalizationComponent.h"
#include "platform/AppStore.h"

// What the simulated store shows over the game: the product and its price, and to testers all ways in which a payment can go wrong.
class StoreDialogue : public Component {
 public:
  static void Install();

  void Ask(const StoreProduct& product, std::function<void(StoreChoice)> onChoice);
  void OnUpdate() override;  // the back key is the store's while it lies over the game

  template <class Fields>
  void Describe(Fields& f) {
    f("title", title, Required);
    f("price", price, Required);
    f("trouble", trouble, Required);
  }

 private:
  template <StoreChoice choice>
  void Choose() {
    Close(choice);
  }
  void Close(StoreChoice choice);

  Ref<LocalizationComponent> title;
  Ref<Label> price;
  Ref<SceneObject> trouble;
  std::function<void(StoreChoice)> onChoice;
};
