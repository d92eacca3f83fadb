/*
 * Brings the camera to a ghost, opens a window over it and sells photographs of it. ZoomAndOpen
 * blocks the map and lets Approach move the camera before the window is queued; the block lasts
 * until OnClose, or until Approach gives up. Each photograph runs from Roll through the payment,
 * the turning drum and the damage on the slider to TellShot. In between, isPaid marks it as paid
 * for but not yet reported, so closing the window early still reports it, and only once.
 */
#include "game/features/events/PhotoShootWindow.h"

#include "engine/base/Chance.h"
#include "engine/draw/Screen.h"
#include "game/assets/AudioController.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/Localization.h"
#include "game/features/locations/ExpeditionCharacter.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/HintPanels.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

// Where the view finder will be, and how tall the ghost in it, in units of the canvas.
struct Aim {
  Vector2 center{-390, 52};
  float size = 560;
};

// Upright, both values follow the scale of the window: at 0.5 the centre is (0, 200) and the ghost
// 280 tall.
Aim AimOnScreen() {
  Aim aim;
  if (!WindowPlace::IsUpright()) return aim;
  float scale = WindowPlace::ScaleFor({960, 1820});  // the window's own size there
  return {Vector2(0, 400) * scale, aim.size * scale};
}

void BlockMap(bool isBlocked) { MainController::Instance()->InputManager->SetBlockInput(isBlocked); }

// Where the camera has to be for that, and how much more than now it shows.
std::pair<Vector2, float> ViewFor(const GhostEntity& ghost, const Aim& aim) {
  auto& ui = *UIController::Instance();
  Rect bounds = ghost.EntityBehaviour->EntityView->Collider()->Bounds();
  // Below 1 it zooms in: a ghost 300 tall on the map, where the finder now covers 600, gives 0.5.
  float scale = bounds.Size().y / ui.MakeMapSizeFromCanvas({0, aim.size}).y;
  // The camera stands off the ghost by the finder's distance from the middle of the screen, so
  // that the ghost appears in the finder. The distance is scaled too, because after the zoom the
  // same piece of canvas covers a different piece of the map.
  return {bounds.Center() - ui.MakeMapSizeFromCanvas(aim.center) * scale, scale};
}

Routine Approach(Ref<GhostEntity> ghost, Callback<> onShot) {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  auto& ui = *UIController::Instance();
  auto [target, scale] = ViewFor(*ghost, AimOnScreen());
  // The longer of the two movements decides: a distance of 600 and a scale of 0.5 take max(0.6,
  // 0.5) = 0.6 seconds.
  float duration = std::clamp(std::max(glm::distance(target, camera.LocalPosition()) / 1000, std::abs(scale - 1)), 0.2f, 1.5f);
  camera.ZoomCameraTo(scale * camera.Camera().OrthographicSize(), duration);
  camera.ScrollCameraTo(target, duration);
  co_await Seconds(duration);
  // Another window may have come first.
  if (!ghost || !ghost->EntityBehaviour || ui.WindowManager().IsAnyWindowInQueueOrOpen()) {
    camera.ZoomCameraToValidZoom();
    // No window will open, so no OnClose will unblock the map.
    co_return BlockMap(false);
  }
  ui.WindowManager().AddWindowToQueue(PhotoShootWindow::TEMPLATE_PATH, PhotoShootData{ghost, std::move(onShot)});
}

}  // namespace

void PhotoShootWindow::ZoomAndOpen(GhostEntity& ghost, Callback<> onShot) {
  // ViewFor measures the ghost by its collider, so without one nothing starts and the map isn't
  // blocked.
  if (!ghost.EntityBehaviour || !ghost.EntityBehaviour->EntityView->Collider()) return;
  BlockMap(true);
  MapController::Instance()->Start(Approach(&ghost, std::move(onShot)));
}

// With segments 10, 20, 20, 50 and a damage of 18 the nearest is the first 20, and the run ends
// before the 50: {1, 2}. On a tie the earlier segment wins. Equal segments further on that don't
// adjoin the first run are left out.
std::pair<int, int> PhotoShootWindow::SegmentsFor(const std::vector<int>& segments, int damage) {
  auto isNearer = [damage](int a, int b) { return std::abs(a - damage) < std::abs(b - damage); };
  auto first = std::ranges::min_element(segments, isNearer);
  auto end = std::find_if(first, segments.end(), [first](int value) { return value != *first; });
  return {int(first - segments.begin()), int(end - segments.begin()) - 1};
}

