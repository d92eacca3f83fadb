/*
 * Builds the steps and speech data that scripts share, each as a new object that the caller may
 * still change before adding it.
 */
#include "game/features/tutorials/scripts/Pieces.h"

#include "game/city/entities/Entity.h"

std::shared_ptr<TStepToClickBuilding> Pieces::Tap(Entity& entity) {
  // The Ref is resolved each time the step asks for its building, not once during planning.
  return std::make_shared<TStepToClickBuilding>([entity = Ref(&entity)] { return entity.Get(); });
}

std::shared_ptr<HudTutorialStep> Pieces::OnHud(const char* way, EndCallbackType end) {
  auto step = std::make_shared<HudTutorialStep>(way);
  step->EndCallbackType = end;
  return step;
}

std::shared_ptr<WindowedTutorialStep> Pieces::InWindow(const std::string& path, int id, TutorialStepInfo info) {
  auto step = std::make_shared<WindowedTutorialStep>(path, id, info);
  step->lockVisual = false;
  return step;
}

std::shared_ptr<TutorialAssistData> Pieces::Words(const char* key, AssistDataPosition position, HoleType hole, std::string portrait) {
  auto words = TutorialAssistData::Says(key, position, hole);
  words->Portrait = std::move(portrait);
  return words;
}
