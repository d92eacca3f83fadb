/*
 * Runs a scene in which the explorer speaks in a bubble over his head. The scene's Init makes the
 * bubble, which shows the words and calls back once they are printed; only then does AwaitReader
 * start the timer that ends the scene. Closing works both ways: a bubble that starts to close ends
 * the scene, and a scene that is closed closes its bubble. The hook at the end registers the
 * bubble's type and lets CutSceneManager make such scenes.
 */
#include "game/features/locations/ExpeditionCutScene.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/config/Localization.h"
#include "game/features/locations/ExpeditionCharacter.h"
#include "game/features/tutorials/scenes/CutSceneManager.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

TimerManager& Timers() { return MainController::Instance()->TimerManager(); }

Vector2 HeadOf(const ExpeditionCharacter& character) {
  constexpr float above = 20;
  return {character.Place().Position().x, character.Figure().Max().y + above};
}

}  // namespace

void ExpeditionCharacterTooltip::Init(ExpeditionCharacter& speaker, const std::string& words, std::function<void()> onEndPrint) {
  AnimatedTooltip::Init();
  character = &speaker;
  localizationText = words;
  // Places the bubble at once, so that it needn't wait for the next update to stand over the
  // speaker.
  OnLateUpdate();
  // The tap that has brought the scene may still be under way.
  closeButton->SetInteractable(false);
  closeButton->OnClick.On(this, [this] { Close(); });
  Timers().MakeTimer(std::chrono::milliseconds(500), {this, [this] { closeButton->SetInteractable(true); }});
  Start(Utils::ShowTextRoutine(text, words, ONE_LETTER_TIME, {}, {this, std::move(onEndPrint)}));
}

std::chrono::duration<double> ExpeditionCharacterTooltip::GetDuration() const {
  // Bytes of the form 10xxxxxx only continue a UTF-8 character, so they aren't counted: two
  // Cyrillic letters take four bytes but count as 2.
  auto letters = std::ranges::count_if(localizationText, [](char c) { return (c & 0xc0) != 0x80; });
  // 200 letters give 200 * 0.005 * 2 + 4 = 6 seconds; an empty text still gets 4.
  return std::chrono::duration<double>(double(letters) * ONE_LETTER_TIME * 2 + DEF_DURATION);
}

// Who leaves the expedition while somebody speaks leaves his words behind, too.
void ExpeditionCharacterTooltip::OnLateUpdate() {
  if (!character) return Close();
  auto& own = RectTransform::Of(Object());
  auto& ui = *UIController::Instance();
  // SetPosition moves the pivot while all the reckoning here is for the middle, so toMiddle is
  // taken off at the end.
  Vector2 size = own.Size() * WindowPlace::ScaleOfPanels(), toMiddle = size * (0.5f - own.Pivot());
  auto inSight = [&](Vector2 wanted) {
    // The middle may move by half of the room left over: 400 either way for a bubble of 200 on a
    // canvas of 1000. A bubble larger than the canvas gets a limit of 0 and stays centred.
    Vector2 limit = glm::max((ui.UI().LocalRect().Size() - size) / 2.f, Vector2(0)), onScreen = glm::clamp(wanted, -limit, limit);
    return ui.Hud() ? ui.Hud()->PlaceForSign(onScreen, Rect::Between(-size / 2.f, size / 2.f)) : onScreen;
  };
  Vector2 overHead = ui.MakeCanvasFromMap(HeadOf(*character)) + Vector2(0, size.y / 2), place = inSight(overHead);
  float underFeet = ui.MakeCanvasFromMap(character->Figure().Min()).y - size.y / 2;
  if (place.y < overHead.y) place = inSight({overHead.x, underFeet});  // his face stays free
  Place().SetPosition(place - toMiddle);
  // Once the bubble has been shifted, the pointer would no longer point at his head.
  pointer->SetActive(place == overHead);
}

void ExpeditionCharacterCutScene::Init() {
  auto& layer = UIController::Instance()->ActionTooltips().Object();
  tooltip =
      ResourcesManager::Instance()->InstantiateTemplate<ExpeditionCharacterTooltip>(ExpeditionCharacterTooltip::TEMPLATE_PATH, &layer);
  // The base's Close, not the scene's own, since the bubble is already closing.
  tooltip->OnStartClose.On(this, [this](AnimatedTooltip*) { CutScene::Close(); });
  tooltip->Init(*character, Localization::Loc(Phrases.front().LocKey), [self = Ref(this)] {
    if (self) self->AwaitReader();
  });
  // StartTutor() is called only if the scene wants the camera, and the camera goes to him only if
  // that returns false.
  if (Data.Camera && !StartTutor()) LookAtHim();
  if (Data.Animation.empty()) return;
  // He talks until the bubble starts to close. Without a bubble finish is called at once, as
  // nothing else would end the talking.
  auto talk = [tooltip = tooltip](const ExpeditionCharacter::Finish& finish) {
    if (tooltip) tooltip->OnStartClose.On(tooltip.Get(), [finish](AnimatedTooltip*) { finish(); });
    else finish();
  };
  character->ShowTalkingAnimation(Data.Animation, ExpeditionCharacter::OnWork::OfValues(talk));
}

void ExpeditionCharacterCutScene::LookAtHim() {
  // Input stays blocked while the camera moves. Arrival and a stopped scroll both call release;
  // the copies share isHeld, so only the first call lifts the block.
  MainController::Instance()->InputManager->SetBlockInput(true);
  // A window that opens stops the camera on its way.
  auto release = [isHeld = std::make_shared<bool>(true)] {
    auto game = MainController::Instance();
    if (std::exchange(*isHeld, false) && game && game->InputManager) game->InputManager->SetBlockInput(false);
  };
  Vector2 place(character->Place().Position());
  MapController::Instance()->CameraBehaviour->ScrollCameraTo(place, 0.5f, Callback<>::OfValues(release)).OnKill(release);
}

// While a window is open nobody reads it.
void ExpeditionCharacterCutScene::AwaitReader() {
  if (!tooltip) return;
  auto& windows = Windows();
  timer = Timers().MakeTimer(std::chrono::duration_cast<Duration>(tooltip->GetDuration()), {this, [this] { Close(); }});
  windows.OnWindowOpeningStart.On(tooltip.Get(), [timer = timer](BaseWindow*) { timer->Pause(); });
  windows.OnLastWindowClosed.On(tooltip.Get(), [timer = timer] { timer->Resume(); });
  // A window that is already open sends no opening event, so the timer is paused by hand.
  if (windows.IsAnyWindowOpen()) timer->Pause();
}

void ExpeditionCharacterCutScene::Close() {
  // Copied first, so that no member is needed after the base has closed the scene.
  auto closing = tooltip;
  CutScene::Close();
  if (closing) closing->Close();
}

static const AtStart explorer([] {
  ComponentClass::Register<ExpeditionCharacterTooltip>("ExpeditionCharacterTooltip")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
  CutSceneManager::OverExplorer = [](const CutSceneData& data, int dialogue) -> std::unique_ptr<CutScene> {
    // Without an explorer on the map there is no scene.
    auto character = ExpeditionCharacter::Current();
    return character ? std::make_unique<ExpeditionCharacterCutScene>(data, dialogue, *character) : nullptr;
  };
});
