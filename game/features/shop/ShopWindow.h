#pragma once
#include "game/features/shop/CategoryPanel.h"
#include "game/features/shop/MainPanel.h"
#include "game/profile/Bank.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/BaseWindow.h"

// Where the player picks what to build. It closes as soon as that stands on the map, ready to be placed.
class ShopWindow : public BaseWindow, public IWindowFromData<ShopPage>, public IWindowFromData<int> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ShopWindow/ShopWindow";

  void Init() override;
  void Init(ShopPage page) override;
  void Init(int entityId) override;  // the page where it is sold

  CategoryPanel& OpenShopPage(ShopPage page);
  void Back();
  void OpenBank() { Bank::OpenWindowOnTop(); }
  void OpenCoins() { Bank::OpenWindowOnTop(BankType::Coins); }
  void OpenMaterials() { Bank::OpenWindowOnTop(BankType::Material); }
  void ShowHint();  // what the page is for
  void CloseByButton();
  void TryClose() override;                                                     // from a page back to all pages
  void SetTutorial(IWindowStep& step, int id, TutorialStepInfo info) override;  // to an entity inside its page, or to a page

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("pageTitle", pageTitle, Required);
    f("main", mainPanel, Required);
    f("category", categoryPanel, Required);
    f("decor", decorCategoryPanel, Required);
    f("materials", MaterialsField, Required);
    f("money", MoneyField, Required);
    f("cash", CashField, Required);
    f("hint", shopHintButton, Required);
    f("back", backButton, Required);
  }

 private:
  void SetCurrentPanel(Component& panel);

  Ref<LocalizationComponent> title, pageTitle;
  Ref<MainPanel> mainPanel;
  Ref<CategoryPanel> categoryPanel;
  Ref<DecorCategoryPanel> decorCategoryPanel;
  Ref<CurrencyCounter> MaterialsField, MoneyField, CashField;
  Ref<Button> backButton, shopHintButton;
  ShopPage shopPage = ShopPage::houses;
};
