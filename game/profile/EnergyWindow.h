#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/EnergyWidget.h"
#include "game/profile/PriceTag.h"
#include "game/rules/Resource.h"
#include "game/ui/BaseWindow.h"

struct ItemData;

struct EnergyWindowData {
  Ref<::Energy> Energy;
  int NeedCount = 0;                 // what the caller lacks; nothing if the player has come by himself
  std::function<void()> Callback{};  // when the window has closed
};

// Offers to fill up an energy, or some of it for a film, from friends or out of the inventory.
class EnergyWindow : public DataWindow<EnergyWindowData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/EnergyWindow";
  static constexpr const char* EXPEDITION_TEMPLATE_PATH = "Prefabs/UI/Windows/AdventureSaleEnergy/AdventureSaleEnergyWindow";

  void Init(Data given) override;
  void Buy();
  void ShowAds();
  void AskFriends();
  void OpenInventory();
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("widget", widget, Required);
    f("text", text, Required);
    f("price", price, Required);
    f("buyButton", buyButton, Required);
    f("adButton", adButton, Required);
    f("adText", adText, Required);
    f("nextFilm", nextFilm, Required);
    f("friendsButton", friendsButton, Required);
    f("inventoryButton", inventoryButton, Required);
  }

 private:
  void UpdateState();

  Data data;
  const ItemData* fullEnergyItem = nullptr;
  float fullHeight = 0;  // with buttons
  Ref<EnergyWidget> widget;
  Ref<LocalizationComponent> text, adText;
  Ref<PriceTag> price;
  Ref<Button> buyButton, adButton, friendsButton, inventoryButton;
  Ref<NextFilm> nextFilm;
};
