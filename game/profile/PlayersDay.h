#pragma once
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "game/profile/OfPlayer.h"

// What comes once a day comes with a new one: at midnight, by the clock that the player had when this session began. The server says when
// that is, so that both change over at the same moment.
class PlayersDay : public OfPlayer<PlayersDay> {
 public:
  Event<> OnNext;  // the game has gone on into it

  explicit PlayersDay(const Json::Object& profile);
  // False as soon as the server would tell something new: of the next day, or of this one after a journey or a change of summer time.
  bool IsToday() const;

 private:
  void AwaitNext(Moment begin);

  std::optional<Moment> beginningNextDay;
  const std::chrono::seconds zone;
};
