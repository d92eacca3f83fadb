#pragma once
#include "game/profile/PriceTag.h"
#include "game/ui/BaseWindow.h"

// What is to be bought may have a price in Brimbucks, too. The rest is never sold for more than that.
struct CashOffer {
  int cash = 0;
  std::function<void()> accept;
};

// One need in the window below: how much of it there is, where it comes from, and what the rest costs.
class ResourceItem : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/NotEnoughWindow/ResourceItem";

  void Init(const Resource& needed, const std::optional<CashOffer>& instead = {});
  void SellRest(bool doesSell);  // not where a button of the window sells the same
  void Buy();

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("nameField", nameField, Required);
    f("countField", countField, Required);
    f("buyButton", buyButton, Required);
    f("price", price, Required);
    f("showButton", showButton, Required);
    f("checkMark", checkMark, Required);
  }

 private:
  void UpdateState();

  Resource resource, needResource;
  bool doesSell = true;
  std::optional<CashOffer> offer;
  bool isOfferBetter = false;
  std::function<void()> way;
  Ref<Image> icon;
  Ref<Label> nameField, countField;
  Ref<PriceTag> price;
  Ref<Button> buyButton, showButton;
  Ref<RectTransform> checkMark;
};

enum class NotEnoughResult { StartTutor, CloseWindow, Enough };

struct NotEnoughWindowData {
  std::vector<Resource> Resources;
  std::function<void(NotEnoughResult)> OnResult{};
  std::function<bool()> isWanted{};  // or there is nothing left to pay for
  std::optional<CashOffer> offer{};
};

// Shows what is missing and sells it. It closes by itself once everything is there.
class MultipleNotEnoughWindow : public AnsweringWindow<NotEnoughWindowData, NotEnoughResult::CloseWindow> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/NotEnoughWindow/NotEnoughWindow";

  void Init(Data given) override;
  void OnClose() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("layout", layout, Required);
  }

 private:
  void CheckEnoughResources();

  Ref<RectTransform> layout;
};

enum class NotEnoughCashResult { BankButtonClicked, Cancelled, Enough };

struct NotEnoughCashData {
  int NeedCount = 0;
  std::function<void(NotEnoughCashResult)> OnResult{};
  std::function<bool()> isWanted{};
};

// Brimbucks are missing: only the bank has them.
class NotEnoughCashWindow : public AnsweringWindow<NotEnoughCashData, NotEnoughCashResult::Cancelled> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/NotEnoughCashWindow";

  void Init(Data given) override;
  void GoToBank();
  void OnUpdate() override;
  void WindowComeOnTop() override { CheckEnough(); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("count", count, Required);
  }

 private:
  void UpdateState();
  void CheckEnough();

  Ref<Label> count;
};
