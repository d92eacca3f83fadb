/*
 * Builds the common kinds of assist data, so that a script names only what differs.
 */
#include "game/features/tutorials/TutorialAssistData.h"

#include "game/config/Localization.h"

std::function<std::string()> TutorialAssistData::TextOf(const std::string& key) {
  // The key is copied, because the function outlives the argument.
  return [key] { return Localization::Loc(key); };
}

std::shared_ptr<TutorialAssistData> TutorialAssistData::Says(const std::string& key, AssistDataPosition position, ::HoleType hole) {
  return std::make_shared<TutorialAssistData>(
      TutorialAssistData{.DescFunc = TextOf(key), .PositionType = position, .HoleType = hole, .ShowPopup = true});
}

std::shared_ptr<TutorialAssistData> TutorialAssistData::HoleOnly(::HoleType hole) {
  return std::make_shared<TutorialAssistData>(TutorialAssistData{.HoleType = hole, .AssistDataType = ::AssistDataType::HoleOnly});
}

const std::shared_ptr<TutorialAssistData>& TutorialAssistData::Film() {
  // One shared object for all film steps: TutorialController compares pointers, and would rebuild
  // the assistant between steps if each had its own.
  static const auto film = std::make_shared<TutorialAssistData>(TutorialAssistData{.ShowShutters = true});
  return film;
}