void PhotoShootWindow::Init(PhotoShootData given) {
  BaseWindow::Init();
  data = std::move(given);
  auto& decor = *data.ghost->Data->decorData;
  // Dealt() subtracts from this, so it has to be set before the counter and the slider are filled.
  fullHealth = data.ghost->GetOriginalHealth();
  if (!decor.shotPrice.empty()) rollPrice->SetPrice(decor.shotPrice.front());
  for (size_t i = 0; i < segmentsLabels.size() && i < decor.photoShootSegments.size(); ++i) {
    segmentsLabels[i]->SetText(std::to_string(decor.photoShootSegments[i]));
  }
  healthLabel->Init(Dealt(), fullHealth);
  healthSlider->SetNormalizedValue(float(Dealt()) / float(fullHealth));
  damageGroup = &damageLabel->Object().GetOrAdd<CanvasGroup>();
  damageGroup->SetAlpha(0);
  rollButton->OnClick.On(this, &PhotoShootWindow::Roll);
  hintButton->OnClick.On(this, [this] { HintPanel::CreateHint(*hintButton, Localization::Loc("#PHOTO_HINT"), hintTemplate.c_str()); });
  if (data.ghost->EntityBehaviour) TooltipController::HideTooltip(*data.ghost->EntityBehaviour, true);
  Screen::OnResized().On(this, [this] { Start(AimAnew()); });
}

// The finder has found its new place by the next frame.
Routine PhotoShootWindow::AimAnew() {
  co_await NextFrame();
  if (!data.ghost || !data.ghost->EntityBehaviour) co_return;
  Rect shown = RectTransform::Of(*view).WorldBounds();
  // How large one unit of the view is drawn: 600 units drawn 300 high give 0.5, and the ghost's
  // 560 become 280.
  float drawn = shown.height / RectTransform::Of(*view).Size().y;
  auto [target, scale] = ViewFor(*data.ghost, {shown.Center(), Aim().size * drawn});
  auto& camera = *MapController::Instance()->CameraBehaviour;
  camera.SetOrthographicSize(scale * camera.Camera().OrthographicSize());
  camera.SetLocalPosition(target);
}

// Nothing that was paid for is lost, whoever closes the window.
void PhotoShootWindow::OnClose() {
  TellShot();
  BlockMap(false);
  if (data.ghost && data.ghost->EntityBehaviour) TooltipController::HideTooltip(*data.ghost->EntityBehaviour, false);
  if (auto maps = MapController::Instance()) maps->CameraBehaviour->ZoomCameraToValidZoom();
}

void PhotoShootWindow::Roll() {
  // Another tap does nothing while the payment is under way, nor after it until the photograph has
  // been reported.
  if (isPaying || isPaid) return;
  if (!data.ghost || !data.ghost->NextDamage()) return Close();
  isPaying = true;
  Player::Currencies().TryToUseResources(data.ghost->Data->decorData->shotPrice, {this, &PhotoShootWindow::OnPaid},
                                         {.purpose = PaymentPurpose::Energy});
}

// The drum turns two or three times. It never stops on the very edge of a segment.
void PhotoShootWindow::OnPaid(PayResult result) {
  // Cleared after a failed payment as well, so that the player can try again.
  isPaying = false;
  if (result != PayResult::Success) return;
  isPaid = true;
  rollButton->SetInteractable(false);
  // This lock and CloseOnClickFree are both put back in OnShootAnimationComplete.
  tutorialLock.LockAll();
  CloseOnClickFree = false;
  auto [first, last] = SegmentsFor(data.ghost->Data->decorData->photoShootSegments, *data.ghost->NextDamage());
  int turns = Chance::Between(2, 3), part = Chance::Below(SEGMENT_PARTS_COUNT - 1), segment = Chance::Between(first, last);
  // Two turns, segment 1 and part 2 give 24 + 720 + 72 + 6 - 36 = 786, which rests at 66. Segment
  // 1 reaches from 36 to 108. Parts 0 to 4 stop between 30 degrees before its middle and 18 after
  // it, so at least 6 from either edge.
  int angle =
      part * SEGMENT_PART_ANGLE_SIZE + turns * 360 + segment * SEGMENT_ANGLE_SIZE + SEGMENT_PART_ANGLE_SIZE / 2 - SEGMENT_ANGLE_SIZE / 2;
  // Starts from the last resting angle, without its full turns. The smallest target is 690, so the
  // drum still goes forward by more than 330 degrees.
  drum->transform.SetLocalAngle(std::exchange(lastTurnPivot, float(angle % 360)));
  Tween::Rotate(*drum, float(angle), float(turns + 1)).SetEase(Ease::OutCubic).BindTo(this).OnComplete([this] { StartDamageGhost(); });
}

