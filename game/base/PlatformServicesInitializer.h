#pragma once
#include "engine/base/Routine.h"
#include "game/base/Singleton.h"

// Starts the service behind crash reports and push messages. Without it the game runs as well.
class PlatformServicesInitializer : public Singleton<PlatformServicesInitializer>, public Living {
 public:
  void Initialize();
  bool Initialized() const { return initialized; }
  Event<> OnInitialized;

  // For developers: the services don't count as started before so many seconds have passed. Honoured in debug builds.
  static void SetInitMinWaitTime(float seconds);

 private:
  Routine Begin();

  RoutineHost routines;
  bool initialized = false;
};
