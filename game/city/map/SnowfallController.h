#pragma once
#include "engine/draw/Camera.h"

// Lets it snow over the home location in winter, if the player likes.
class SnowfallController : public Component {
 public:
  static constexpr const char* PREF_SNOW = "Snowfall";

  Ref<Camera> CameraToFollow;

  static void InitSnowfall() { CheckForSnow(); }
  static void CheckForSnow();
  static void ToggleSnowfall();
  static bool IsSnowOn();

  void OnLateUpdate() override;
};
