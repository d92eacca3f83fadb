/*
 * Switches the shop window between its front panel and two kinds of category panel, and keeps
 * titles and buttons in step. Each Init starts on the front panel, and two of them may go on to a
 * page. SetCurrentPanel does the switching, while OpenShopPage also fills the panel and remembers
 * the page for ShowHint. An active back button means that a page is open, and TryClose relies on
 * that.
 */
#include "game/features/shop/ShopWindow.h"

#include "game/assets/AudioController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/ui/HintPanels.h"
#include "game/ui/ITutorials.h"

void ShopWindow::Init() {
  BaseWindow::Init();
  MaterialsField->Init(AwardType::material);
  MoneyField->Init(AwardType::money);
  CashField->Init(AwardType::cash);
  mainPanel->Init();
  SetCurrentPanel(*mainPanel);
  mainPanel->OnShopPageClicked.On(this, [this](ShopPage page) { OpenShopPage(page); });
  MapController::Instance()->Map->EntityPlaceManager->OnPlaceEntityFromShop.On(this, [this](const auto&...) { Close(); });
}

void ShopWindow::Init(ShopPage page) {
  Init();
  OpenShopPage(page);
}

void ShopWindow::Init(int entityId) {
  Init();
  auto* entity = DataBaseController::Instance().GetEntityData(entityId);
  // An unknown id, or an entity without shop data, leaves the window on the front panel.
  if (entity && entity->shopData) OpenShopPage(entity->shopData->shopPage);
}

CategoryPanel& ShopWindow::OpenShopPage(ShopPage page) {
  AudioController::Instance()->PlaySound(AudioClipType::GenericClick);
  CategoryPanel& panel = page == ShopPage::decor ? *decorCategoryPanel : *categoryPanel;
  // Must come before the hint button is set below, because SetCurrentPanel always hides that
  // button.
  SetCurrentPanel(panel);
  panel.Init(page);
  shopPage = page;
  pageTitle->SetAsLangKey(ShopEntries::TitleOf(page));
  shopHintButton->Object().SetActive(!ShopEntries::HintOf(page).empty());
  return panel;
}

void ShopWindow::SetCurrentPanel(Component& panel) {
  // The three panels are of different types; the casts give them one pointer type, so that each
  // can be compared with the chosen one by address.
  for (Component* one : {static_cast<Component*>(mainPanel.Get()), static_cast<Component*>(categoryPanel.Get()),
                         static_cast<Component*>(decorCategoryPanel.Get())}) {
    one->Object().SetActive(one == &panel);
  }
  bool isMain = &panel == mainPanel.Get();
  backButton->Object().SetActive(!isMain);
  title->Object().SetActive(isMain);
  pageTitle->Object().SetActive(!isMain);
  shopHintButton->Object().SetActive(false);
}

void ShopWindow::ShowHint() {
  HintPanel::CreateHint(*shopHintButton, Localization::Loc(ShopEntries::HintOf(shopPage)), "Prefabs/UI/Windows/ShopWindow/ShopHintPanel");
}

void ShopWindow::Back() {
  SetCurrentPanel(*mainPanel);
  AudioController::Instance()->PlaySound(AudioClipType::GenericClick);
}

// Goes back one layer at a time: first an open card, then the page, then the window itself. If
// CanClose says no, the first two are skipped and the base class decides.
void ShopWindow::TryClose() {
  if (CanClose() && mainPanel->HasCard()) return mainPanel->PutBackCard();
  if (CanClose() && backButton->Object().IsActive()) return Back();
  BaseWindow::TryClose();
}

void ShopWindow::SetTutorial(IWindowStep& step, int id, TutorialStepInfo info) {
  // The id has two meanings: an entity's id for shopInsideCategory, otherwise the number of a
  // ShopPage.
  if (info != TutorialStepInfo::shopInsideCategory) {
    SetCurrentPanel(*mainPanel);
    return mainPanel->SetTutorial(step, ShopPage(id));
  }
  auto* entity = DataBaseController::Instance().GetEntityData(id);
  if (!entity || !entity->shopData) return step.EndCurrentTutorial();
  // The page is opened first, since its panel has to be filled before the step can look for the
  // entity there.
  OpenShopPage(entity->shopData->shopPage).SetTutorial(step, id);
}

void ShopWindow::CloseByButton() {
  // Set for this one call and then put back to None, so closing in another way, as after placing
  // an entity, doesn't take this sound along.
  CloseSound = AudioClipType::ShopClose;
  Close();
  CloseSound = AudioClipType::None;
}
