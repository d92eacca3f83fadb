/*
 * Waits for a tap on an element of the interface and points at it when it belongs to the HUD.
 * HudTutorialStep finds the element when it starts, stores it in UIElement and only then runs the
 * ClickUiStep part, which locks the rest of the interface and listens for the tap. The hole comes
 * last, once it is certain that there is something to tap.
 */
#include "game/features/tutorials/steps/InterfaceSteps.h"

#include "engine/ui/Toggle.h"
#include "game/base/MainController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/features/tutorials/Hole.h"
#include "game/ui/UIController.h"

void ClickUiStep::OnStartStep() {
  UIElementTutorialStep::OnStartStep();
  SceneObject& element = UIElement->Object();
  auto* button = element.Find<Button>();
  // A button wins over a toggle, and the toggle is looked for only where there is no button.
  // Either direction of the toggle finishes the step.
  auto* toggle = button ? nullptr : element.Find<Toggle>();
  if (toggle) {
    toggle->OnValueChanged.On(Life(), [this](bool) { Finish(); });
    return;
  }
  // An element that is only drawn gets a button for the time of the step. The field remembers it
  // for OnEndStep, while a button that was there before leaves the field null and survives.
  if (!button && element.Find<Graphic>()) buttonAddedBySelf = button = &element.Add<Button>();
  if (button) {
    button->OnClick.On(Life(), [this] { Finish(); });
    return;
  }
  // HudTutorialStep reads this after the call returns, to know that it must not create a hole.
  isEnded = true;
  AssertAndEnd("component not implemented");
}

void ClickUiStep::OnEndStep() {
  if (buttonAddedBySelf) buttonAddedBySelf->Destroy();
}

HudTutorialStep::HudTutorialStep(std::string elementWay) : way(std::move(elementWay)) {
  // The path is followed when the step starts and not here, so the step can be made before the HUD
  // exists.
  uiElementGetter = [this]() -> SceneObject* {
    auto* hud = UIController::Instance()->Hud();
    return hud ? hud->Object().Child(way) : nullptr;
  };
}

std::shared_ptr<HudTutorialStep> HudTutorialStep::Create(const std::string& way, bool canPass) {
  auto step = std::make_shared<HudTutorialStep>(way);
  step->EndCallbackType = ::EndCallbackType::onWindowOpen;
  step->CanPass = canPass;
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
  // With the shop button a hand gets 180 and an arrow 30. The map button has no angle for a hand,
  // so a hand there takes the caller's value, as do unlisted paths and other hole types.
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

  // The base part unlocks UIElement without a test for null, so it has to be set before the call.
  UIElement = &RectTransform::Of(*element);
  ClickUiStep::OnStartStep();
  if (IsEnded()) return;
  // Without its element the step could never be finished, so the whole tutorial ends with it.
  element->OnDestroyed.On(Life(), [] { EndCurrentTutorial(); });
  auto holeType = AssitData ? AssitData->HoleType : HoleType::Arrow;
  // The second button is unlocked and handed to the hole, but only a tap on the main element is
  // listened for here.
  auto* alternative = alternativeWay.empty() ? nullptr : UIController::Instance()->Hud()->Object().Child(alternativeWay);
  if (alternative) UILock->UnlockChild(*alternative);
  CreateHole().SetTo(*element, {.side = GetAngle(way, holeType, arrowAngle),
                                .canPass = CanPass,
                                .shakes = true,
                                .alternative = alternative ? &RectTransform::Of(*alternative) : nullptr});
}
