/*
 * Takes the player home from a location when the promotion that leads there is finished, has
 * failed or has its award ready. Loading a location calls Follow, which watches the promotion's
 * status, and the right status starts GoHome. That waits for a quiet moment before it loads the
 * home location.
 */
#include "game/features/promotions/PromotionJourney.h"

#include "engine/scene/Frame.h"
#include "game/city/hud/AwardController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/loading/LocationLoad.h"
#include "game/city/map/MapController.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/ui/WindowManager.h"

void PromotionJourney::Follow(const std::string& location) {
  // The watch from the last location ends even if no promotion leads to the new one.
  status.End();
  auto* promotion = PromotionsController::Current()->GetPromotion<Promotion>(
      [&](const Promotion& one) { return one.IsActive() && std::ranges::count(one.TravelLocations, location); });
  if (!promotion) return;
  auto look = [this, location, promotion = promotion->shared_from_this()] {
    if (!PromotionStatusExt::IsFinishedFailedCanTakeAward(promotion->Status())) return;
    // Ended before the trip starts, or a later step from canTakeAward to finished would start a
    // second one.
    status.End();
    routines.Start(GoHome(location));
  };
  status = promotion->OnStatusChanged.On(this, look);
  // The status may be there already on arrival, and then no change would come to report it.
  look();
}

// What he has won there, and what he is reading, comes first.
Routine PromotionJourney::GoHome(std::string from) {
  auto& loader = MainController::Instance()->LoaderManager();
  auto& lessons = *TutorialController::Instance();
  lessons.ClearQueue();
  lessons.EndCurrentTutorial();
  constexpr double awardsLand = 1;
  for (double quiet = 0; quiet < awardsLand;) {
    co_await NextFrame();
    bool isBusy = loader.IsLoading() || Windows().IsAnyWindowInQueueOrOpen() || AwardController::IsShowing();
    // The second must be unbroken: after 0.6 s of quiet, one busy frame sets the count back to 0.
    quiet = isBusy ? 0 : quiet + FrameTime::Delta();
  }
  auto& maps = *MapController::Instance();
  // The player may have left by himself during the wait, and then he stays where he is.
  if (maps.Map->CurrentLocation->id == from) loader.LoadLocationAsync(maps.GetHomeLocation(false), false);
}

static const StepOf<LocationLoad> journey("promotion of an expedition", [](LocationLoad& load) {
  // A visit to a friend leaves the present watch as it is.
  if (!load.isFriend) PromotionJourney::Current()->Follow(load.location.id);
});
