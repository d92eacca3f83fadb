#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/units/MovingObjectsManager.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/FirstStartTutorial.h"
#include "game/features/tutorials/steps/WaitingSteps.h"

namespace {

constexpr Vector2i railwayBridge{50, 134};
constexpr Vector2 onTheRails{-4300, -4345};  // in map pixels

}  // namespace

FirstStartTutorial::StepEditor& FirstStartTutorial::StepEditor::OnStart(std::function<void()> call) {
  step.OnStart.On(&step, std::move(call));
  return *this;
}
FirstStartTutorial::StepEditor& FirstStartTutorial::StepEditor::OnFinished(std::function<void()> call) {
  step.OnFinished.On(&step, std::move(call));
  return *this;
}
FirstStartTutorial::StepEditor& FirstStartTutorial::StepEditor::TrackOnStart(TrackCode code) {
  return OnStart([code] { TutorialLibraryHelper::Track(code); });
}
FirstStartTutorial::StepEditor& FirstStartTutorial::StepEditor::TrackOnFinished(TrackCode code) {
  return OnFinished([code] { TutorialLibraryHelper::Track(code); });
}
FirstStartTutorial::StepEditor& FirstStartTutorial::StepEditor::Assist(std::shared_ptr<TutorialAssistData> data) {
  step.AssitData = std::move(data);
  return *this;
}
FirstStartTutorial::StepEditor& FirstStartTutorial::StepEditor::Says(const char* key, AssistDataPosition position, HoleType hole) {
  return Assist(TutorialAssistData::Says(key, position, hole));
}

FirstStartTutorial::StepEditor FirstStartTutorial::Step(std::shared_ptr<TutorialStep> step) {
  step->CanPass = false;  // nobody leaves it by a slip of the finger
  return StepEditor(BaseTutorial::Step(std::move(step)));
}

FirstStartTutorial::StepEditor FirstStartTutorial::CloseWindow(const char* path) {
  auto step = std::make_shared<CloseWindowStep>(path);
  step->lockVisual = false;
  return Step(step);
}

// The city for the first time, fireworks, coins: nobody talks into that.
void FirstStartTutorial::Marvel(double seconds, bool canSkip) {
  auto quiet = std::make_shared<ClickToContinueStep>(true, canSkip);
  quiet->continueAfterSeconds = seconds;
  Step(quiet);
}

// From the sea, where a train passes, over the coast and the woods, to the meadow that will be his.
void FirstStartTutorial::GlideIn() {
  constexpr double look = 1.5, flight = 5, rest = 1;
  Marvel(look + flight + rest, true);
  auto& step = *CurrentSteps().back();
  step.AssitData = TutorialAssistData::Film();
  auto home = std::make_shared<Vector2>();
  step.OnStart.On(&step, [home] {
    auto& camera = *MapController::Instance()->CameraBehaviour;
    *home = camera.LocalPosition();
    camera.SetLocalPosition(Vector2(MapUtils::MakePixelsFromIsometric(railwayBridge)));
    MovingObjectsManager::Instance()->PassBy(DbMap::VectorType::defTrain, onTheRails);
    camera.ScrollCameraTo(*home, float(flight)).SetDelay(float(look));
  });
  step.OnFinished.On(&step, [home] {
    auto& camera = *MapController::Instance()->CameraBehaviour;
    camera.Stop();  // or the rest of the flight would draw it away from what the next step shows
    camera.SetLocalPosition(*home);
  });
}
