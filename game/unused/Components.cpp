// This folder holds what a template may name, and none of ours does today: it belongs to the kit that templates are built from.
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/ui/RegisterWindow.h"
#include "game/unused/Faders.h"
#include "game/unused/Fitters.h"
#include "game/unused/GroupMenuContainer.h"
#include "game/unused/MaterialAssigner.h"
#include "game/unused/PageTurner.h"
#include "game/unused/Pictures.h"
#include "game/unused/PromotionParts.h"
#include "game/unused/SimpleCamera.h"
#include "game/unused/Switches.h"
#include "game/unused/UIScreenShotMaker.h"
#include "game/unused/WaysToThings.h"
#include "game/unused/WindowParts.h"

// Pairs each class with the text by which a template can name it. C++ offers no lookup of a class
// by name at run time, so this text is the link: a class may be renamed freely, but a changed text
// no longer matches a template that uses the old one. Nothing else refers to this static object,
// so its file has to be linked in explicitly: out of a static library, a linker may drop an object
// file that nobody refers to, and the names would be missing without a build error.
static const AtStart components([] {
  ComponentClass::Register<ScaleFitter>("ScaleFitter");
  ComponentClass::Register<BubleFitter>("BubleFitter");
  ComponentClass::Register<TruncatedText>("TruncatedText");
  ComponentClass::Register<TextEffectFader>("TextEffectFader");
  ComponentClass::Register<LayoutElementsFader>("LayoutElementsFader");
  ComponentClass::Register<DissolveHelper>("DissolveHelper");
  ComponentClass::Register<HUDAnimElementScale>("HUDAnimElementScale");
  ComponentClass::Register<GradientRadialProgressBar>("GradientRadialProgressBar");
  ComponentClass::Register<CustomMeshImage>("CustomMeshImage");
  ComponentClass::Register<SpriteMeshOnCanvasComponent>("SpriteMeshOnCanvasComponent");
  ComponentClass::Register<UIAtlasPackerHelper>("UIAtlasPackerHelper");
  ComponentClass::Register<ActivateWidget>("ActivateWidget");
  ComponentClass::Register<SimpleRuntimeMigrator>("SimpleRuntimeMigrator");
  ComponentClass::Register<IPhoneXEnabler>("IPhoneXEnabler");
  ComponentClass::Register<ImprovedDropdown>("ImprovedDropdown");
  ComponentClass::Register<ToggleChildrenHider>("ToggleChildrenHider");
  ComponentClass::Register<SwapImageToggle>("SwapImageToggle");
  ComponentClass::Register<ToggleEnum>("ToggleEnum");
  ComponentClass::Register<ToggleGroupAssister>("ToggleGroupAssister");
  ComponentClass::Register<Notificator>("Notificator");
  ComponentClass::Register<ExtButtonWithLinks>("ExtButtonWithLinks");
  // An operation ties a text to a member function. Here the two differ, as Destroy stands for
  // DestroyObject, and NeedsCall repeats the text and not the method's name, so both texts must
  // change together.
  ComponentClass::Register<Closable>("Closable")
      .Operation("Close", &Closable::Close)
      .Operation("Destroy", &Closable::DestroyObject)
      .NeedsCall("Destroy");
  ComponentClass::Register<OpenWindowButton>("OpenWindowButton");
  ComponentClass::Register<BlockCanvasRaycast>("BlockCanvasRaycast");
  ComponentClass::Register<UIScreenShotMaker>("UIScreenShotMaker");
  // The base is stated by hand here, while the windows registered through RegisterWindow name none
  // at the call.
  ComponentClass::Register<StaticWindow>("StaticWindow").Extends<BaseWindow>();
  ComponentClass::Register<SimpleTooltipButton>("SimpleTooltipButton");
  ComponentClass::Register<SimpleTooltipController>("SimpleTooltipController");
  RegisterWindow<DummyPromotionWindow>("DummyPromotionWindow");
  ComponentClass::Register<OpenLinkedPromoWindow>("OpenLinkedPromoWindow");
  ComponentClass::Register<HalloweenAnimationListener>("HalloweenAnimationListener")
      .Operation("OnGiftRecieved", &HalloweenAnimationListener::OnGiftRecieved);
  // OnAppeared and Close get no Operation here, unlike the Destroy that Closable asks for, so look
  // first at the base, RandomQuestAwardBehaviour, for what they are bound to.
  ComponentClass::Register<NewYearAwardAnimationHelper>("NewYearAwardAnimationHelper")
      .Extends<RandomQuestAwardBehaviour>()
      .NeedsCall("OnAppeared")
      .NeedsCall("Close");
  RegisterWindow<StaticCutSceneWindow>("StaticCutSceneWindow");
  ComponentClass::Register<ItemResourceCounterSetup>("ItemResourceCounterSetup");
  ComponentClass::Register<UnlockPriceItem>("UnlockPriceItem");
  ComponentClass::Register<EntityShowTutorialWidget>("EntityShowTutorialWidget");
  ComponentClass::Register<ResourceTutorialWidget>("ResourceTutorialWidget");
  ComponentClass::Register<ItemResourceTutorialWidget>("ItemResourceTutorialWidget");
  ComponentClass::Register<MaterialAssigner>("MaterialAssigner");
  ComponentClass::Register<FrameAnimCanvasHelper>("FrameAnimCanvasHelper");
  ComponentClass::Register<SimpleCamera>("SimpleCamera");
  ComponentClass::Register<PageTurner>("PageTurner");
  ComponentClass::Register<PageSide>("PageSide");
  // Of the page classes only the container offers operations; the other two are registered by name
  // alone. If one of its methods is renamed, change the pointer and keep the quoted text.
  ComponentClass::Register<PageContainer>("PageContainer")
      .Operation("OnLeftClick", &PageContainer::OnLeftClick)
      .Operation("OnRightClick", &PageContainer::OnRightClick);
  ComponentClass::Register<GroupElement>("GroupElement");
  ComponentClass::Register<GroupMenuContainer>("GroupMenuContainer");
});
