/*
 * Binds a window's prize panel, buttons, sector labels and icons, ad timer and rotation helper to
 * a template, together with a component that leads the player through an explanation of them. In
 * both classes Describe ties template keys to fields. The window reaches the explanation through a
 * reference bound under the key rules. Spinning, confirming the prize, the ad and help each have a
 * public handler, while private coroutines bring the prize on and off.
 */
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/features/rewards/FortuneWheelController.h"
#include "game/features/rewards/FortuneWheelRotationHelper.h"
#include "game/profile/PriceTag.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/BaseWindow.h"

// Explains the wheel once to each player, in three steps. Each shows its part of the window before everything else.
class FortuneWheelRules : public Component {
 public:
  static constexpr const char* CLIENT_VARS_KEY = "FORTUNE_WHEEL_RULES";
  static constexpr int STEPS_COUNT = 3;

  Event<> OnClosed;

  bool TryShow();
  void NextStep();
  void OnTap();  // beside the words: what they are about is lit, and looks like a button
  void PrevStep();
  void Close();

  template <class Fields>
  void Describe(Fields& f) {
    // The strings are the template's keys and need not match the members: nextText belongs to
    // nextButtonTetField. A member can be renamed alone, a key only together with the template.
    f("back", backButton, Required);
    f("text", rulesTextField, Required);
    f("nextText", nextButtonTetField, Required);
    f("steps", stepsAnimators, Required);
    f("contents", stepsContent, Required);
  }

 private:
  static void ShowContent(RectTransform& content, SceneObject& above);
  void SetStep(int to);

  Ref<SceneObject> backButton;
  Ref<Label> rulesTextField, nextButtonTetField;
  std::vector<Ref<AnimationStates>> stepsAnimators;
  std::vector<Ref<RectTransform>> stepsContent;  // what in the window each of them explains
  int stepIndex = 0;
};

// The wheel of fortune: a turn for a ticket or gems, and a film for a present.
class FortuneWheelWindow : public BaseWindow {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/FortuneWheelWindow/FortuneWheelWindow";
  static constexpr const char* MONEY_BIG_ICON_PATH = "Sprite/Awards/FortuneWheel/big/fw_gift_coins";
  static constexpr const char* GOODS_BIG_ICON_PATH = "Sprite/Awards/FortuneWheel/fw_icon_goods";
  static constexpr const char* CASH_BIG_ICON_PATH = "Sprite/Awards/FortuneWheel/db_brimbucks";
  // Two halves of one path: around a middle part abc they give
  // Sprite/Awards/FortuneWheel/big/abc_fw_big. The prefix already ends with a slash. The star is
  // repeated because it binds to one name, not to the whole declaration.
  static constexpr const char *BIG_ITEM_ICON_PATH = "Sprite/Awards/FortuneWheel/big/", *BIG_ITEM_ICON_SUFFIX = "_fw_big";
  static constexpr const char *WHEEL_ITEM_ICON_PATH = "Sprite/Awards/FortuneWheel/", *WHEEL_ITEM_ICON_SUFFIX = "_fw";

  void Init() override;
  void TryClose() override;
  void OnClose() override;

  void OnSpin();
  void OnPrizeOk();
  void OnAdButton();
  void OnShowHelp();

  template <class Fields>
  void Describe(Fields& f) {
    // This template hides the one in BaseWindow, so the base fields have to be described by an
    // explicit call, or they would be left out.
    BaseWindow::Describe(f);
    f("prize", Prize, Required);
    f("prizeText", PrizeText, Required);
    f("prizeIcon", PrizeIcon, Required);
    f("adButton", AdButton, Required);
    f("adWait", AdWaitPanel, Required);
    f("adWaitTimer", AdWaitTimer, Required);
    f("spinPanel", SpinPanel, Required);
    f("ticketButton", TicketButton, Required);
    f("cashButton", CashButton, Required);
    f("cashPrice", cashPrice, Required);
    f("ticketText", TicketText, Required);
    f("helpButton", HelpButton, Required);
    f("helpContainer", HelpContainer, Required);
    f("closeButton", CloseButton, Required);
    f("downPanel", DownPanel, Required);
    f("sectorTexts", SectorsTextList, Required);
    f("sectorIcons", SectorsIconList, Required);
    f("rotation", RotationHelper, Required);
    f("loader", Loader, Required);
    f("rules", Rules, Required);
  }

 private:
  bool RefreshWheelData();
  void RefreshTickets();
  void RefreshAds();
  void ShowSector(size_t index);
  void TryShowRules();
  void OnSpinPaid(bool isPaid);
  void OnSpun();
  void OnWheelRests();
  void AwaitFilm();
  // The award may be absent, so test the optional before reading it.
  void OnAdHandled(const std::optional<Resource>& award);
  void Block();  // until the prize is taken
  void SetPrize(const Resource& award);
  void ShowPrize();
  // Calling a Routine is not enough by itself: hand it to Start or await it from another one, as
  // ThankAndClose does with PlayedThrough.
  Routine PrizeAppears();
  Routine PrizeDisappears();
  Routine AllowClosing();
  void DropTimer();

  Ref<CanvasGroup> Prize;
  Ref<Label> PrizeText, TicketText;
  Ref<PriceTag> cashPrice;
  Ref<Image> PrizeIcon;
  Ref<Button> AdButton, TicketButton, CashButton, HelpButton, CloseButton;
  Ref<SceneObject> AdWaitPanel, SpinPanel, DownPanel, HelpContainer, Loader;
  Ref<TimerBehaviour> AdWaitTimer;
  std::vector<Ref<Label>> SectorsTextList;
  std::vector<Ref<Image>> SectorsIconList;
  Ref<FortuneWheelRotationHelper> RotationHelper;
  Ref<FortuneWheelRules> Rules;

  bool isBlocked = false;
  TimerPtr timer;  // until the next film
};
