/*
 * Sails a boat along a curve to a place and back, then runs the caller's callback. Sail stores the
 * gifts and the callback and starts Go, which sails out, hops, loads the gifts and returns.
 * ComeHome ends the voyage, be it finished, replaced or cut short by a closing window. A filled
 * onHome marks a voyage under way, and emptying it makes the callback run once.
 */
#include "game/features/rndquests/SeaBoat.h"

#include "engine/animate/Tween.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/net/NetworkController.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/Utils.h"

namespace {

constexpr double castOff = 0.2;
constexpr float sailSeconds = 1.2f, hopSeconds = 0.2f, hopHeight = 34;
constexpr float hullOverWater = 46;  // from the dots to the middle of the boat

// A cubic Bézier curve, which needs four points. Part 0 gives way[0] and part 1 gives way[3]; at
// 0.5 the weights are 1/8, 3/8, 3/8 and 1/8.
Vector2 Curve(const std::vector<Vector2>& way, float part) {
  float left = 1 - part;
  return way[0] * (left * left * left) + way[1] * (3 * left * left * part) + way[2] * (3 * left * part * part) +
         way[3] * (part * part * part);
}

}  // namespace

// Who leaves meanwhile finds the gifts at home.
void SeaBoat::OnCreate() {
  NetworkController::Instance()->OnLeaving.On(this, &SeaBoat::ComeHome);
  Object().FindInParents<BaseWindow>()->OnStartClose.On(this, &SeaBoat::ComeHome);
}

void SeaBoat::Sail(size_t place, std::vector<Resource> brought, std::function<void()> call) {
  voyage.Stop();
  // The earlier voyage must be settled before gifts and onHome are overwritten, or its callback
  // would be lost.
  ComeHome();
  if (place >= ways.size() || !Object().IsActiveInTree()) return call();
  gifts = std::move(brought);
  onHome = std::move(call);
  voyage = Start(Go(ways[place]));
}

Routine SeaBoat::Go(Way way) {
  if (!harbour) harbour = RectTransform::Of(Object()).AnchoredPosition();
  co_await Seconds(castOff);
  AudioController::TryPlaySound(AudioClipType::Seaport);
  co_await Follow(way, false);
  co_await Tween::MoveY(*hull, hopHeight, hopSeconds).SetEase(Ease::OutQuad);
  co_await Tween::MoveY(*hull, 0, hopSeconds).SetEase(Ease::InQuad);
  AudioController::TryPlaySound(AudioClipType::TapWater);
  splash->SetActive(true);
  splash->transform.SetLocalScale(0.5f);
  Tween::Scale(*splash, 1.3f, 0.4f).SetEase(Ease::OutQuad).OnComplete([rings = splash] { rings->SetActive(false); });
  Load();
  co_await Follow(way, true);
  ComeHome();
}

// It looks where it sails.
Tween SeaBoat::Follow(const Way& way, bool isBack) {
  Vector2 from = *harbour;
  // Scale 1 looks to the right. For a way from x 300 to x 100 the hull is mirrored going out and
  // unmirrored coming back.
  hull->transform.SetLocalScale({(way[3].x < way[0].x) != isBack ? -1 : 1, 1, 1});
  auto go = [this, way, isBack, from](float part) {
    float at = isBack ? 1 - part : part;
    // The way counts y downwards and the anchored position upwards, hence the minus: (200, 120)
    // becomes (200, -74).
    Vector2 water = Curve(way, at), spot(water.x, hullOverWater - water.y);
    constexpr float nearHarbour = 0.15f;
    // Blends from the harbour into the curve, so that the boat doesn't jump: at 0.075 it is
    // halfway between both, from 0.15 on it is on the curve.
    RectTransform::Of(Object()).SetAnchoredPosition(from + (spot - from) * std::min(at / nearHarbour, 1.f));
  };
  return Tween::Value<float>(0, 1, sailSeconds, go).SetEase(Ease::InOutQuad).BindTo(this);
}

void SeaBoat::Load() {
  Utils::DestroyAllChildren(*giftsLayout);
  shownGifts.clear();
  for (auto& gift : gifts) {
    auto* shown = ResourcesManager::Instance()->InstantiateTemplate<ResourceElement>(giftTemplate, giftsLayout.Get());
    shown->Init(gift, ResourceElementType::small);
    shownGifts.emplace_back(gift.Kind(), &shown->Object());
  }
  giftsLayout->SetActive(true);
}

SceneObject* SeaBoat::ShownGift(const Resource& gift) const {
  auto shown = std::ranges::find(shownGifts, gift.Kind(), [](auto& one) { return one.first; });
  return shown == shownGifts.end() ? nullptr : shown->second.Get();
}

void SeaBoat::ComeHome() {
  if (!onHome) return;
  // Emptied before the call, so a callback that leads back here doesn't run twice.
  auto call = std::exchange(onHome, nullptr);
  if (harbour) RectTransform::Of(Object()).SetAnchoredPosition(*harbour);
  hull->transform.SetLocalPosition(Vector2(0));
  call();
  giftsLayout->SetActive(false);
}
