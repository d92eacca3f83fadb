/*
 * Ties component classes to the names that templates use for them, such as "Button" among the
 * "components" of a JSON object. It all happens in one static AtStart object. Some entries go on
 * in a chain: Operation gives a method a name that data can call, as "onClick": ["Close"] does,
 * and Extends names a base class. These strings are a contract with the templates: a C++ class can
 * be renamed freely, its string only together with the data.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/CachedImage.h"
#include "game/ui/ColorEffects.h"
#include "game/ui/ColorMatrixUtils.h"
#include "game/ui/ExtButton.h"
#include "game/ui/HintPanels.h"
#include "game/ui/HudAnimElement.h"
#include "game/ui/HudBase.h"
#include "game/ui/ImageEffects.h"
#include "game/ui/MessageController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/OpenPanel.h"
#include "game/ui/PagedTooltip.h"
#include "game/ui/PartialSlider.h"
#include "game/ui/PatientBubble.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/ScrollEdges.h"
#include "game/ui/SmallWidgets.h"
#include "game/ui/SmoothScroller.h"
#include "game/ui/SwipeListener.h"
#include "game/ui/Toggles.h"
#include "game/ui/TooltipMessage.h"
#include "game/ui/TooltipPanel.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowBack.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowWidgets.h"

static const AtStart components([] {
  ComponentClass::Register<ColorMatrixHelper>("ColorMatrixHelper");
  ComponentClass::Register<IgnoreParentColorMatrix>("IgnoreParentColorMatrix");
  ComponentClass::Register<TimerBehaviour>("TimerBehaviour");
  // The name "Button" brings an ExtButton, so a template's button also takes the fields text,
  // greyOnDisabled, analyticsEnabled and parentForAnalytics.
  ComponentClass::Register<ExtButton>("Button");  // all buttons of the game turn grey and bright in the same way
  ComponentClass::Register<ButtonSound>("ButtonSound");
  ComponentClass::Register<ToggleSound>("ToggleSound");
  ComponentClass::Register<ColliderButtonBehaviour>("ColliderButtonBehaviour");
  ComponentClass::Register<ColliderDownAndUpBehaviour>("ColliderDownAndUpBehaviour");
  // Its Describe marks button and spinner as Required, and it relies on that: OnCreate calls
  // SetWaiting(false), which uses both without asking whether they are there.
  ComponentClass::Register<WaitingSpinner>("WaitingSpinner");
  ComponentClass::Register<ToggleHider>("ToggleHider");
  ComponentClass::Register<Tab>("Tab");
  ComponentClass::Register<GreyScale>("GreyScale");
  ComponentClass::Register<ElementNumberField>("ElementNumberField");
  ComponentClass::Register<PlusMinusArrow>("PlusMinusArrow");
  ComponentClass::Register<UIController>("UIController");
  ComponentClass::Register<WindowManager>("WindowManager");
  ComponentClass::Register<WindowBack>("WindowBack");
  // The name for the data and the method may differ: "Close" runs CloseByTap here, but Close
  // itself on a TooltipPanel.
  ComponentClass::Register<BaseWindow>("BaseWindow")
      .Operation("Close", &BaseWindow::CloseByTap)
      .Operation("OnAppeared", &BaseWindow::OnAppeared)
      .Operation("OnCloseAnimationEvent", &BaseWindow::OnCloseAnimationEvent);
  // Registered through RegisterWindow, unlike BaseWindow itself; the result takes further
  // operations in the same way.
  RegisterWindow<MessageWindow>("MessageWindow")
      .Operation("OnOkClick", &MessageWindow::OnOkClick)
      .Operation("OnCancelClick", &MessageWindow::OnCancelClick);
  ComponentClass::Register<CachedImage>("CachedImage");
  ComponentClass::Register<AvatarBehaviour>("AvatarBehaviour");
  ComponentClass::Register<MessageController>("MessageController");
  // NeedsCall repeats the name given to Operation, so the two strings have to change together.
  ComponentClass::Register<SimpleMessage>("SimpleMessage")
      .Operation("OnAnimationEnd", &SimpleMessage::OnAnimationEnd)
      .NeedsCall("OnAnimationEnd");
  ComponentClass::Register<PictureMessage>("PictureMessage");
  // Offers the same three operation names as BaseWindow, so data can be written alike for windows
  // and tooltips.
  ComponentClass::Register<TooltipPanel>("TooltipPanel")
      .Operation("Close", &TooltipPanel::Close)
      .Operation("OnAppeared", &TooltipPanel::OnAppeared)
      .Operation("OnCloseAnimationEvent", &TooltipPanel::OnCloseAnimationEvent);
  ComponentClass::Register<PagedTooltip>("PagedTooltip").Extends<TooltipPanel>().Operation("OnNextClick", &PagedTooltip::OnNextClick);
  // HintPanel and PagedHintTooltip describe just their own fields and don't call the base's
  // Describe, as ExtButton does with Button's. Extends is where their base is named.
  ComponentClass::Register<HintPanel>("HintPanel").Extends<TooltipPanel>();
  ComponentClass::Register<PagedHintTooltip>("PagedHintTooltip").Extends<TooltipPanel>();
  // Needs no Extends: it is a plain Component, the dot for one page and not a panel.
  ComponentClass::Register<PagedHintTooltipPage>("PagedHintTooltipPage");
  ComponentClass::Register<TooltipMessage>("TooltipMessage");
  ComponentClass::Register<PatientBubble>("PatientBubble");
  ComponentClass::Register<OpenPanel>("OpenPanel");
  ComponentClass::Register<TooltipMessageController>("TooltipMessageController");
  ComponentClass::Register<PartialSlider>("PartialSlider");
  ComponentClass::Register<FadeElement>("FadeElement");
  ComponentClass::Register<FadeContainer>("FadeContainer");
  ComponentClass::Register<HorizontalSwipeRect>("HorizontalSwipeRect");
  ComponentClass::Register<ScreenSwipeListener>("ScreenSwipeListener");
  ComponentClass::Register<UISwipeListener>("UISwipeListener");
  ComponentClass::Register<CloseButtonBehaviour>("CloseButtonBehaviour");
  ComponentClass::Register<HUDAnimElement>("HUDAnimElement");
  // Its Describe marks topPanel and bottomPanel as Required, since OnStateChange uses both
  // unasked; the two lists of animation elements may be left out.
  ComponentClass::Register<HudBase>("HudBase");
});
