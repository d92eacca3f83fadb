/*
 * Ties the tutorials into the life of the game through static objects, whose constructors hand
 * their work to the profile load, the start up and the session end. Loading a profile creates the
 * controllers of lessons and cut scenes, start up initializes the tutorials and begins the first
 * one, and the session end disposes of them. A last block registers the component classes under
 * the names by which templates refer to them.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/base/SessionEnd.h"
#include "game/base/StartUp.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/NeedResourceTooltip.h"
#include "game/features/tutorials/PigBehaviour.h"
#include "game/features/tutorials/TutorialAssistElement.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/TutorialInfoWindow.h"
#include "game/features/tutorials/scenes/CutSceneManager.h"
#include "game/features/tutorials/scenes/GeneralCutSceneWindow.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

namespace {

TutorialController& Tutorials() { return *TutorialController::Instance(); }

}  // namespace

// A profile that isn't new counts as having finished the first tutorial. The flag has to be set
// before the start-up step that begins this tutorial if it isn't finished.
static const StepOf<ProfileLoad> first("first tutorial", [](ProfileLoad& load) {
  if (auto tutorials = TutorialController::Instance()) tutorials->SetFirstStartTutorialFinished(!load.player.IsNewPlayer());
});
// Unlike the steps for loading and disposal, this one takes the controller for granted:
// Tutorials() dereferences the instance unchecked.
static const StepOf<StartUp> init("TutorialController.Init", [](StartUp&) { Tutorials().Init(); });
static const StepOf<StartUp> begin("TutorialController.StartFirstStartTutorialIfNotFinished",
                                   [](StartUp&) { Tutorials().StartFirstStartTutorialIfNotFinished(); });
static const StepOf<StartUp> inTime("InTimeTutorialController.Init", [](StartUp&) {
  if (auto lessons = InTimeTutorialController::Current()) lessons->Init();
});
static const StepOf<ProfileLoad> scenes("cut scenes", [](ProfileLoad& load) {
  load.Make<InTimeTutorialController>();
  load.Make<CutSceneManager>();
});
// Current() is dereferenced without a check, so this must run after the step above has made the
// manager.
static const StepOf<ProfileLoad> beginOfScenes("start of the cut scenes", [](ProfileLoad&) { CutSceneManager::Current()->Init(); });
static const StepOf<SessionEnd> dispose("TutorialController.Dispose", [](SessionEnd&) {
  if (auto tutorials = TutorialController::Instance()) tutorials->Dispose();
});

static const AtStart components([] {
  ComponentClass::Register<Hole>("Hole");
  ComponentClass::Register<NeedResourceTooltip>("NeedResourceTooltip").Extends<TooltipPanel>();
  // The operation names here and below are strings that must match those used by the callers, so
  // renaming a method is harmless but renaming its string is not.
  ComponentClass::Register<PigBehaviour>("PigBehaviour").Operation("Tap", &PigBehaviour::HandlePigTap);
  ComponentClass::Register<TutorialAssistElement>("TutorialAssistElement");
  ComponentClass::Register<TutorialController>("TutorialController");
  RegisterWindow<TutorialInfoWindow>("TutorialInfoWindow");
  RegisterWindow<GeneralCutSceneWindow>("GeneralCutSceneWindow");
  ComponentClass::Register<CutSceneCharacter>("CutSceneCharacter")
      .Operation("OnBubbleShowEnd", &CutSceneCharacter::OnBubbleShowEnd)
      .Operation("OnBubbleHideEnd", &CutSceneCharacter::OnBubbleHideEnd)
      .Operation("OnCharacterShowEnd", &CutSceneCharacter::OnCharacterShowEnd)
      .Operation("OnCharacterHideEnd", &CutSceneCharacter::OnCharacterHideEnd);
});
