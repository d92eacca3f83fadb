#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/profile/PayData.h"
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
    BaseWindow::Describe(f);
    f("price", price, Required);
    f("image", image, Required);
  }

 private:
  Ref<Label> price;
  Ref<Image> image;
};
