#pragma once
#include <functional>
#include <memory>
#include <string>

// Which pointer stands beside the opening of the overlay.
enum class HoleType { NoVisual, Hand, Arrow, HandLongClick };

enum class AssistDataPosition { TopRight, Top, Bottom, TopLeft };
constexpr auto NamesOf(AssistDataPosition) {
  using enum AssistDataPosition;
  return Names<AssistDataPosition>({{"TopRight", TopRight}, {"Top", Top}, {"Bottom", Bottom}, {"TopLeft", TopLeft}});
}

enum class AssistDataType {
  Default,
  Stickerbook,
  HoleOnly  // a pointer, and nobody who speaks
};

// What stands beside a step: who speaks and where, what can be skipped, and how the overlay points. As long as steps share one of these,
// the assistant stays where it is.
struct TutorialAssistData {
  std::string Portrait;  // the mayor's own assistant, if it is empty
  std::function<std::string()> DescFunc;
  AssistDataPosition PositionType = AssistDataPosition::TopRight;
  ::HoleType HoleType = ::HoleType::Arrow;
  bool SkipTutorialEnabled = false, SkipStepEnabled = false;
  bool ShowPopup = false;
  bool ShowShutters = false;  // as in a film: without the HUD
  bool ShowShuttersSkipTutorial = false;
  ::AssistDataType AssistDataType = ::AssistDataType::Default;

  static std::function<std::string()> TextOf(const std::string& key);  // in the language of the moment it is asked

  static std::shared_ptr<TutorialAssistData> Says(const std::string& key, AssistDataPosition position, ::HoleType hole);
  static std::shared_ptr<TutorialAssistData> HoleOnly(::HoleType hole);
  static const std::shared_ptr<TutorialAssistData>& Film();
};
