/*
 * Runs a scene's end and the tutorial that may follow it. StartTutor starts a CutSceneTutorial
 * with a single waiting step; when that finishes, SelectTutor picks the real script and Follow
 * joins its steps to the running list. Close hands out the awards and reports the end,
 * independently of the tutorial.
 */
#include "game/features/tutorials/scenes/CutScene.h"

#include "game/city/hud/AwardController.h"
#include "game/city/map/MapController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scenes/GeneralCutSceneWindow.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/LandTutorials.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/WindowManager.h"

namespace {

// Holds the place of what follows: that is planned when the scene has been seen.
class CutSceneTutorial : public BaseTutorial {
 public:
  // Windows are left open because the scene's own may be among them, and the step waits for the
  // player to close it. The data is held by reference and read only when the step finishes, so the
  // scene has to live until then.
  CutSceneTutorial(const CutSceneData& data, std::shared_ptr<TutorialStep> untilSeen) {
    CloseWindowsAutomaticly = false;
    untilSeen->CanPass = false;
    untilSeen->OnFinished.On(this, [this, &data] { Follow(CutScene::SelectTutor(data)); });
    Step(std::move(untilSeen));
  }

 private:
  // Some scripts add steps to their list while it plays, so that list has to go on, and the script with it.
  void Follow(std::shared_ptr<BaseTutorial> next) {
    if (!next) return;
    auto& steps = next->CurrentSteps();
    // The steps so far go in front to keep the runner's index right. With the waiting step played
    // and index 1 next, a script of a and b becomes wait, a, b, and index 1 is a.
    steps.insert(steps.begin(), CurrentSteps().begin(), CurrentSteps().end());
    ReplaceTutorial(*next);
    // Keeps the script alive after this call, as its steps may still refer to it.
    following = std::move(next);
  }

  std::shared_ptr<BaseTutorial> following;
};

Routine UntilFrameEnds() { co_await NextFrame(); }

const char* WindowOf(const CutSceneData& data) {
  return data.Welcome ? GeneralCutSceneWindow::WELCOME_TEMPLATE_PATH : GeneralCutSceneWindow::TEMPLATE_PATH;
}

}  // namespace

void CutScene::Close() {
  // A second call returns here, so that the awards are given once.
  if (std::exchange(isClosed, true)) return;
  if (!Data.Award.empty()) AwardController::GiveAwards(Data.Award, ShowAwardType::drop);
  OnClose.Raise();
}

bool CutScene::StartTutor() {
  if (!Data.Tutorial) return false;
  std::shared_ptr<TutorialStep> untilSeen;
  // An ExpeditionStyle scene has no window closing to wait for here; one frame is enough.
  if (Data.ExpeditionStyle) untilSeen = std::make_shared<RoutineStep>(UntilFrameEnds);
  else untilSeen = std::make_shared<CloseWindowStep>(WindowOf(Data));
  TutorialController::Instance()->StartTutorial(std::make_shared<CutSceneTutorial>(Data, std::move(untilSeen)));
  return true;
}

// Needs data.Tutorial to be set, which StartTutor checks. The first field that is set decides,
// with no falling back: if expeditionZoneId and entityId are both given and the player isn't in an
// expedition, the result is null and not an EntityShowTutorial.
std::shared_ptr<BaseTutorial> CutScene::SelectTutor(const CutSceneData& data) {
  auto& next = *data.Tutorial;
  bool isInExpedition = MapController::Instance()->Map->CurrentLocation->isExpedition;
  if (next.expeditionZoneId)
    return isInExpedition ? std::make_shared<OpenExpeditionZoneTutorial>(data.Location, *next.expeditionZoneId) : nullptr;
  if (next.editorId) return isInExpedition ? std::make_shared<RemoveSpecificObstacleTutorial>(*next.editorId, data.Location) : nullptr;
  if (next.entityId) return std::make_shared<EntityShowTutorial>(*next.entityId);
  if (next.itemId) return std::make_shared<ResourceTutorial>(ResourceType(AwardType::item, *next.itemId), false);
  if (!next.locationId.empty()) return std::make_shared<RegularExpeditionTutorial>(next.locationId);
  return nullptr;
}

void GeneralCutScene::Init() {
  // The window is opened before the tutorial, whose first step may wait for this window to close.
  // Both get the path from WindowOf, so that they mean the same one.
  Windows().OpenWindowOnTop(std::string(WindowOf(Data)), static_cast<CutScene*>(this));
  StartTutor();
}
