/*
 * Keeps the bubble of an entity in step with its state. Watch subscribes to state and enable
 * changes, and both lead to Update, which asks IconOf for a picture and then makes, refreshes or
 * destroys the bubble under the entity's scene object. Show sets the picture and has Place run
 * again after the camera phase, so that the bubble keeps to its building.
 */
#include "game/city/views/StateBubble.h"

#include "engine/scene/Frame.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/views/EntityBehaviour.h"

void StateBubble::Watch(Entity& entity) {
  entity.OnEntityStateChanged.On(entity.EntityBehaviour.Get(), [watched = Ref(&entity)](const Ref<EntityState>&) { Update(watched); });
  entity.OnEnableChange.On(entity.EntityBehaviour.Get(), &StateBubble::Update);
  // The events tell of changes only, so the state that the entity already has is handled here.
  Update(&entity);
}

// Null means no bubble. Being disabled outranks the state: a building then shows the road glyph,
// whatever its state would show.
const char* StateBubble::IconOf(const Entity& entity) {
  if (entity.IsFriend) return nullptr;
  if (!entity.Enabled()) return dynamic_cast<const BuildingEntity*>(&entity) ? "Sprite/Glyphs/road" : nullptr;
  return entity.State() ? entity.State()->Bubble() : nullptr;
}

void StateBubble::Update(Ref<Entity> entity) {
  if (!entity || !entity->EntityBehaviour) return;
  SceneObject& root = entity->EntityBehaviour->Object();
  auto* shown = root.FindInChildren<StateBubble>();
  const char* picture = IconOf(*entity);
  if (shown && !picture) return shown->Object().Destroy();
  if (!picture) return;
  if (!shown) shown = ResourcesManager::Instance()->InstantiateTemplate<StateBubble>("Prefabs/Map/StateBubble", &root);
  shown->Show(*entity, picture);
}

void StateBubble::Show(Entity& shown, const std::string& picture) {
  entity = &shown;
  icon->SetSprite(SpriteHandle(picture));
  icon->SetColor(picture.find("Glyphs") == picture.npos ? Color{1, 1, 1, 1} : Color{0.37f, 0.69f, 0.29f, 1});
  Vector2 size = icon->GetSprite()->size;
  // The longer side becomes 38: a picture of 76 by 50 is scaled by 0.5 to 38 by 25.
  icon->Object().transform.SetLocalScale(38 / std::max(size.x, size.y));
  Frame::At(Frame::Phase::AfterCamera).On(this, &StateBubble::Place);
  Place();
  // Show runs again at each update with a picture, and a bounce under way just goes on.
  if (bounce.IsActive()) return;
  bounce = Tween::Scale(Object(), {1.05f, 0.95f}, 0.7f).SetEase(Ease::InOutQuad).SetLoops(Tween::endless, Tween::Loop::Yoyo);
}

// Above the roof, which is only known once the picture has arrived.
void StateBubble::Place() {
  if (!entity || !entity->EntityBehaviour || !entity->EntityBehaviour->EntityView) return;
  auto* outline = entity->EntityBehaviour->EntityView->Collider();
  Vector2 base(entity->EntityBehaviour->Object().transform.Position());
  float roof = outline ? outline->Bounds().Max().y : base.y + 120;
  Vector2 to{outline ? outline->Bounds().Center().x : base.x, roof + 26};
  if (Vector2(Object().transform.Position()) != to) Object().transform.SetPosition(to);
}
