/*
 * Drops the picture of an award onto its building on the map, plays the building's step animation
 * there and lets a star rise. ShowSticker looks up the entity and keeps it in home, so it has to
 * come before Sink, which checks that the building stands on the map now shown and then starts
 * Fall. Fall runs over many frames and calls onEnd when the star has risen.
 */
#include "game/city/hud/SinkingAward.h"

#include "engine/animate/AnimationStates.h"
#include "engine/animate/Tween.h"
#include "game/assets/AudioController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/views/BuildProcessHelper.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbStickers.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// A sticker that isn't found, or whose entityId isn't positive, leaves home as it was.
void SinkingAward::ShowSticker(int stickerId) {
  auto& stickers = DataBaseController::Instance().stickersDB->db.stickers;
  auto sticker = std::ranges::find(stickers, stickerId, &DbStickers::DbSticker::id);
  if (sticker != stickers.end() && sticker->entityId > 0) home = Player::City().GetEntityByEntityId(sticker->entityId, false);
}

// On false nothing has started and onEnd won't be called, so the caller has to carry on by itself.
bool SinkingAward::Sink(std::function<void()> onEnd) {
  auto& map = *MapController::Instance()->Map;
  bool isHere = home && home->EntityBehaviour && !map.IsFriend && map.CurrentLocation && map.CurrentLocation->id == home->Location;
  if (!isHere || Windows().IsAnyWindowOpen()) return false;
  Start(Fall(std::move(onEnd)));
  return true;
}

Routine SinkingAward::Fall(std::function<void()> onEnd) {
  constexpr float fallSeconds = 0.4f, riseSeconds = 0.4f, riseHeight = 210;
  Object().Find<AnimationStates>()->SetTrigger("sink");
  auto& ui = *UIController::Instance();
  Rect shown = home->EntityBehaviour->EntityView->Renderer().CullingBounds();
  Vector2 place = ui.MakeCanvasFromMap(shown.Center());
  float width = ui.MakeCanvasFromMap(shown.Max()).x - ui.MakeCanvasFromMap(shown.Min()).x;
  SceneObject& large = picture->Object();
  Tween::MoveInWorld(large, place, fallSeconds).SetEase(Ease::InQuad);
  // Both tweens last 0.4 s, so waiting for this one covers the move too. The picture ends as wide
  // as the building: 150 canvas units against its own 300 give a scale of 0.5.
  co_await Tween::Scale(large, width / RectTransform::Of(large).Size().x, fallSeconds).SetEase(Ease::InQuad);
  large.SetActive(false);
  AudioController::TryPlaySound(AudioClipType::BuildingSetup);
  // The building may have gone during the fall, so home is tested anew. The star rises either way,
  // from the place measured before.
  if (home && home->EntityBehaviour) {
    EntityTweens tweens(*home->EntityBehaviour->Object().Children().at(0));
    BuildProcessHelper::MakeStepAnim(home->EntityBehaviour->EntityView->Renderer(), tweens);
  }
  AudioController::TryPlaySound(AudioClipType::LootXP);
  star->SetActive(true);
  star->transform.SetPosition(place);
  star->transform.SetLocalScale(0.4f);
  Tween::Scale(*star, 1, riseSeconds).SetEase(Ease::OutQuad);
  co_await Tween::MoveInWorld(*star, place + Vector2(0, riseHeight), riseSeconds).SetEase(Ease::OutQuad);
  onEnd();
}
