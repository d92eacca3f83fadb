/*
 * Queues messages for each button and decides when one may appear. Show() adds to the queue,
 * TryShowNext() checks whether the moment fits, and ShowNext() builds the bubble from a template.
 * All controllers share the speaker, whose timed message has the turn, and the list of patient
 * bubbles, which stay until tapped. When either of these or the number of open panels changes,
 * SetSpeaker() works out anew which patient bubble may be seen.
 */
#include "game/ui/TooltipMessage.h"

#include "engine/input/EventSystem.h"
#include "engine/scene/Template.h"
#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/ITutorials.h"
#include "game/ui/JourneyScreen.h"
#include "game/ui/OpenPanel.h"
#include "game/ui/PatientBubble.h"
#include "game/ui/UIController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

const char* TemplateOf(TooltipMessage::Type type) {
  switch (type) {
    case TooltipMessage::Type::LeftQuest: return "Prefabs/UI/HUD/HUDTooltipMessageReverse";
    case TooltipMessage::Type::DoubleTap:
      return WindowPlace::IsUpright() ? "Prefabs/UI/HUD/DoubleTapHintUpright" : "Prefabs/UI/HUD/DoubleTapHint";
    case TooltipMessage::Type::Expedition: return "Prefabs/UI/HUD/HudTooltipMessageExpedition";
    default: return "Prefabs/UI/HUD/HUDTooltipMessage";
  }
}

// Only one button speaks at a time. What stays until the player taps it gives way to the others meanwhile.
Ref<TooltipMessageController> speaker;
// In the order of enabling. Only the last may show: with A and then B, B is seen, and A returns
// when B goes.
std::vector<Ref<PatientBubble>> patient;

void SetSpeaker(TooltipMessageController* to) {
  speaker = to;
  for (auto& bubble : patient) {
    auto& group = bubble->Object().GetOrAdd<CanvasGroup>();
    bool isItsTurn = !speaker && !OpenPanel::IsThere() && bubble == patient.back();
    // BlocksRaycasts stands for the present state. A bubble that is already right is left alone,
    // which spares the fade that TooltipMessage::Show() has just begun.
    if (group.BlocksRaycasts() != isItsTurn) group.SetVisible(isItsTurn);
  }
}

}  // namespace

void PatientBubble::OnEnable() {
  patient.push_back(this);
  // Passing the same speaker again changes nothing but the visibility of the bubbles.
  SetSpeaker(speaker.Get());
}

void PatientBubble::OnDisable() {
  // Has to leave the list before the refresh, or it would still count as the last one and keep the
  // others hidden.
  std::erase(patient, this);
  SetSpeaker(speaker.Get());
}

void OpenPanel::OnEnable() {
  ++open;
  SetSpeaker(speaker.Get());
}

void OpenPanel::OnDisable() {
  --open;
  SetSpeaker(speaker.Get());
}

void TooltipMessage::OnCreate() {
  button = Object().Find<Button>();
  button->OnClick.On(this, &TooltipMessage::Click);
  canvasGroup = &Object().GetOrAdd<CanvasGroup>();
  canvasGroup->SetVisible(false);
}

void TooltipMessage::Show(Data data) {
  Field->Object().GetOrAdd<LocalizationComponent>().SetAsLangKey(data.Key);
  destroyOnDisable = data.DestroyOnDisable;
  callback = std::move(data.Callback);
  target = data.Target;
  // Called by hand, so that the bubble stands at its target before it begins to appear.
  OnUpdate();
  if (data.OnDestroyCallback) OnDestroyed.On(this, std::move(data.OnDestroyCallback));
  canvasGroup->SetBlocksRaycasts(true);
  tween = Tween::Sequence();
  tween.Append(Tween::Fade(*canvasGroup, 1, 0.25f));
  if (data.HideAfterDelay) {
    // By default this makes 3 seconds in all: 0.25 to appear, 2.5 to stay, 0.25 to go.
    tween.AppendInterval(data.Duration.value_or(2.5f)).Append(Tween::Fade(*canvasGroup, 0, 0.25f));
    tween.OnComplete([this] { Object().Destroy(); });
  }
  tween.BindTo(this);
  if (!data.Jumping) return;
  auto& frame = RectTransform::Of(Object());
  // A pivot in the upper half means that the bubble hangs below its anchor, so it bobs downwards.
  // Otherwise it bobs left or right, away from the side its pivot is on.
  bool isBelow = frame.Pivot().y > 0.5f;
  Vector2 away = isBelow ? Vector2(0, -30) : Vector2(frame.Pivot().x > 0.5f ? -30 : 30, 0);  // from what it points at
  Tween::Move(Object(), frame.AnchoredPosition() + away, 0.5f).SetEase(Ease::OutCubic).SetLoops(Tween::endless, Tween::Loop::Yoyo);
}

