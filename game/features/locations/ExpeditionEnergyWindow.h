/*
 * Declares the window that sells expedition energy and the row that shows one pack. The window
 * makes its rows from a template and gives each a callback into Buy, so a row knows nothing about
 * payment.
 */
#pragma once
#include "game/config/ItemData.h"
#include "game/profile/EnergyWindow.h"

// A pack of energy for sale.
class ExpeditionEnergyItem : public Component {
 public:
  void Init(const ItemData& item, std::function<void()> onClick, bool isBestPrice);

  template <class Fields>
  void Describe(Fields& f) {
    f("text", text, Required);
    f("count", count, Required);
    f("icon", icon, Required);
    f("bestPrice", bestPrice, Required);
    f("button", button, Required);
    f("price", price, Required);
  }

 private:
  Ref<LocalizationComponent> text;
  Ref<Label> count;
  Ref<Image> icon;
  Ref<SceneObject> bestPrice;
  Ref<Button> button;
  Ref<PriceTag> price;
};

// What the explorer can eat before the journey goes on.
class ExpeditionEnergyWindow : public DataWindow<EnergyWindowData> {
 public:
  static constexpr const char* TEMPLATE_PATH = EnergyWindow::EXPEDITION_TEMPLATE_PATH;

  void Init(Data given) override;
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    // The base's fields have to be described too, or they would stay unbound.
    BaseWindow::Describe(f);
    f("item", itemTemplate, Required);
    f("panel", panel, Required);
    f("widget", energyWidget, Required);
    f("adButton", adButton, Required);
    f("nextFilm", nextFilm, Required);
    f("inventoryButton", inventoryButton, Required);
  }

 private:
  // The position is where the bonus sets out from once it is paid for.
  void Buy(const ItemData& item, Vector2 buttonPosition);
  void Give(const std::vector<Resource>& bonus, Vector2 from);
  void UpdateAd();

  // Energy must be set in it, as Init uses it straight away.
  Data data;
  // Names the template for the rows; it isn't a row itself.
  std::string itemTemplate;
  Ref<SceneObject> panel;
  Ref<EnergyWidget> energyWidget;
  Ref<Button> adButton, inventoryButton;
  Ref<NextFilm> nextFilm;
};
