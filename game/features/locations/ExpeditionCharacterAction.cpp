/*
 * Carries one action of the explorer from Start through Update to its end. A walk gets a path and
 * moves him along it by the time passed; other actions play until their count is reached or the
 * subscriber calls the callback it was given. Both finishSubscribtionAction and endAction are
 * taken out before use, so each runs at most once, whichever way the action ends.
 */
#include "game/features/locations/ExpeditionCharacterAction.h"

#include "game/city/entities/GhostEntity.h"
#include "game/features/locations/ExpeditionCharacter.h"

void ExpeditionCharacterAction::Start() {
  if (animationName == walk) {
    if (!destinationEntity) return FinishAnimation();  // somebody else has cleared it
    // He and a ghost say goodbye side by side.
    bool isGhost = dynamic_cast<GhostEntity*>(destinationEntity.Get());
    auto find = isGhost ? &ExpeditionCharacterPathFinder::GetPathBeside : &ExpeditionCharacterPathFinder::GetPath;
    path = (character.PathFinder().*find)(*destinationEntity, character.GetPosition());
    // With fewer than two tiles there is no step to show: he is put at the end, turned to the
    // goal, and the action is over.
    if (path.tiles.size() < 2) return Arrive();
    currentDir = ExpeditionCharacterPathFinder::GetDirectionByVector(path.tiles[1] - path.tiles[0]);
    character.TurnTo(currentDir);
  }
  character.Play(animationName);
  MakeFinishSubscribtionAction();
}

void ExpeditionCharacterAction::MakeFinishSubscribtionAction() {
  if (!finishSubscribtionAction) return;
  auto subscriber = std::exchange(finishSubscribtionAction, nullptr);
  // The end action moves into the callback, so it runs even if this action no longer exists. From
  // then on End finds nothing to do here.
  subscriber(Finish::OfValues([self = Ref(this), end = std::exchange(endAction, nullptr)] {
    if (end) end();
    if (self) self->FinishAnimation();
  }));
}

void ExpeditionCharacterAction::Update(float seconds) {
  if (finished) return;
  animTime += seconds;
  if (animCount != 0 && character.TimesPlayed() >= float(animCount)) return FinishAnimation();
  if (path.tiles.size() > 1) Walk();
}

void ExpeditionCharacterAction::Walk() {
  // After 1.0 second at 0.4 a tile, 2.5 tiles are done: step is 2, and he stands halfway between
  // tiles 2 and 3.
  size_t step = size_t(animTime / TILETIME);
  if (step + 1 >= path.tiles.size()) return Arrive();
  Vector2 from = path.tiles[step].ToVector2(), to = path.tiles[step + 1].ToVector2();
  auto direction = ExpeditionCharacterPathFinder::GetDirectionByVector(path.tiles[step + 1] - path.tiles[step]);
  if (direction != currentDir) {
    currentDir = direction;
    character.TurnTo(direction);
  }
  character.MoveTo(glm::mix(from, to, animTime / TILETIME - float(step)));
}

void ExpeditionCharacterAction::Arrive() {
  if (!path.tiles.empty()) character.MoveTo(path.tiles.back().ToVector2());
  character.TurnTo(ExpeditionCharacterPathFinder::GetDirectionByVector(path.destinationPoint - character.GetPosition()));
  FinishAnimation();
}

void ExpeditionCharacterAction::FinishAnimation() {
  End();
  finished = true;
}

void ExpeditionCharacterAction::FinishImmediatly() {
  // If nobody has been told yet, the subscriber is told now and its callback brings the end
  // action. Otherwise what is left of it runs at once.
  if (finishSubscribtionAction) MakeFinishSubscribtionAction();
  else End();
}

void ExpeditionCharacterAction::End() {
  if (auto end = std::exchange(endAction, nullptr)) end();
}
