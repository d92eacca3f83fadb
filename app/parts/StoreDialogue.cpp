/*
 * Shows a purchase dialogue in place of a real store's and reports what was chosen. Install
 * registers the component with its operations and sets SimulatedStore::ask, which from then on
 * makes a new dialogue from the template for each question. Ask fills in the product and keeps the
 * callback, and Close takes the dialogue down and hands the choice to that callback.
 */
#include "app/parts/StoreDialogue.h"

#include <map>

#include "engine/draw/Graphics.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "game/base/BuildConfig.h"

namespace {

// A real store knows its products by name, in the language of the device.
std::string NameOf(const StoreProduct& product) {
  // Several products may share one text: cash.2 and offer.6 both lead to "#BANK_CASH_2".
  static const std::map<std::string, std::string> names = {{"brimstead.cash.1", "#BANK_CASH_1"},
                                                           {"brimstead.cash.2", "#BANK_CASH_2"},
                                                           {"brimstead.cash.3", "#BANK_CASH_3"},
                                                           {"brimstead.cash.4", "#BANK_CASH_4"},
                                                           {"brimstead.cash.5", "#BANK_CASH_5"},
                                                           {"brimstead.daily.1", "#BANK_DAILY_1"},
                                                           {"brimstead.daily.2", "#BANK_DAILY_2"},
                                                           {"brimstead.offer.1", "#PROMOTION_HAMPER"},
                                                           {"brimstead.offer.2", "#OFFER_GEMS"},
                                                           {"brimstead.offer.3", "#OFFER_HAMPER"},
                                                           {"brimstead.offer.4", "#PROMOTION_FIRST_PAYMENT"},
                                                           {"brimstead.offer.5", "#CONSUME_10904"},
                                                           {"brimstead.offer.6", "#BANK_CASH_2"},
                                                           {"brimstead.offer.7", "#BANK_CASH_3"},
                                                           {"brimstead.offer.8", "#BANK_CASH_4"},
                                                           {"brimstead.offer.9", "#BANK_CASH_5"},
                                                           {"brimstead.bingo.1", "#STALL_POT"}};
  auto found = names.find(product.id);
  // A product that the table lacks goes by the title it brings along.
  return found == names.end() ? product.title : found->second;
}

}  // namespace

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
  title->SetAsLangKey(NameOf(product));
  price->SetText(product.priceText);
  // The trouble part shows only in debug builds or when the game draws unwatched.
  trouble->SetActive(BuildConfig::IsDebug || Graphics::isUnwatched);
  onChoice = std::move(onChoiceMade);
}

void StoreDialogue::OnUpdate() {
  if (!Input::WasPressed(Key::Back)) return;
  // Used up, so that nothing asking later in the same frame takes this press for its own.
  Input::UseUp(Key::Back);
  Close(StoreChoice::Cancel);
}

void StoreDialogue::Close(StoreChoice choice) {
  Object().Destroy();
  // The exchange empties the member before the call, so a second Close finds nothing and the store
  // hears one answer at most. The callback runs from a local, after the dialogue was told to go,
  // and doesn't depend on the member any more.
  if (auto decide = std::exchange(onChoice, nullptr)) decide(choice);
}
