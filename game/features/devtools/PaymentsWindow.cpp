/*
 * Tries out payments: each button pays one sample price and the answer appears as text. Around it
 * stand a resource element in each of six styles, a set that reports the gems paid and a card.
 */
#include "game/features/devtools/PaymentsWindow.h"

#include "game/config/DataBaseController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/profile/ResourceElement.h"

namespace {

const std::vector<std::vector<Resource>> pricesToTry{{{AwardType::money, 100}},
                                                     {{AwardType::cash, 10}},
                                                     {{AwardType::energy, 3}},
                                                     {{AwardType::money, 250}, {AwardType::material, 20}, ItemResource(101, 5)}};

}  // namespace

void PaymentsWindow::Init() {
  BaseWindow::Init();
  auto buttons = prices->ChildList();
  for (size_t i = 0; i < buttons.size(); ++i) {
    // The index is captured by value and looked up at the click. There may be no more buttons than
    // prices, or at throws.
    buttons[i]->Find<Button>()->OnClick.On(this, [this, i] { Pay(pricesToTry.at(i)); });
  }
  using enum ResourceElementType;
  for (auto style : {big, small, mail, price, quest, questComplete}) {
    NeedResourceElement::Create(Resource(AwardType::money, 1250), *looks, style);
  }
  set->SetData({{AwardType::money, 250}, ItemResource(101, 2)},
               {this, [this](int paid) { result->SetText(fmt::format("{} gems", paid)); }});
  constexpr int bakery = 20;
  card->SetData(DataBaseController::Instance().GetNonNullEntityData(bakery));
}

void PaymentsWindow::Pay(const std::vector<Resource>& price) {
  // Stands until the answer comes. It is set before the call, so it can't overwrite an answer that
  // arrives at once.
  result->SetText("...");
  Player::Currencies().TryToUseResources(price, {this, [this](PayResult answer) { result->SetText(std::string(NameOf(answer))); }});
}
