#include "game/city/tooltips/ActionTooltip.h"

#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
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
  over.OnDestroyEventView.On(this, [this](const Ref<::Entity>&) { Close(true); });
}

void ActionTooltip::OnClose() { AudioController::Instance()->PlaySound(CloseSound); }

void ActionTooltip::UpdatePosition() {
  if (!entity || !entity->EntityBehaviour) return;
  Vector2 place(entity->EntityBehaviour->Object().transform.Position());
  Object().transform.SetPosition(UIController::Instance()->MakeCanvasFromMap(place));
}

void SmartActionTooltip::Init(::Entity& over) {
  ActionTooltip::Init(over);
  Watching* until = &watching.emplace();
  over.OnEntityStateChanged.On(until, [this](const Ref<EntityState>&) { Close(); });
  Windows().OnWindowOpened.On(until, [this](BaseWindow*) { Close(); });
  MainController::Instance()->InputManager->OnMapClick.On(until, [this](const Ref<Component>& tapped, Vector2i) {
    bool isOwn = entity && tapped && tapped.Get() == entity->EntityBehaviour.Get();
    if (Opened() && !isOwn) Close();
  });
  UIController::Instance()->UI().OnResized.On(until, [this] { isUp.reset(); });
  UpdatePosition();
}

void SmartActionTooltip::OnClose() {
  watching.reset();
  ActionTooltip::OnClose();
}

void SmartActionTooltip::StandAbove(bool above) {
  isUp = above;
  if (triangleUp) triangleUp->SetActive(!above);
  if (triangleDown) triangleDown->SetActive(above);
}

void SmartActionTooltip::UpdatePosition() {
  float scale = WindowPlace::ScaleOfPanels(), distance = 20 * scale;
  if (!entity || !entity->EntityBehaviour) return;
  auto& ui = *UIController::Instance();
  auto& frame = *Object().Find<RectTransform>();
  Vector2 half = frame.LocalRect().Size() * scale / 2.f;
  Rect ground = entity->IsometricData->GetBounds();
  Vector2 top = ui.MakeCanvasFromMap({ground.Center().x, ground.Max().y});
  Vector2 bottom = ui.MakeCanvasFromMap({ground.Center().x, ground.Min().y});
  if (!isUp) StandAbove(bottom.y - 2 * half.y < -0.375f * ui.UI().LocalRect().height);
  Vector2 place = *isUp ? top : bottom, middle(0, *isUp ? half.y + distance : -half.y);
  Vector2 shown = ui.Hud() ? ui.Hud()->PlaceForSign(place, Rect::Between(middle - half, middle + half)) : place;
  Object().transform.SetPosition(shown + middle);
  for (auto& tail : {triangleUp, triangleDown}) {
    if (tail) Utils::PointTail(*tail, place);
  }
}

void NoRoadTooltip::UpdatePosition() {
  SmartActionTooltip::UpdatePosition();
  if (!entity || !entity->EntityBehaviour) return;
  Vector2 building(entity->EntityBehaviour->Object().transform.Position());
  handAnimation->transform.SetPosition(UIController::Instance()->MakeCanvasFromMap(building));
}