void TooltipMessage::OnUpdate() {
  if (GreatMoment::IsOn()) tween.Pause();  // nobody reads it now
  else tween.Resume();
  if (!target) return;  // else it may move, such as a button that makes room for a newer one
  bool isAtItsLeft = RectTransform::Of(Object()).Pivot().x > 0.5f;
  Rect rect = target->LocalRect();
  // Takes the middle of the target's edge that faces the bubble.
  Place().SetPosition(target->Place().ToWorld(Vector2(isAtItsLeft ? rect.Min().x : rect.Max().x, rect.Center().y)));
}

void TooltipMessage::Click() {
  tween.Kill();
  button->SetInteractable(false);
  Object().Destroy();
  // The exchange empties the callback before it runs, so a second click could not run it again.
  if (auto call = std::exchange(callback, nullptr)) call();
}

// On the right, unless the screen ends there. On an upright one, where neither side has room, below. Nobody agrees before he can read it,
// and the button glows as long as its next tap pays.
void TooltipMessageController::CreateDoubleTapController(SceneObject& object, bool allowWindowAndTutor) {
  constexpr float width = 420;
  // If the screen ends at 960 and the object at 600, there are 360 left, less than the 420 needed,
  // so the bubble goes to the left unless the screen is upright.
  float room = UIController::Instance()->UI().LocalRect().Max().x - RectTransform::Of(object).WorldBounds().Max().x;
  auto& controller = object.Add<TooltipMessageController>();
  bool isAtItsLeft = room < width && !WindowPlace::IsUpright();
  // Set before Show(), which may build the bubble at once and picks the template by this type.
  controller.Type = isAtItsLeft ? TooltipMessage::Type::LeftQuest : TooltipMessage::Type::DoubleTap;
  controller.Show({.Key = "#MOBILE_CASH_CONFIRM_TEXT2", .Jumping = true, .AllowWindowAndTutor = allowWindowAndTutor, .Duration = 1.5f});
  EventSystem::IgnoreSecondTap();
  if (auto* face = object.FindInChildren<SinkingFace>()) Utils::MakeBlinkingImage(*face->Object().Find<Graphic>());
}

void TooltipMessageController::OnDisable() {
  // Gives the turn back only if it is its own; another controller's message goes on.
  if (speaker == this) SetSpeaker(nullptr);
}

void TooltipMessageController::Show(TooltipMessage::Data data) {
  tooltipMessagesQueue.push_back(std::move(data));
  // If the moment does not fit, the message stays queued until a later call.
  TryShowNext();
}

void TooltipMessageController::TryShowNext() {
  // A panel cuts the timed message short, and it is not queued again. The false keeps
  // ClearActive() from calling back into this method.
  if (speaker == this && OpenPanel::IsThere()) ClearActive(false);
  // Once another message could be shown, the old turn is over. It is given up even if the queue is
  // empty, so that patient bubbles come back.
  if (speaker == this && CanShow()) SetSpeaker(nullptr);
  if (tooltipMessagesQueue.empty() || !CanShow() || !Object().IsActiveInTree()) return;  // a hidden button keeps its news
  auto game = MainController::Instance();
  if (JourneyScreen::IsUp || (game && game->IsLoading())) return;  // nobody sees it behind the loading screen
  bool isBusy = GreatMoment::IsOn() || OpenPanel::IsThere() || ITutorials::Current().IsActive() || Windows().IsAnyWindowInQueueOrOpen();
  bool isHint = tooltipMessagesQueue.front().AllowWindowAndTutor;  // about what the player is just doing
  // Hints pass over both a busy screen and another speaker, and do not take the turn themselves
  // below.
  if (!isHint && (isBusy || speaker)) return;
  auto next = std::move(tooltipMessagesQueue.front());
  tooltipMessagesQueue.pop_front();
  bool isPatient = !next.HideAfterDelay;
  // A patient message must not become the speaker: SetSpeaker() shows such bubbles only while
  // there is none, so it would hide itself.
  if (!isHint && !isPatient) SetSpeaker(this);
  ShowNext(std::move(next));
  // Added after Show(), so that enabling it finds the bubble's state already set and can hide it
  // if it is not its turn.
  if (isPatient && activeTooltipMessage) activeTooltipMessage->Object().Add<PatientBubble>();
}

void TooltipMessageController::ShowNext(TooltipMessage::Data data) {
  AudioController::TryPlaySound(AudioClipType::QuestNew);
  auto& message = Templates::Instantiate<TooltipMessage>(TemplateOf(Type), data.Parent ? data.Parent.Get() : &Object());
  activeTooltipMessage = &message;
  // The data is moved away only here, after its Parent has been read.
  message.Show(std::move(data));
}

void TooltipMessageController::ClearActive(bool showNext) {
  if (!activeTooltipMessage) return;
  // The pointer is emptied before Destroy(), so whatever that sets off no longer finds an active
  // message.
  std::exchange(activeTooltipMessage, nullptr)->Object().Destroy();
  if (showNext) TryShowNext();
}

void TooltipMessageController::ClearAll() {
  // The waiting messages go first, so that none can follow the one on display.
  tooltipMessagesQueue.clear();
  ClearActive(false);
}
