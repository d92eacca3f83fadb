#pragma once
#include <set>

#include "engine/base/Clock.h"
#include "game/features/tutorials/BaseTutorial.h"
#include "game/features/tutorials/MapWindowTutorialsController.h"
#include "game/profile/OfPlayer.h"

// What introduces itself once, at the moment it first matters. The server remembers what a player has seen.
//
//   InTimeTutorialController::TryStartOneShotTutorial("KEY", [] { return std::make_shared<Lesson>(); });
class InTimeTutorialController : public OfPlayer<InTimeTutorialController> {
 public:
  using Creator = std::function<std::shared_ptr<BaseTutorial>()>;

  static constexpr const char* KEY_PRODUCTION_TUTOR = "KEY_PRODUCTION_TUTOR";
  static constexpr const char* UFO_CAN_INVITE = "UFO_CAN_INVITE";
  static constexpr const char* SHOW_FORTUNE_WHEEL = "SHOW_FORTUNE_WHEEL";
  static constexpr const char* STICKERBOOK_UNLOCK = "STICKERBOOK_UNLOCK";
  static constexpr const char* STICKERBOOK_FIRST_STICKER = "STICKERBOOK_FIRST_STICKER";
  static constexpr const char* STICKERBOOK_CITY_INFO = "STICKERBOOK_CITY_INFO";
  static constexpr const char* PLACE_FROM_WAREHOUSE = "PLACE_CANDY_FACTORY";
  static constexpr const char* SHOW_NEW_SKIN = "SHOW_NEW_SKIN";
  static constexpr const char* ACTIVATE_HIDE_WALLS_MODE = "ACTIVATE_HIDE_WALLS_MODE";
  static constexpr const char* KEY_BINGO_SHOW_TUTOR = "KEY_BINGO_SHOW_TUTOR";
  static constexpr const char* KEY_BINGO_COLLECT_TUTOR = "KEY_BINGO_COLLECT_TUTOR";
  static constexpr const char* HELP_IN_FRIEND_TOWN = "HELP_IN_FRIEND_TOWN";
  static constexpr const char* VIEW_RECOMMENDED_FRIEND_TOWN = "VIEW_RECOMMENDED_FRIEND_TOWN";
  static constexpr const char* HELPER_GOES_HOME = "HELPER_GOES_HOME";
  static constexpr const char* HELPER_GOES_TO_NEXT_HELPFUL_FRIEND = "HELPER_GOES_TO_NEXT_HELPFUL_FRIEND";
  static constexpr const char* HELPER_GOES_TO_NEXT_NONHELPFUL_FRIEND = "HELPER_GOES_TO_NEXT_NONHELPFUL_FRIEND";
  static constexpr const char* CHANGE_NAME = "CHANGE_NAME";
  static constexpr const char* CITY_RENAME = "CITY_RENAME";

  static std::string MakePath(const std::string& key);  // the name under which the server keeps it
  static bool IsCompleted(const std::string& key);
  static void SetCompleted(const std::string& key);

  // A script without steps leaves its key open. One that was cut short counts as seen, and one that waits isn't offered again. What needn't
  // be said this moment waits until the player has seen everything else, and leaves him some time after the lesson before.
  static void TryStartOneShotTutorial(const std::string& key, const Creator& tutorialCreator, bool waitWindowClose = false);

  void Init();  // once the game has loaded

 private:
  void PlaceFromWarehouse(int itemId);
  void Begin(const std::string& key, const Creator& tutorialCreator);
  Routine AwaitQuiet(std::string key, Creator tutorialCreator);

  std::set<std::string> underway;
  Moment lastEnd;
  RoutineHost routines;
  std::optional<MapWindowTutorialsController> mapWindowTutorialsController;
};
