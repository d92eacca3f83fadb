/*
 * Shows a sign over a saucer and keeps it in place frame by frame, until a window, a tap
 * elsewhere, the goodbye button or the saucer's departure closes it. Init holds the saucer and
 * OnClose releases it; a saucer reference that is still set means the release is still due.
 */
#include "game/features/events/SaucerSign.h"

#include "engine/ui/RectTransform.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/features/events/SaucerController.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

void SaucerSign::Open(Saucer& over) {
  auto* layer = &UIController::Instance()->ActionTooltips().Object();
  // A second tap while a sign is there leaves that one as it is.
  if (layer->FindInChildren<SaucerSign>()) return;
  if (auto* sign = ResourcesManager::Instance()->InstantiateTemplate<SaucerSign>(TEMPLATE_PATH, layer)) sign->Init(over);
}

void SaucerSign::Init(Saucer& over) {
  AnimatedTooltip::Init();
  saucer = &over;
  saucer->Hold(true);
  byeButton->Object().SetActive(!SaucerController::IsExpeditionRunning());  // or they would be back at once
  byeButton->OnClick.On(this, &SaucerSign::SayGoodbye);
  Windows().OnWindowOpened.On(this, [this](BaseWindow*) { Close(); });
  MainController::Instance()->InputManager->OnMapClick.On(this, [this](const Ref<Component>& tapped, Vector2i) {
    if (tapped != saucer) Close();  // the tap that has opened it comes, too
  });
  // Where there is room for the sign, too.
  MapController::Instance()->CameraBehaviour->ScrollCameraTo(Vector2(saucer->Object().transform.LocalPosition()), 0.5f);
  OnLateUpdate();
}

void SaucerSign::SayGoodbye() {
  Close();
  SaucerController::Current()->SayGoodbye();
}

void SaucerSign::OnClose() {
  // Both closing and destruction come through here. Emptying the reference first means the hold is
  // released once.
  if (saucer) std::exchange(saucer, nullptr)->Hold(false);
}

void SaucerSign::OnDestroy() { OnClose(); }

void SaucerSign::OnLateUpdate() {
  if (!saucer || saucer->Doing() == Saucer::State::flyAway) return Close();
  auto& ui = *UIController::Instance();
  Vector2 place = ui.MakeCanvasFromMap(saucer->Top());
  Rect frame = RectTransform::Of(Object()).LocalRect();
  float scale = WindowPlace::ScaleOfPanels();
  // The sign's frame is scaled before the HUD finds room for it: (-100, 0) to (100, 80) at scale
  // 0.5 becomes (-50, 0) to (50, 40). The sign may be moved aside, but the tail below still points
  // at the saucer.
  Object().transform.SetPosition(ui.Hud() ? ui.Hud()->PlaceForSign(place, Rect::Between(frame.Min() * scale, frame.Max() * scale)) : place);
  Utils::PointTail(*tail, place);
}

static const AtStart component([] {
  ComponentClass::Register<SaucerSign>("SaucerSign")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
});
