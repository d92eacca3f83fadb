#pragma once
#include <memory>

#include "engine/base/Clock.h"
#include "engine/base/Streams.h"
#include "engine/scene/SceneObject.h"

class IReadOnlyTimer;

// What happens to the whole program, as streams. Whoever listens only until an object goes dark says so:
//
//   ObservableHelper::EveryClick().TakeUntil(StreamOf(&object, &SceneObject::OnDisabled)).On(this, &Hint::Close);
struct ObservableHelper {
  static Stream<Unit> EveryClick();                   // wherever a finger, or the mouse, was lifted
  static Stream<Unit> OnResume(SceneObject& object);  // the player is back, after a trip to the background or a dialogue of the system
  static Stream<Duration> ObserveTimeLeft(std::shared_ptr<IReadOnlyTimer> timer);  // now and every second, until the timer is over
};
