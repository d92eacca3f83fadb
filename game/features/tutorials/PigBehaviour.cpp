/*
 * Plays the taps on the pig as a scene: two cracks, then the break, from which the gifts jump out
 * and turn into tiles. HandlePigTap counts the taps and starts one routine for each, and isShaking
 * holds back taps while a crack plays. Gifts arrive through SetGifts in their own time. If they
 * come before the break, Break brings them out; if they come later, isOpen tells SetGifts to do
 * it.
 */
#include "game/features/tutorials/PigBehaviour.h"

#include "engine/animate/Tween.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/IconsManager.h"

namespace {

constexpr TrackCode codes[PigBehaviour::TAPS] = {TrackCode::finish_tap1, TrackCode::finish_tap2, TrackCode::finish_tap3};
constexpr double untilItCracks = 0.1, shakes = 0.6, untilGiftsJump = 0.1, untilTheyLand = 0.6, untilButton = 1;
constexpr float gap = 130, wideGap = 212, turn = 17, breakSeconds = 0.35f;
constexpr float tileStep = 256, tilesBelow = -334;  // from the upper edge of the sheet

}  // namespace

void PigBehaviour::OnCreate() { animator = Object().Find<AnimationStates>(); }

void PigBehaviour::HandlePigTap() {
  // The count stays at TAPS after the last tap, which keeps the index into codes within its three
  // entries.
  if (isShaking || taps == TAPS) return;
  TutorialLibraryHelper::Track(codes[taps++]);
  Start(taps < TAPS ? Crack() : Break());
}

Routine PigBehaviour::Crack() {
  isShaking = true;
  animator->SetTrigger("Tap");
  co_await Seconds(untilItCracks);
  AudioController::TryPlaySound(AudioClipType::TapRocks);
  // The tap was counted before this routine began, so the first crack shows pictures[0] and the
  // second pictures[1]. With fewer than two pictures, at() throws.
  Object().Find<Image>()->SetSprite(ResourcesManager::Instance()->TryLoadAsset<Sprite>(pictures.at(size_t(taps) - 1), true));
  OnCracked.Raise(taps);
  co_await Seconds(shakes);
  isShaking = false;
}

Routine PigBehaviour::Break() {
  AudioController::TryPlaySound(AudioClipType::Demolishing);
  animator->SetEnabled(false);
  Object().Find<Image>()->SetEnabled(false);
  Object().Find<Button>()->SetEnabled(false);
  for (auto [half, side] : {std::pair(left, -1.f), std::pair(right, 1.f)}) {
    half->SetActive(true);
    Tween::MoveX(*half, side * gap, breakSeconds).SetEase(Ease::OutBack);
    Tween::Rotate(*half, -side * turn, breakSeconds).SetEase(Ease::OutBack);
  }
  Tween::Tint(*rays, Color{1, 0.81f, 0.3f, 1}, breakSeconds);
  Tween::Scale(rays->Object(), 1.35f, breakSeconds).SetEase(Ease::OutQuad);
  co_await Seconds(untilGiftsJump);
  // From here on SetGifts starts the jumps itself. If nothing has arrived yet, BringAll has an
  // empty list to go through.
  isOpen = true;
  BringAll();
  co_await Seconds(untilTheyLand - untilGiftsJump);
  for (auto& word : words) word->SetActive(false);
  for (auto [half, side] : {std::pair(left, -1.f), std::pair(right, 1.f)})
    Tween::MoveX(*half, side * wideGap, breakSeconds).SetEase(Ease::OutQuad);
  hint->SetAsLangKey("#TUTORIAL_PIGGY_OPEN");
  co_await Seconds(untilButton - untilTheyLand);
  okButton->SetActive(true);
}

void PigBehaviour::SetGifts(std::vector<Resource> inside) {
  gifts = std::move(inside);
  if (isOpen) BringAll();
}

void PigBehaviour::BringAll() {
  for (size_t i = 0; i < gifts.size(); ++i) Start(Bring(gifts[i], i));
}

// It jumps out of the gap, and becomes a tile where it lands.
Routine PigBehaviour::Bring(Resource gift, size_t place) {
  constexpr float jumpSeconds = 0.3f, fallSeconds = 0.2f, popSeconds = 0.25f, size = 150;
  constexpr double between = 0.1, hangs = 0.2;
  // Spreads the tiles evenly around the middle: three gifts stand at -256, 0 and 256, two at -128
  // and 128.
  float side = (float(place) - float(gifts.size() - 1) / 2) * tileStep;
  SceneObject& sheet = *Object().Parent();
  SceneObject& thing = sheet.AddChild("gift");
  auto& frame = thing.Add<RectTransform>();
  frame.SetAnchors({{0.5f, 1}, {0.5f, 1}});
  frame.SetSize({size, size});
  frame.SetAnchoredPosition({0, -210});
  auto& picture = thing.Add<Image>();
  IconsManager::SetIconToImageBig(&picture, gift.type);
  thing.transform.SetLocalScale(0.4f);
  Tween::Scale(thing, 1, jumpSeconds).SetEase(Ease::OutBack);
  // Outer gifts jump less high: at side 256 the peak is (115.2, -108.4), in the middle (0, -70).
  Vector2 peak(side * 0.45f, -70 - std::abs(side) * 0.15f), end(side, tilesBelow - 90);
  co_await Tween::Move(thing, peak, jumpSeconds).SetEase(Ease::OutQuad);
  // Each place hangs 0.1 seconds longer than the one before it, so the gifts land one after
  // another.
  co_await Seconds(hangs + between * double(place));
  co_await Tween::Move(thing, end, fallSeconds).SetEase(Ease::InQuad);
  thing.Destroy();
  auto* tile = ResourcesManager::Instance()->InstantiateTemplate<ResourceElement>(tileTemplate, &sheet);
  tile->Init(gift, ResourceElementType::big);
  tile->Object().Find<RectTransform>()->SetAnchoredPosition({side, tilesBelow});
  tile->Object().transform.SetLocalScale(0.7f);
  Tween::Scale(tile->Object(), 1, popSeconds).SetEase(Ease::OutBack);
  AudioController::TryPlaySound(AudioClipType::GenericResourceLoot);
}
