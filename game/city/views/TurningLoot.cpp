/*
 * Shows a turning coin or goods icon over a building while its state is a PreparingState of the
 * type Looting. Update makes or destroys the icon, at most one for each entity, and OnUpdate then
 * moves it frame by frame from its age alone.
 */
#include "game/city/views/TurningLoot.h"

#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"

namespace {

const AtStart component([] { ComponentClass::Register<TurningLoot>("TurningLoot"); });

constexpr float size = 56;                     // in map pixels
constexpr float hop = 30, hopSeconds = 0.25f;  // out of the bubble
constexpr float turnSeconds = 0.9f;

bool IsBeingLooted(EntityState* state) {
  auto* preparing = dynamic_cast<PreparingState*>(state);
  return preparing && preparing->PreparingType() == PreparingType::Looting;
}

}  // namespace

void TurningLoot::Update(Entity& entity, EntityState* state) {
  SceneObject& root = entity.EntityBehaviour->Object();
  auto* shown = root.FindInChildren<TurningLoot>();
  bool isWanted = IsBeingLooted(state) && !entity.IsFriend;
  if (shown && !isWanted) shown->Object().Destroy();
  if (shown || !isWanted) return;
  bool isFactory = entity.Data->buildingData->type == BuildingType::Factory;
  auto* loot = ResourcesManager::Instance()->InstantiateTemplate<TurningLoot>("Prefabs/Map/TurningLoot", &root);
  if (!loot) return;
  loot->icon->SetSprite(SpriteHandle(isFactory ? "Sprite/Awards/Simple/brm_icon_goods" : "Sprite/Awards/Simple/Money/brm_icon_coin"));
  auto* outline = entity.EntityBehaviour->EntityView->Collider();
  Vector2 ground(root.transform.Position());
  loot->Object().transform.SetPosition(outline ? Vector2(outline->Bounds().Center().x, outline->Bounds().Max().y + 40)
                                               : ground + Vector2(0, 160));
  // Sets scale and height at once, without waiting for the first frame update.
  loot->OnUpdate();
}

void TurningLoot::OnUpdate() {
  age += FrameTime::Delta();
  Vector2 own = icon->GetSprite()->size;
  float scale = size / std::max(own.x, own.y), way = std::min(age / hopSeconds, 1.f);
  // The cosine squeezes the width to give the turn: full at 0 seconds, none at 0.225, mirrored at
  // 0.45 and full again at 0.9.
  icon->Object().transform.SetLocalScale(Vector3(std::cos(age / turnSeconds * 2 * float(M_PI)) * scale, scale, 1));
  // Rises fast, then slows down: at 0.125 seconds way is 0.5 and the height 30 * 0.5 * 1.5 = 22.5;
  // from 0.25 seconds on it stays at 30.
  icon->Object().transform.SetLocalPosition(Vector2(0, hop * way * (2 - way)));
}
