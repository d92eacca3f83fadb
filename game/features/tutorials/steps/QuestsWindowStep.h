#pragma once
#include "game/features/quests/QuestsWindow.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"

// Something to do in the journal, about one quest. Done at the latest when the journal closes.
class QuestsWindowStep : public WindowedTutorialStep {
 public:
  enum class Request { ClickHelp, ShowQuest, Use };

  QuestsWindowStep(int questId, Request request) : WindowedTutorialStep(QuestsWindow::TEMPLATE_PATH, questId, InfoOf(request)) {}

 protected:
  void OnStepInterruptedByWindowClose() override { Finish(); }

 private:
  static TutorialStepInfo InfoOf(Request request) {
    if (request == Request::ShowQuest) return TutorialStepInfo::showQuest;
    return request == Request::Use ? TutorialStepInfo::use : TutorialStepInfo::none;
  }
};
