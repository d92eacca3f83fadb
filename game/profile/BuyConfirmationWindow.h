/*
 * Declares the question and its window: the data holds the price, the purpose and the function
 * that gets the answer, and the window binds its price, picture and text by name.
 */
#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/PayData.h"
#include "game/profile/PriceTag.h"
#include "game/ui/BaseWindow.h"

struct BuyConfirmationData {
  ::Resource Resource;
  std::function<void(PayResult)> OnResult;  // once
  ::PayData PayData{};
};

// Asks before Brimbucks are spent.
class BuyConfirmationWindow : public AnsweringWindow<BuyConfirmationData, PayResult::Cancelled> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BuyConfirmation";

  void Init(Data given) override;
  void OnClickOk();
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    // The derived Describe hides the one of the base, so the base fields are bound only through
    // this call.
    BaseWindow::Describe(f);
    f("price", price, Required);
    f("image", image, Required);
    f("text", text, Required);
  }

 private:
  Ref<PriceTag> price;
  Ref<Image> image;
  Ref<LocalizationComponent> text;
};
