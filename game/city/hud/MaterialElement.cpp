/*
 * Lets pictures of a spent resource fall from its counter on the canvas onto a building on the
 * map. All the DropThree and Create variants end in the last Create, which sets up the start, the
 * target and the size and then starts Drop. Drop waits its turn, moves the picture through FallTo,
 * lets it rest, sinks it into the building and destroys it.
 */
#include "game/city/hud/MaterialElement.h"

#include "engine/animate/Tween.h"
#include "engine/base/Chance.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/hud/AwardController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"

namespace {

constexpr float width = 56, spread = 50;  // map pixels
constexpr float turnSeconds = 0.099f, fallSeconds = 0.45f, restSeconds = 0.462f, sinkSeconds = 0.132f;

// The middle of what the player sees of it, as soon as there is a picture.
Vector2 MiddleOf(const EntityBehaviour& building) {
  auto* outline = building.EntityView->Collider();
  return outline ? outline->Bounds().Center() : Vector2(building.Place().Position());
}

}  // namespace

void MaterialElement::DropThree(Entity& entity, AwardType spent) {
  DropThree(entity, IconsManager::GetIconPath(spent, 1), AwardController::GetDestination(spent));
}

void MaterialElement::DropThree(Entity& entity, const std::string& path, Vector2 onCanvas) {
  for (int index = 0; index < 3; ++index) Create(index, path, onCanvas, entity, false);
}

void MaterialElement::Create(int index, AwardType spent, Entity& entity, bool center) {
  Create(index, IconsManager::GetIconPath(spent, 1), AwardController::GetDestination(spent), entity, center);
}

// It belongs to the building, and is gone with it.
void MaterialElement::Create(int index, const std::string& path, Vector2 onCanvas, Entity& entity, bool center) {
  // Without a view of the building or an interface there is nothing to fall between, and the call
  // does nothing.
  if (!entity.EntityBehaviour || !UIController::Instance()) return;
  auto& behaviour = *entity.EntityBehaviour;
  auto* element = ResourcesManager::Instance()->InstantiateTemplate<MaterialElement>(TEMPLATE_PATH, &behaviour.Object());
  if (!element) return;
  SpriteHandle sprite(path);
  element->icon->SetSprite(sprite);
  element->icon->SetSorting(behaviour.SortingLayerName(), behaviour.SortingOrder() + 1);
  element->building = &behaviour;
  element->start = UIController::Instance()->MakeMapFromCanvas(onCanvas);
  element->destination = MiddleOf(behaviour);
  // Each index has its own strip, so that the three land side by side: 0 falls between -50 and 0
  // from the middle, 1 between 0 and 50, 2 between 50 and 100. The height varies by up to 50
  // either way.
  if (!center) element->destination += Vector2(Chance::Between(float(index) - 1, float(index)) * spread, Chance::Between(-spread, spread));
  // A sprite 112 wide gets the scale 0.5, and 0.45 if it isn't the first. The lower bound of 1
  // prevents a division by zero.
  element->size = width / std::max(1.f, element->icon->GetSprite()->size.x) * (index == 0 ? 1 : 0.9f);
  // The picture is put at the counter right away, since Drop may wait first: index 2 begins to
  // fall after 0.198 seconds.
  element->FallTo(0);
  element->Start(element->Drop(index));
}

Routine MaterialElement::Drop(int index) {
  co_await Seconds(float(index) * turnSeconds);
  std::function<void(float)> fall = [this](float way) { FallTo(way); };
  Tween falling = Tween::Value(0.f, 1.f, fallSeconds, fall).SetEase(Ease::InQuad).BindTo(this);
  co_await falling;
  co_await Seconds(restSeconds);
  Tween::Scale(Object(), 0, sinkSeconds);
  Tween::PunchScale(building->Object(), {0.02f, 0.02f}, 0.066f).SetDelay(0.033f);
  // The middle is asked for again, because the picture had landed beside it and the outline may
  // have changed since.
  Tween sinking = Tween::MoveInWorld(Object(), MiddleOf(*building), sinkSeconds);
  co_await sinking;
  Object().Destroy();
}

void MaterialElement::FallTo(float way) {
  // The cosine runs from 1 to 0, so the height goes from start to destination. Halfway across,
  // about 0.71 of it is still left, which bends the path into an arc.
  float height = (start.y - destination.y) * std::cos(way * float(M_PI) / 2);
  Object().transform.SetPosition(Vector2(std::lerp(start.x, destination.x, way), destination.y + height));
  float asInterface = UIController::Instance()->MakeMapSizeFromCanvas(Vector2(1)).x;
  Object().transform.SetLocalScale(size * std::lerp(asInterface, 1.f, way));
}
