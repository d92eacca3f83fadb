/*
 * Declares the HUD of the player's city in two layers. HudBehaviour holds the counters, the level,
 * the bubbles and the button handlers, and refreshes them through subscriptions that last from
 * Init to OnClose. DefHud adds the warehouse and the building mode with its own state. Both fill
 * their fields through Describe, and each override of Init and Describe calls the one of its base
 * first, since the derived part relies on fields that the base has bound.
 */
#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "game/config/LocalizationComponent.h"
#include "game/profile/Bank.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/EnergyWidget.h"
#include "game/profile/ExperienceBar.h"
#include "game/rules/Resource.h"
#include "game/ui/HudBase.h"
#include "game/ui/TooltipMessage.h"

// The player's own HUD: counters, level, energies, and the buttons that lead to the windows.
class HudBehaviour : public HudBase {
 public:
  // Where tutorials and others find the buttons.
  static constexpr const char* CITY_INFO_BUTTON = "TopPanel/XpProgress/LevelStar";
  // This path and those below run from the HUD's own object down to the child, name by name, so
  // renaming an object on the way breaks the lookup.
  static constexpr const char* QUEST_BUTTON_WAY = "BottomPanel/TopLeftPanel/QuestButtonLayout/animation/QuestButton";
  static constexpr const char* SHOP_BUTTON_WAY = "BottomPanel/RightBottomPanel/ShopButton";
  static constexpr const char* SOCIAL_BUTTON_WAY = "BottomPanel/LeftBottomPanel/FriendsButtonLayout/animation/Button";
  static constexpr const char* WAREHOUSE_BUTTON_WAY = "BottomPanel/RightBottomPanel/WarehouseButton";
  static constexpr const char* SETTINGS_BUTTON_WAY = "BottomPanel/LeftPanelOverall/LeftPanel/Setting";
  // FlightTarget looks this one up when a collection score is to fly, and gives null if the button
  // isn't there.
  static constexpr const char* STICKERBOOK_BUTTON_WAY = "BottomPanel/LeftPanelOverall/LeftPanel/StickerbookButton";
  static constexpr const char* PROMOTIONS_LAYOUT = "BottomPanel/Promotion/ScrollPanel/Viewport/PromotionLayout";
  static constexpr const char* MAP_WINDOW_BUTTON_WAY = "BottomPanel/LeftBottomPanel/MapWindowButton";
  static constexpr const char* MAP_WINDOW = "Prefabs/UI/Windows/MapWindow/MapWindow_expedition";  // the map of the world
  static constexpr const char* MAP_WINDOW_BUTTON_EXPEDITION_HOME = "BottomPanel/RightBottomPanel/HomeButton";
  static constexpr const char* HIDE_WALLS_MODE_WAY = "BuildingMode/AlphaModeButton";
  static constexpr const char* EDIT_MODE_BUTTON = "BottomPanel/EditModeButton";
  // Here the text is a key of the player's vars and not a path. Changing it would lose the marks
  // that are stored already.
  static constexpr const char* MAP_WINDOW_BUTTON_EXCLAMATION_VAR = "MAP_WINDOW_BUTTON_EXCLAMATION_VAR";
  static constexpr const char* FIRST_NEW_QUEST_TOOLTIP = "FIRST_NEW_QUEST_TOOLTIP";  // the player has seen one since the first tutorial

  // Where awards fly to.
  Ref<RectTransform> CashIcon, MoneyIcon, MaterialIcon, LevelStarIcon, InventoryButton;
  // The leading colons are needed: the first member has the same name as its type, and would hide
  // it inside the class.
  Ref<::EnergyWidget> EnergyWidget, ExpeditionEnergyWidget;

  // Gives the place on the interface where an award of this kind should land, or null if there is
  // none.
  RectTransform* FlightTarget(const ResourceType& kind) const override;

  // A bubble beside a button, unless the window that it leads to is open already.
  enum class TooltipType { Quest, Mail };
  // The caller can't tell whether the bubble was shown: the method returns quietly if the HUD is
  // off, the player is building, or the window is open or in the queue.
  void ShowTooltipMessage(TooltipType type, std::function<void()> onClick, const std::string& key);
  void ShowQuestTooltip(const std::string& key);
  virtual void ClearTooltips();

  void Init() override;
  // Ends the four subscriptions and then closes the base, so an override has to call it.
  void OnClose() override;
  void OnStateChange(HudState newHudState) override;

