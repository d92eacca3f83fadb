#include "app/parts/StoreDialogue.h"

#include "engine/draw/Graphics.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "game/base/BuildConfig.h"

void StoreDialogue::Install() {
  ComponentClass::Register<StoreDialogue>("StoreDialogue")
      .Operation("Buy", &StoreDialogue::Choose<StoreChoice::Buy>)
      .Operation("Cancel", &StoreDialogue::Choose<StoreChoice::Cancel>)
      .Operation("Decline", &StoreDialogue::Choose<StoreChoice::Decline>)
      .Operation("Crash", &StoreDialogue::Choose<StoreChoice::Crash>)
      .Operation("Forge", &StoreDialogue::Choose<StoreChoice::Forge>)
      .Operation("Slow", &StoreDialogue::Choose<StoreChoice::Slow>);
  SimulatedStore::ask = [](const StoreProduct& product, std::function<void(StoreChoice)> onChoice) {
    Templates::Instantiate<StoreDialogue>("Practice/Store").Ask(product, std::move(onChoice));
  };
}

void StoreDialogue::Ask(const StoreProduct& product, std::function<void(StoreChoice)> onChoiceMade) {
  title->SetAsLangKey(product.title);
  price->SetText(product.priceText);
  trouble->SetActive(BuildConfig::IsDebug || Graphics::isUnwatched);
  onChoice = std::move(onChoiceMade);
}

void StoreDialogue::OnUpdate() {
  if (!Input::WasPressed(Key::Back)) return;
  Input::UseUp(Key::Back);
  Close(StoreChoice::Cancel);
}

void StoreDialogue::Close(StoreChoice choice) {
  Object().Destroy();
  if (auto decide = std::exchange(onChoice, nullptr)) decide(choice);
}
