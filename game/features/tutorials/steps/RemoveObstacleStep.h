#pragma once
#include "game/city/placement/EntityEditModeController.h"
#include "game/features/tutorials/steps/MapTutorialStep.h"

class Entity;

// An obstacle is cleared away, or only shown.
class RemoveObstacleStep : public MapTutorialStep {
 public:
  explicit RemoveObstacleStep(std::function<EntityBehaviour*()> entityBehaviourGetter, std::function<bool()> showTooltipGetter = {})
      : entityBehaviourGetter(std::move(entityBehaviourGetter)), showTooltipGetter(std::move(showTooltipGetter)) {}

  // The step for whatever stands in the way there.
  static void AddRemoveObstacleStep(std::vector<std::shared_ptr<TutorialStep>>& steps, Entity& wanted, bool showTooltip);

 protected:
  void OnStartStep() override;
  void OnEndStep() override;

 private:
  void OnArrival();

  std::function<EntityBehaviour*()> entityBehaviourGetter;
  std::function<bool()> showTooltipGetter;
  std::optional<SeeThrough> sight;
};
