/*
 * Puts three tutorial commands on the developer console while the game starts up. Each handler
 * takes the text typed after the command, passes its wish to TutorialController and answers with
 * an empty string. The rehearsal is an ordinary tutorial whose constructor queues its steps in
 * playing order, so it takes the same path through the controller as a real one.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/hud/DefHud.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/TutorialInfoWindow.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/ui/WindowManager.h"

namespace {

// A greeting, a button and a last word: every kind of lock and pointer once.
class Rehearsal : public BaseTutorial {
 public:
  Rehearsal() {
    using enum AssistDataPosition;
    // The step and the handler below name the same window path. The step waits for the window that
    // its own start opens, so the two paths must stay equal.
    auto& welcome = Step(std::make_shared<CloseWindowStep>(TutorialInfoWindow::PATH_TEMPLATE));
    welcome.OnStart.On(&welcome, [] {
      TutorialInfoWindowData data{"#MOBILE_TUTORIAL_WELCOME_DESC", "#MOBILE_DIALOG_TUTORIAL_4_HEADER"};
      Windows().OpenWindowOnTop(TutorialInfoWindow::PATH_TEMPLATE, data);
    });
    Step(HudTutorialStep::Create(HudBehaviour::SETTINGS_BUTTON_WAY, false), Says("#MOBILE_TUTORIAL_TO_DO_LIST_DESC", TopRight));
    Step(std::make_shared<CloseWindowStep>("Prefabs/UI/Windows/SettingsWindow/SettingsWindow"));
    Step(std::make_shared<ClickToContinueStep>(), Says("#MOBILE_TUTORIAL_FINISH_DESC", Bottom));
  }

 private:
  static std::shared_ptr<TutorialAssistData> Says(const char* key, AssistDataPosition position) {
    auto data = TutorialAssistData::Says(key, position, HoleType::Arrow);
    data->SkipTutorialEnabled = true;
    return data;
  }
};

std::string Rehearse(const std::string&) {
  TutorialController::Instance()->StartTutorial(std::make_shared<Rehearsal>(), true);
  return "";
}

std::string Skip(const std::string& isOn) {
  // Whatever is not exactly 0 counts as on. The running tutorial is ended in both cases, so
  // "skiptutorial 0" also stops it.
  TutorialController::AlwaysSkipFirst(isOn != "0");
  TutorialController::Instance()->EndCurrentTutorial(true);
  return "";
}

std::string SwitchLessons(const std::string& isOn) {
  // The switch is stored the other way round: "lessons 0" sets off to true, and other text sets it
  // to false.
  TutorialController::SetLessonsOff(isOn == "0");
  return "";
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("lessons", "whether new things introduce themselves and scenes play: lessons 0, lessons 1", SwitchLessons);
  DeveloperConsole::Register("tutorial", "plays a short one that uses every kind of lock and pointer", Rehearse);
  DeveloperConsole::Register("skiptutorial", "ends the running tutorial, and new players begin without one: skiptutorial, skiptutorial 0",
                             Skip);
});
