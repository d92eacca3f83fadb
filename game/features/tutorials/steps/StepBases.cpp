/*
 * Runs the tutorial steps that lead the player over the map, into a window or to one element of
 * the interface. A map step locks the interface and steers the camera. A window step opens its
 * window and then hands itself over, so that the window can call back into PointAt or
 * UnlockChildren. A HUD step finds its element first and passes it to the click step, which waits
 * for the tap. Handlers are tied to Life(), and OnEndStep gives back what was taken: camera
 * dragging, the scrolling of lists, an added button.
 */
#include "game/features/tutorials/steps/StepBases.h"

#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/tutorials/Hole.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// ---- The map

bool MapTutorialStep::CanPassClick(const Component* mapObject) const { return !blockAll && (!EntityBeh || mapObject == EntityBeh.Get()); }

void MapTutorialStep::SetCanDrag(bool to) { MapController::Instance()->CameraBehaviour->canDrag = to; }

void MapTutorialStep::OnStartStep() {
  // The flag is read once, here, so a step has to set canDrag before it starts.
  SetCanDrag(canDrag);
  LockUI(true);
}

// Dragging comes back whatever canDrag said, so that a step can't leave the player with a fixed
// camera.
void MapTutorialStep::OnEndStep() {
  StopScroll();
  SetCanDrag(true);
}

void MapTutorialStep::ScrollTo(Vector2i cell, Callback<> onArrival) {
  ScrollTo(Vector2(MapUtils::MakePixelsFromIsometric(cell)), std::move(onArrival));
}

// A window that opens stops the camera on its way, and so does a screen that changes its shape. Then it is there at once: nobody else would
// lead the player on.
void MapTutorialStep::ScrollTo(Vector2 world, Callback<> onArrival, std::optional<float> seconds) {
  // Arrival and kill share this check, and the first of them to ask uses it up. So onArrival runs
  // at most once for each scroll, and not at all when the step is gone or finished by then.
  auto isUnderway = [step = Ref(this), isOver = std::make_shared<bool>()] {
    return !std::exchange(*isOver, true) && step && step->Life() && !step->IsFinished();
  };
  auto arrive = Callback<>::OfValues([isUnderway, onArrival] {
    if (isUnderway()) onArrival();
  });
  auto& camera = *MapController::Instance()->CameraBehaviour;
  // Without a given time the distance decides how long it takes, as the speed is constant.
  scroll = seconds ? camera.ScrollCameraTo(world, *seconds, arrive) : camera.ConstSpeedScrollCameraTo(world, arrive);
  scroll.OnKill([isUnderway, onArrival, world, &camera] {
    if (!isUnderway()) return;
    camera.SetLocalPosition(world);
    onArrival();
  });
}

void MapTutorialStep::StopScroll() {
  if (scroll.IsActive()) MapController::Instance()->CameraBehaviour->Stop(scroll);
}

// ---- Windows

void WindowedTutorialStep::OnStartStep() {
  // No window means nothing to point at, so the whole tutorial ends before anything is locked.
  window = UIController::Instance()->WindowManager().OpenWindowFromStackOrQueue(WindowName);
  if (!window) return EndCurrentTutorial();
  SetBlockInput(true);
  LockUI(lockVisual);
  // A window that already stands open won't report its opening again, so the step goes straight
  // on.
  if (window->State() == WindowState::Opened) return OnWindowOpened();
  window->OnOpened.On(Life(), [this] { OnWindowOpened(); });
  // Until the window is open, its closing ends the tutorial outright. OnWindowOpened swaps this
  // for the handler that subclasses can override.
  closed = window->OnClosed.On(Life(), [this] { EndCurrentTutorial(); });
  // This comes last because the opening may finish within the call, and both handlers have to be
  // in place by then.
  if (synchronousOpenWindow) window->CheatFinishOpen();
}

void WindowedTutorialStep::OnWindowOpened() {
  // The early handler has to go first, or one closing would both end the tutorial and call
  // OnStepInterruptedByWindowClose.
  closed.End();
  closed = window->OnClosed.On(Life(), [this] { OnStepInterruptedByWindowClose(); });
  OnStartWindowStep();
}

void WindowedTutorialStep::OnStartWindowStep() { window->SetTutorial(*this, id, Alternative); }

void WindowedTutorialStep::OnEndStep() {
  // From here on the window may close without being taken for an interruption.
  closed.End();
  // The lists get back the directions they had before the step. The exchange empties the record,
  // so a second call would restore nothing, and lists that are gone by now are passed over.
  for (auto& [list, isHorizontal, isVertical] : std::exchange(heldLists, {})) {
    if (!list) continue;
    list->SetHorizontal(isHorizontal);
    list->SetVertical(isVertical);
  }
  if (window) window->UnSetTutorial(*this, id, Alternative);
}

void WindowedTutorialStep::UnlockChildren(const std::vector<SceneObject*>& children) {
  for (auto* child : children) UILock->UnlockChild(*child);
}

// Needs the lock that OnStartStep has set, as UnlockChildren uses UILock unchecked. Without an
// area the hole gets no limit to the visible part.
void WindowedTutorialStep::PointAt(SceneObject& element, float side, SceneObject* area) {
  UnlockChildren({&element});
  HoldListsStill(element);
  auto* seen = area ? &RectTransform::Of(*area) : nullptr;
  CreateHole().SetTo(element, {.side = side, .canPass = CanPass, .shakes = true, .userAvailableArea = seen});
}

