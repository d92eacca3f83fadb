/*
 * Makes a sign from its template, stands it on its entity's roof and decides when it can be seen.
 * Make leads to Init, which lets the kind fill itself through Prepare, then places it, subscribes
 * to what may move or hide it, and checks visibility. Culling tells whether the camera sees the
 * sign, and that runs or pauses the bounce. Separately, Switch keeps the reasons to hide and fades
 * between them, while CheckVisibility joins these with the state of the city and turns the object
 * on or off.
 */
#include "game/city/tooltips/TooltipBase.h"

#include "engine/input/Collider.h"
#include "engine/ui/CanvasGroup.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/IconsManager.h"

namespace {

constexpr float iconSize = 38;
constexpr float jump = 20, jumpTime = 0.759f;  // in map pixels
constexpr float fadeTime = 0.3f;               // from nothing to all

Culling* TheCulling() {
  auto maps = MapController::Instance();
  return maps && maps->Map ? maps->Map->Culling.get() : nullptr;
}

// The longer side becomes 38 pixels and the shape is kept: a picture of 76 by 50 is scaled by 0.5.
// The icon must already have a sprite.
void Fit(SpriteRenderer& icon) {
  Vector2 size = icon.GetSprite()->size;
  icon.Object().transform.SetLocalScale(iconSize / std::max(size.x, size.y));
}

// The top of what stands below the sign. A crane beside it doesn't lift it into the sky.
Vector2 RoofOf(const Collider& outline) {
  // From the top middle of the bounds the point sinks 4 pixels at a time until the outline holds
  // it, or a point 36 pixels to its left or right. What rises farther aside is passed by. The
  // middle of the bounds ends the search for an outline that none of the three points meets.
  constexpr float halfSign = 36, step = 4;
  Rect bounds = outline.Bounds();
  Vector2 roof(bounds.Center().x, bounds.Max().y);
  auto isOver = [&](float side) { return outline.Contains(roof + Vector2(side, 0)); };
  while (roof.y > bounds.Center().y && !isOver(-halfSign) && !isOver(0) && !isOver(halfSign)) roof.y -= step;
  return roof;
}

}  // namespace

// A custom sign is found by the entity's id, any other by the name of its type. A template without
// a TooltipBase in it is reported like a missing one, and the caller gets null.
TooltipBase* TooltipBase::Make(EntityBehaviour& over, TooltipType type) {
  std::string path = type == TooltipType::customForEntity ? TooltipController::GetCustomEntityTooltipPath(over.Entity->Data->id)
                                                          : TooltipController::Prefabs_Tooltips + std::string(NameOf(type));
  auto* made = ResourcesManager::Instance()->TryInstantiateTemplate(path, &over.Object(), true);
  auto* sign = made ? made->Find<TooltipBase>() : nullptr;
  if (sign) sign->Init(over, type);
  else Report::Error("failed to load the tooltip template " + path);
  return sign;
}

void TooltipBase::Init(EntityBehaviour& over, TooltipType kind) {
  holder = &over;
  type = kind;
  // Has to be read before the first Place, which overwrites the position. Later calls of Place add
  // this same offset to the new roof, so it doesn't pile up.
  overRoof = Vector2(Object().transform.LocalPosition());
  if (icon && icon->GetSprite()) Fit(*icon);
  Prepare();
  Place();
  over.EntityView->OnPictureArrived.On(this, &TooltipBase::Place);
  over.EntityView->OnEditModeApplied.On(this, [this](bool) { CheckVisibility(); });
  over.EntityView->OnCloudsMoved.On(this, &TooltipBase::CheckVisibility);
  MainController::Instance()->InputManager->OnInputModeChanged.On(this, [this](InputMode) { CheckVisibility(); });
  CheckVisibility();
}

void TooltipBase::ShowItem(SpriteRenderer& icon, int itemId) { ShowPicture(icon, IconsManager::GetItemIconPath(itemId, false)); }

void TooltipBase::ShowPicture(SpriteRenderer& icon, const std::string& path) {
  auto show = [&icon](const Asset<Sprite>& picture) {
    // If loading fails, the icon keeps the picture it had.
    if (!picture) return;
    icon.SetSprite(picture);
    Fit(icon);
  };
  ResourcesManager::Instance()->LoadAssetAsync<Sprite>(path, Callback<Asset<Sprite>>(&icon, show));
}