  // What the buttons do.
  void OpenEnergyWindow();
  void OpenMail() { OpenWindow(SOCIAL_WINDOW); }
  void OpenMap();
  void OpenInventory() { OpenWindow("Prefabs/UI/Windows/Inventory/InventoryCategoryWindow"); }
  void OpenShop() { OpenWindow("Prefabs/UI/Windows/ShopWindow/ShopWindow", true); }
  void OpenBank() { Bank::OpenWindowOnTop(); }
  void OpenCoins() { Bank::OpenWindowOnTop(BankType::Coins); }
  void OpenMaterials() { Bank::OpenWindowOnTop(BankType::Material); }
  void OpenCityInfoWindow() { OpenWindow("Prefabs/UI/Windows/StickerbookWindow/StickerbookWindow"); }
  void OpenSettings() { OpenWindow("Prefabs/UI/Windows/SettingsWindow/SettingsWindow"); }
  void OnQuestWindowOpen();

  // The strings are the names under which the fields are bound, so they are independent of the
  // members' spelling. The fields are marked Required, and the methods use them without asking for
  // null.
  template <class Fields>
  void Describe(Fields& f) {
    HudBase::Describe(f);
    f("cashIcon", CashIcon, Required);
    f("moneyIcon", MoneyIcon, Required);
    f("materialIcon", MaterialIcon, Required);
    f("levelStarIcon", LevelStarIcon, Required);
    f("inventoryButton", InventoryButton, Required);
    f("energyWidget", EnergyWidget, Required);
    f("expeditionEnergyWidget", ExpeditionEnergyWidget, Required);
    f("xpProgressBar", XPProgressBar, Required);
    f("xpField", xpField, Required);
    f("levelField", LevelField, Required);
    f("moneyField", MoneyField, Required);
    f("materialField", MaterialField, Required);
    f("cashField", CashField, Required);
    f("mapExclamationMark", bigMapButtonExclamationMark, Required);
    f("questTooltips", QuesTooltipMessageController, Required);
    f("mailTooltips", mailTooltipMessageController, Required);
  }

 private:
  static constexpr const char* SOCIAL_WINDOW = "Prefabs/UI/Windows/SocialWindow/SocialWindow";
  static constexpr const char* QUESTS_WINDOW = "Prefabs/UI/Windows/QuestsWindow/QuestsWindow";

  // Clears the bubbles that lead to the window now opening, as they have done their work.
  void OnWindowOpeningStart(const BaseWindow& window);
  void UpdateExperience() { ShowExperience(*XPProgressBar, *xpField); }
  void ShowLevel();
  // Also stores the state in the player's vars, from which Init restores it.
  void ShowBigMapButtonExclamationMark(bool show);

  // The slots are filled by number in Init: level, experience, opening windows, state of
  // locations. A fifth subscription needs a larger array.
  Subscription actions[4];  // what it listens to until another HUD takes its place
  Ref<Slider> XPProgressBar;
  Ref<LocalizationComponent> xpField, LevelField;
  Ref<CurrencyCounter> MoneyField, MaterialField, CashField;
  Ref<RectTransform> bigMapButtonExclamationMark;
  Ref<TooltipMessageController> QuesTooltipMessageController, mailTooltipMessageController;
};

// The HUD of the player's city, with the way into building mode.
class DefHud : public HudBehaviour {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/HUD/HUD";

  // The reference belongs to the HUD on show, so it shouldn't be kept beyond a change of HUD.
  static DefHud& Current();  // throws while another HUD is on show

  void Init() override;
  RectTransform* FlightTarget(const ResourceType& kind) const override;
  void OnBuildingModeClick();
  // May refuse: while elements move, or if the moved pieces can't be set down, the mode stays on.
  // Ask IsInBuildingMode afterwards if it matters.
  void BuildingModeOff();
  bool IsInBuildingMode() const { return isInBuildingMode; }

  template <class Fields>
  void Describe(Fields& f) {
    HudBehaviour::Describe(f);
    f("alphaModeToggle", alphaModeToggle, Required);
    f("warehouseButton", WarehouseButton, Required);
  }

  Ref<RectTransform> WarehouseButton;

 private:
  // Swaps the ordinary elements for those of building mode, or back. The callers check
  // groupsInMotion first; this method doesn't.
  void OpenElements(bool isBuilding);

  Ref<Toggle> alphaModeToggle;
  // Goes to 2 at the start of a switch and falls by one as each of the two groups arrives.
  int groupsInMotion = 0;  // no switch begins before the last one is over
  // Changes at the start of a switch, not at its end.
  bool isInBuildingMode = false;
};
