/*
 * Puts a message from a template on the map's Awards layer, 70 above the entity, and lets it rise
 * by another 70 while it fades.
 */
#include "game/placement/MapMessages.h"

#include "engine/animate/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/assets/ResourcesManager.h"
#include "game/entities/Entity.h"
#include "game/map/MapController.h"
#include "game/map/MapUtils.h"
#include "game/views/EntityBehaviour.h"

void MapMessage::Show(const Entity& entity, const std::string& text) {
  auto* layer = MapController::Instance()->Map->Object().Child("Awards");
  auto* message = ResourcesManager::Instance()->InstantiateTemplate<MapMessage>("Prefabs/Map/Message", layer);
  message->label->SetText(text);
  SceneObject& object = message->Object();
  Vector2 start = Vector2(MapUtils::MakePixelsFromIsometric(entity.IsometricData->Position())) + Vector2(0, 70);
  object.transform.SetPosition(start);
  Tween::MoveInWorld(object, start + Vector2(0, 70), 1.4f).SetEase(Ease::OutQuad);
  // The delay of 0.9 and the fade of 0.5 end together with the rise of 1.4; then the message
  // destroys itself, so callers keep nothing.
  Tween::Fade(*object.Find<CanvasGroup>(), 0, 0.5f).SetDelay(0.9f).OnComplete(message, [](MapMessage* over) { over->Object().Destroy(); });
}
