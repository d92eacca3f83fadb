/*
 * Builds the lessons of the bingo as lists of steps and arms the one about handing in a quest. The
 * constructors look at the state of the bingo and add the steps that fit; each step points at a
 * part of the HUD or of the bingo window, mostly with words beside it. Steps report their progress
 * by number through Track, and skipping is reported under a code of its own. The target inside the
 * window is given as a TutorialStepInfo, which BingoWindow::SetTutorial turns into an object on
 * the screen.
 */
#include "game/features/bingo/BingoTutorials.h"

#include "game/base/MainController.h"
#include "game/features/bingo/BingoButton.h"
#include "game/features/bingo/BingoCalls.h"
#include "game/features/bingo/BingoWindow.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowPlace.h"

namespace {

using InTime = InTimeTutorialController;

// Needs a current controller, so lessons that ask it for the state can be built only after the
// profile has made one.
BingoController& Bingo() { return *BingoController::Current(); }
void Track(const char* code, int number) { BingoCalls::Track(MainTrackType::bingo, code, number); }

std::shared_ptr<TutorialAssistData> Words(const char* key) {
  auto words = Pieces::Words(key, AssistDataPosition::Top);
  words->SkipTutorialEnabled = true;
  return words;
}

// Small, at an edge of the screen: Fleur has something to say in that window, too. On an upright one, she and the chest stand at the lower edge.
std::shared_ptr<TutorialAssistData> WordsOverWindow(const char* key) {
  auto words = Words(key);
  words->PositionType = WindowPlace::IsUpright() ? AssistDataPosition::Top : AssistDataPosition::Bottom;
  words->AssistDataType = AssistDataType::Stickerbook;
  return words;
}

std::shared_ptr<HudTutorialStep> OnHudButton() {
  // The step gets a function instead of the button, so the search waits until the step asks for
  // it. It yields null if the HUD has no such button.
  auto button = []() -> SceneObject* {
    auto* found = UIController::Instance()->Hud()->Object().FindInChildren<BingoButton>();
    return found ? &found->Clickable().Object() : nullptr;
  };
  return std::make_shared<HudTutorialStep>(button, -90.f);
}

}  // namespace

BingoTutorialShow::BingoTutorialShow() {
  CloseWindowsAutomaticly = false;
  auto add = [this](TutorialStepInfo what, const char* words, int number) {
    auto& step = Step(Pieces::InWindow(BingoWindow::CurrentTemplatePath(), 0, what), WordsOverWindow(words));
    step.CanPass = false;
    // The number is captured by value because the step starts long after add has returned.
    step.OnStart.On(&step, [number] { Track("tutorial", number); });
  };
  // Both conditions are checked once, while the lesson is built. With a card to choose and no
  // completed quest there are two steps, reported as 3 and 4; with a completed quest and a card
  // already chosen there are none.
  if (Bingo().MainBingoStatus() == MainBingoStatus::Choosing) add(TutorialStepInfo::bingoShowChooseCard, "#BINGO_TUTORIAL_2", 3);
  // Whoever has done a quest already hands that in first, and hears this the next time.
  if (!Bingo().HaveCompletedQuests()) add(TutorialStepInfo::bingoShowQuest, "#BINGO_TUTORIAL_3", 4);
}

// However it was started.
void BingoTutorialShow::End() {
  BaseTutorial::End();
  // Setting the key here covers a start that did not go through the one-shot starter; the check
  // avoids setting it twice.
  if (!InTime::IsCompleted(InTime::KEY_BINGO_SHOW_TUTOR)) InTime::SetCompleted(InTime::KEY_BINGO_SHOW_TUTOR);
}

void BingoTutorialShow::Skip() { Track("skip_tutorial", 0); }

BingoTutorialCollect::BingoTutorialCollect() {
  auto& button = Step(OnHudButton(), Words("#BINGO_TUTORIAL_4"));
  button.CanPass = false;
  // Progress 0 is reported when the HUD button step is finished, progress 1 when the step in the
  // window starts.
  button.OnFinished.On(&button, [] { Track("tutorial", 0); });
  // The path is fixed when the lesson is built, so it names the window that is current then, even
  // if the shop opens or closes before this step.
  auto& handOver = Step(Pieces::InWindow(BingoWindow::CurrentTemplatePath(), 0, TutorialStepInfo::bingoRewardQuest),
                        WordsOverWindow("#BINGO_TUTORIAL_5"));
  handOver.CanPass = false;
  handOver.OnStart.On(&handOver, [] { Track("tutorial", 1); });
}

void BingoTutorialCollect::Skip() { Track("skip_tutorial", 0); }

BingoShopHintTooltipTutorial::BingoShopHintTooltipTutorial(bool canPass) { Step(OnHudButton()).CanPass = canPass; }

// It may be handed in before the player is free to listen.
void ArmLessonsOfBingo() {
  Bingo().OnQuestReady.On(&Bingo(), [](const BingoController::QuestPtr& quest, bool completed) {
    // Quests that become ready while the game is still loading start no lesson.
    if (!completed || !MainController::Instance()->IsGameLoaded()) return;
    // The maker may run later, so it holds the quest weakly and does not keep it alive. It looks
    // again at the state then, and returns null if the quest is gone or no longer Completed.
    auto make = [weak = std::weak_ptr(quest)] {
      auto ready = weak.lock();
      return ready && ready->State() == RandomQuestsState::Completed ? std::make_shared<BingoTutorialCollect>() : nullptr;
    };
    InTime::TryStartOneShotTutorial(InTime::KEY_BINGO_COLLECT_TUTOR, make, true);
  });
}