// A swipe would take the element away, and with it the only opening.
void WindowedTutorialStep::HoldListsStill(SceneObject& element) {
  for (auto* list = element.FindInParents<ScrollView>(); list;) {
    // A list is recorded only once. If PointAt is called twice for elements of one list, the
    // second call would find both directions already off and save those as the state to restore,
    // and the list would stay stuck after the step.
    if (!std::ranges::count(heldLists, list, &HeldList::list)) heldLists.push_back({list, list->Horizontal(), list->Vertical()});
    list->StopMovement();
    list->SetHorizontal(false);
    list->SetVertical(false);
    // The search goes on above the list, so lists within lists are held too: a row in a scrolling
    // page gives two entries.
    auto* above = list->Object().Parent();
    list = above ? above->FindInParents<ScrollView>() : nullptr;
  }
}

// The tap that has led here doesn't count.
void WindowedTutorialStep::WaitAnyClickToFinish() {
  Frame::At(Frame::Phase::Timers).On(Life(), [this, begin = FrameTime::Count()] {
    if (!window || !Input::WasPressed() || FrameTime::Count() == begin) return;
    AudioController::TryPlaySound(AudioClipType::GenericClick);
    Finish();
  });
}

// ---- The rest of the interface

void ClickUiStep::OnStartStep() {
  UIElementTutorialStep::OnStartStep();
  SceneObject& element = UIElement->Object();
  auto* button = element.Find<Button>();
  auto* toggle = button ? nullptr : element.Find<Toggle>();
  if (toggle) {
    toggle->OnValueChanged.On(Life(), [this](bool) { Finish(); });
    return;
  }
  // A plain picture gets a button for the time of the step. It is remembered so that OnEndStep
  // removes this one and leaves an element's own button alone.
  if (!button && element.Find<Graphic>()) buttonAddedBySelf = button = &element.Add<Button>();
  if (button) {
    button->OnClick.On(Life(), [this] { Finish(); });
    return;
  }
  // Set before the tutorial ends, so that HudTutorialStep can tell on return that it must not make
  // a hole.
  isEnded = true;
  AssertAndEnd("component not implemented");
}

void ClickUiStep::OnEndStep() {
  if (buttonAddedBySelf) buttonAddedBySelf->Destroy();
}

HudTutorialStep::HudTutorialStep(std::string elementWay) : way(std::move(elementWay)) {
  // The path is looked up when the step starts, not when it is built, so the HUD may come later
  // than the step. A missing HUD or child gives null, which ends the tutorial.
  uiElementGetter = [this]() -> SceneObject* {
    auto* hud = UIController::Instance()->Hud();
    return hud ? hud->Object().Child(way) : nullptr;
  };
}

std::shared_ptr<HudTutorialStep> HudTutorialStep::Create(const std::string& way, bool canPass) {
  auto step = std::make_shared<HudTutorialStep>(way);
  // The leading colons are needed, as the member of the same name hides the type here.
  step->EndCallbackType = ::EndCallbackType::onWindowOpen;
  step->CanPass = canPass;
  step->isBuildingModeSupported = true;
  return step;
}

std::string HudTutorialStep::ToString() const { return ClickUiStep::ToString() + " (path = " + way + ")"; }

// Where the pointer hides nothing that matters and stays on the screen.
float HudTutorialStep::GetAngle(const std::string& way, HoleType holeType, float otherwise) {
  struct Angles {
    std::optional<float> hand;
    float arrow;
  };
  static const std::map<std::string, Angles> known{{HudBehaviour::SOCIAL_BUTTON_WAY, {90, -38}},
                                                   {HudBehaviour::SHOP_BUTTON_WAY, {180, 30}},
                                                   {HudBehaviour::QUEST_BUTTON_WAY, {0, -90}},
                                                   {HudBehaviour::SETTINGS_BUTTON_WAY, {0, -50}},
                                                   {"TopPanel/EnergyPanel", {0, 150}},
                                                   {"BottomPanel/MainPanel/HomeButton", {180, 30}},
                                                   {HudBehaviour::CITY_INFO_BUTTON, {0, 232}},
                                                   {HudBehaviour::MAP_WINDOW_BUTTON_WAY, {{}, -45}},
                                                   {HudBehaviour::HIDE_WALLS_MODE_WAY, {{}, -45}}};
  // Paths not listed get the caller's angle, and so do hole types other than arrow and hand. An
  // entry without a hand angle does the same for the hand: MAP_WINDOW_BUTTON_WAY with a fallback
  // of 10 gives 10 for the hand but -45 for the arrow.
  auto angles = known.find(way);
  if (angles == known.end()) return otherwise;
  if (holeType == HoleType::Arrow) return angles->second.arrow;
  return holeType == HoleType::Hand ? angles->second.hand.value_or(otherwise) : otherwise;
}

void HudTutorialStep::OnStartStep() {
  SceneObject* element = uiElementGetter();
  if (!element) return EndCurrentTutorial();
  auto* hud = dynamic_cast<DefHud*>(UIController::Instance()->Hud());
  bool isBuilding = MainController::Instance()->InputManager->InputMode() == InputMode::Building;
  if (!isBuildingModeSupported && isBuilding && hud) hud->BuildingModeOff();

  // The base class unlocks UIElement without checking it, so it has to be set before that call.
  UIElement = &RectTransform::Of(*element);
  ClickUiStep::OnStartStep();
  if (IsEnded()) return;
  element->OnDestroyed.On(Life(), [] { EndCurrentTutorial(); });
  auto holeType = AssitData ? AssitData->HoleType : HoleType::Arrow;
  CreateHole().SetTo(*element, {.side = GetAngle(way, holeType, arrowAngle), .canPass = CanPass, .shakes = true});
}