bool TooltipBase::Contains(Vector2 world) const {
  return std::ranges::any_of(Object().FindAllInChildren<Collider>(), [&](auto* outline) { return outline->Contains(world); });
}

// On the roof, which is only known once the picture has arrived.
void TooltipBase::Place() {
  auto* outline = holder->EntityView->Collider();
  Vector2 ground(holder->Object().transform.Position());
  // Without an outline the sign stands 120 above the entity's own position.
  Vector2 roof = outline ? RoofOf(*outline) : ground + Vector2(0, 120);
  Object().transform.SetPosition(roof + overRoof);
  // CreateTween counts its height from where the sign stands now, so the old bounce must end and
  // the new one be made after the move. It waits, paused, until the sign comes into view.
  bounce.Kill();
  bounce = CreateTween();
  bounce.Pause();
  isInView = false;
  auto* culling = TheCulling();
  if (!culling) return;
  // Place runs again when a picture arrives, so the sign leaves culling before it is entered with
  // its new bounds. In a preview it isn't entered at all and counts as in view at once.
  culling->RemoveFromCulling(*this);
  if (MapController::Instance()->Map->IsInPreview(*holder->Entity)) OnCullingVisible(true);
  else culling->AddToCulling(*this);
}

Tween TooltipBase::CreateTween() {
  return Tween::MoveY(Object(), Object().transform.LocalPosition().y + jump, jumpTime)
      .SetEase(Ease::OutQuad)
      .SetLoops(Tween::endless, Tween::Loop::Yoyo);
}

Rect TooltipBase::CullingBounds() const {
  constexpr Vector2 half{40, 50};
  Vector2 place(Object().transform.Position());
  return Rect::Between(place - half, place + half);
}

void TooltipBase::OnCullingVisible(bool visible) {
  isInView = visible;
  if (visible) bounce.Resume();
  else bounce.Pause();
}

void TooltipBase::OnDestroy() {
  // The map may be gone before its signs, and then there is no culling to leave.
  if (auto* culling = TheCulling()) culling->RemoveFromCulling(*this);
}

// While the player arranges the city, only what has no road says so.
void TooltipBase::CheckVisibility() {
  auto main = MainController::Instance();
  if (!main) return;  // the game is being left with the city's plan open
  bool isArranging = main->InputManager->InputMode() == InputMode::Building;
  auto& view = *holder->EntityView;
  auto& entity = *holder->Entity;
  auto& map = *MapController::Instance()->Map;
  // In a preview the lock doesn't count, so a locked entity can still show its sign there.
  bool isLocked = !map.IsInPreview(entity) && map.IsLockedByLockController(entity.Data->id);
  bool isHidden = view.IsUnderClouds() || isLocked;
  bool isAllowed = (!isArranging || type == TooltipType::disabled) && !view.IsEditModeApplied() && !isHidden;
  // A sign that is fading out stays active until the fade ends, or nobody would see it fade. When
  // the city itself forbids the sign, it goes at once.
  Object().SetActive(isAllowed && (MayBeSeen() || fade.IsActive()));
}

void TooltipBase::Switch(bool& reason, bool isOn) {
  bool wasSeen = MayBeSeen();
  reason = isOn;
  // With two reasons to hide, lifting one changes nothing: the fade starts only when the joint
  // answer turns.
  if (MayBeSeen() == wasSeen) return;
  float to = wasSeen ? 0 : 1;
  fade.Kill();
  // The time follows the way still to go. A sign turned back at alpha 0.4 needs 0.6 * 0.3 = 0.18
  // seconds to be whole again, and starts from where it is, without a leap.
  fade = Tween::Value<float>(alpha, to, std::abs(to - alpha) * fadeTime, [this](float now) { FadeTo(now); });
  fade.BindTo(this).OnComplete(this, [](TooltipBase* self) {
    // The fade is cleared first, so that CheckVisibility no longer takes it for a running one and
    // can turn off a sign that has faded out.
    self->fade = {};
    self->CheckVisibility();
  });
  CheckVisibility();
}

void TooltipBase::FadeTo(float to) {
  alpha = to;
  for (auto* group : Object().FindAllInChildren<CanvasGroup>()) group->SetAlpha(to);
  for (auto* part : Object().FindAllInChildren<SpriteRenderer>()) part->SetColor(part->GetColor().WithAlpha(to));
}