void PhotoShootWindow::StartDamageGhost() {
  constexpr float seconds = 2, rise = 200, flashSeconds = 0.3f;
  AudioController::TryPlaySound(AudioClipType::GenericClick);
  flash->SetColor(Color::White.WithAlpha(0.9f));
  Tween::Fade(*flash, 0, flashSeconds).BindTo(this);
  // onShot hasn't been called for this photograph yet, so its damage is added here. With a full
  // health of 100, a health of 70 and a damage of 20 the slider goes from 0.3 to 0.5.
  int damage = *data.ghost->NextDamage(), dealt = Dealt() + damage;
  auto show = [this](float now) { healthSlider->SetNormalizedValue(now); };
  Tween::Value<float>(float(Dealt()) / float(fullHealth), std::min(1.f, float(dealt) / float(fullHealth)), seconds, show)
      .BindTo(this)
      .OnComplete([this] { OnShootAnimationComplete(); });
  healthLabel->ChangeTo(std::min(dealt, fullHealth));
  damageLabel->SetText(fmt::format("+{}", damage));
  auto& label = damageLabel->Object();
  auto& place = RectTransform::Of(label);
  // The label rises to its own place. One second of rising, half a second of waiting and half a
  // second of fading end with the slider's two seconds, so the next photograph finds it back here.
  Vector2 top = place.AnchoredPosition();
  place.SetAnchoredPosition(top - Vector2(0, rise));
  Tween::Fade(*damageGroup, 1, 0.5f).BindTo(this);
  Tween::Move(label, top, 1).BindTo(this).OnComplete([this] { Tween::Fade(*damageGroup, 0, 0.5f).SetDelay(0.5f).BindTo(this); });
}

void PhotoShootWindow::OnShootAnimationComplete() {
  tutorialLock.UnlockAll();
  CloseOnClickFree = true;
  // CurrentShoot doesn't count this photograph yet: of three, the last one has 2 + 1 >= 3.
  bool isLast = data.ghost->CurrentShoot + 1 >= data.ghost->ShootsDamage.size();
  rollButton->SetInteractable(!isLast);
  // The last one stays unreported while the print is shown, and closing the window then reports
  // it.
  if (isLast) Start(ShowPrint());
  else TellShot();
}

// The ghost stays in the picture for as long as the player looks at it.
Routine PhotoShootWindow::ShowPrint() {
  constexpr double untilItCloses = 1.5;
  finder->SetActive(false);
  print->SetActive(true);
  AudioController::TryPlaySound(AudioClipType::GenericAwardLoot);
  Tween::Rotate(*view, 4, 0.3f).SetEase(Ease::OutBack).BindTo(this);
  co_await Seconds(untilItCloses);
  Close();
}

// The energy that it costs would come back to the player while he is away, and not to the server, which hasn't heard of it.
void PhotoShootWindow::OnApplicationPause(bool paused) {
  if (!paused || !isPaid) return;
  // Closing reports the photograph, so it has to come before the batch is sent.
  Close(true);
  // The last photograph waits for the explorer, who may have heard of the pause before she got it.
  if (auto explorer = ExpeditionCharacter::Current()) explorer->OnApplicationPause(paused);
  NetworkController::Instance()->SendCurrentBatch();
}

void PhotoShootWindow::TellShot() {
  // The flag falls before the call, so a callback that closes the window can't report the same
  // photograph twice.
  if (std::exchange(isPaid, false)) data.onShot();
}

static const AtStart components([] { RegisterWindow<PhotoShootWindow>("PhotoShootWindow"); });
