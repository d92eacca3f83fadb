#include "game/features/events/SaucerSign.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/features/events/SaucerController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void SaucerSign::Open(Saucer& over) {
  auto* layer = &UIController::Instance()->ActionTooltips().Object();
  if (layer->FindInChildren<SaucerSign>()) return;
  if (auto* sign = ResourcesManager::Instance()->InstantiateTemplate<SaucerSign>(TEMPLATE_PATH, layer)) sign->Init(over);
}

void SaucerSign::Init(Saucer& over) {
  AnimatedTooltip::Init();
  saucer = &over;
  saucer->Hold(true);
  byeButton->OnClick.On(this, &SaucerSign::SayGoodbye);
  UIController::Instance()->WindowManager().OnWindowOpened.On(this, [this](BaseWindow*) { Close(); });
  MainController::Instance()->InputManager->OnMapClick.On(this, [this](const Ref<Component>&, Vector2i) { Close(); });
  OnLateUpdate();
}

void SaucerSign::SayGoodbye() {
  Close();
  SaucerController::Current()->SayGoodbye();
}

void SaucerSign::OnClose() {
  if (saucer) std::exchange(saucer, nullptr)->Hold(false);
}

void SaucerSign::OnDestroy() { OnClose(); }

void SaucerSign::OnLateUpdate() {
  if (saucer) Object().transform.SetPosition(UIController::Instance()->MakeCanvasFromMap(saucer->Top()));
}

static const AtStart component([] {
  ComponentClass::Register<SaucerSign>("SaucerSign")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
});
