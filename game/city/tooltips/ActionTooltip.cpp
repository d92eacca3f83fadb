/*
 * Puts a panel over an entity of the map and moves it along by converting map pixels to canvas
 * places. The base Init ties the panel to its entity and closes it when the view goes. The smart
 * kind also subscribes to what should dismiss it, chooses a side once and keeps to it, and the one
 * for missing roads adds a hand on the building. Init has to come first, since the later steps
 * read the entity it stores.
 */
#include "game/city/tooltips/ActionTooltip.h"

#include "engine/input/Collider.h"
#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/Guide.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/Localization.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

void ActionTooltip::Init(::Entity& over) {
  AnimatedTooltip::Init();
  entity = &over;
  if (nameField) nameField->SetText(Localization::GetEntityName(over.Data->id));
  AudioController::Instance()->PlaySound(OpenSound);
  // The closing animation is skipped, as there is no view left for it to follow.
  over.OnDestroyEventView.On(this, [this](const Ref<::Entity>&) { Close(true); });
}

void ActionTooltip::OnClose() { AudioController::Instance()->PlaySound(CloseSound); }

void ActionTooltip::UpdatePosition() {
  if (!entity || !entity->EntityBehaviour) return;
  Vector2 place(entity->EntityBehaviour->Object().transform.Position());
  Object().transform.SetPosition(UIController::Instance()->MakeCanvasFromMap(place));
}

// A collider that reaches higher than the ground raises the roof; without a view or a collider the
// upper edge of the ground is used. The entity must be set, as it isn't checked here.
float ActionTooltip::Roof() const {
  auto* view = entity->EntityBehaviour ? entity->EntityBehaviour->EntityView.get() : nullptr;
  auto* outline = view ? view->Collider() : nullptr;
  float ground = entity->IsometricData->GetBounds().Max().y;
  return outline ? std::max(ground, outline->Bounds().Max().y) : ground;
}

void SmartActionTooltip::Init(::Entity& over) {
  ActionTooltip::Init(over);
  // The subscriptions below belong to this object, so resetting it in OnClose ends them together,
  // and a closing panel no longer answers taps or windows.
  Watching* until = &watching.emplace();
  over.OnEntityStateChanged.On(until, [this](const Ref<EntityState>&) { Close(); });
  Windows().OnWindowOpened.On(until, [this](BaseWindow*) { Close(); });
  MainController::Instance()->InputManager->OnMapClick.On(until, [this](const Ref<Component>& tapped, Vector2i) {
    bool isOwn = entity && tapped && tapped.Get() == entity->EntityBehaviour.Get();
    // A tap during the opening is ignored, because Close() would remember it and shut the panel as
    // soon as it had opened. A tap on its own building doesn't count as elsewhere.
    if (Opened() && !isOwn) Close();
  });
  // A new canvas size makes the old side and lift stale, so the next update chooses both again.
  UIController::Instance()->UI().OnResized.On(until, [this] { isUp.reset(); });
  UpdatePosition();
}

void SmartActionTooltip::OnClose() {
  watching.reset();
  ActionTooltip::OnClose();
}

// Fixes the side, so that UpdatePosition stops choosing until the next resize. The triangle shown
// is the one facing the building: the upper one when the panel stands below.
void SmartActionTooltip::StandAbove(bool above) {
  isUp = above;
  if (triangleUp) triangleUp->SetActive(!above);
  if (triangleDown) triangleDown->SetActive(above);
}

// Where neither side has room, it covers as little of the building as it can: whoever taps that once more would press its button.
void SmartActionTooltip::UpdatePosition() {
  float scale = WindowPlace::ScaleOfPanels(), distance = 20 * scale;
  if (!entity || !entity->EntityBehaviour) return;
  auto& ui = *UIController::Instance();
  auto& frame = *Object().Find<RectTransform>();
  Vector2 half = frame.LocalRect().Size() * scale / 2.f;
  Rect ground = entity->IsometricData->GetBounds();
  Vector2 top = ui.MakeCanvasFromMap({ground.Center().x, Roof()}), above(0, half.y + distance);
  Vector2 bottom = ui.MakeCanvasFromMap({ground.Center().x, ground.Min().y}), below(0, -half.y);
  auto shown = [&](Vector2 place, Vector2 middle) {
    // The HUD may shift the place to make room for the panel, whose rectangle is given relative to
    // that place.
    return ui.Hud() ? ui.Hud()->PlaceForSign(place, Rect::Between(middle - half, middle + half)) : place;
  };
  if (!isUp) {
    // Raises the panel until its lower edge is no deeper than 0.375 of the canvas height. With a
    // height of 800, half.y 60 and bottom.y -250, the lift is 120 - 300 + 250 = 70, and the lower
    // edge lands at -250 + 70 - 120 = -300.
    lift = std::max(2 * half.y - 0.375f * ui.UI().LocalRect().height - bottom.y, 0.f);
    // It goes above only if the lift needed below is greater than the drop the HUD forces on it
    // above: a lift of 70 against a drop of 30 puts it above, and with neither it stays below.
    StandAbove(lift > top.y - shown(top, above).y);
  }
  bottom.y += lift;
  Vector2 place = *isUp ? top : bottom, middle = *isUp ? above : below;
  Object().transform.SetPosition(shown(place, middle) + middle);
  // The tails aim at the place before the HUD's shift, so they still point at the building when
  // the panel has been pushed aside.
  for (auto& tail : {triangleUp, triangleDown}) {
    if (tail) Utils::PointTail(*tail, place);
  }
}

void NoRoadTooltip::UpdatePosition() {
  SmartActionTooltip::UpdatePosition();
  if (!entity || !entity->EntityBehaviour) return;
  Vector2 building(entity->EntityBehaviour->Object().transform.Position());
  // Placed by the building and not by the panel, so the hand stays put whichever side the panel
  // takes.
  handAnimation->transform.SetPosition(UIController::Instance()->MakeCanvasFromMap(building));
}

void NoRoadTooltip::ShowRoads() {
  // Guide::Way may give no way, and then nothing happens.
  if (auto way = Guide::Way({HelpTopic::Road, entity->SceneId})) way();
}
