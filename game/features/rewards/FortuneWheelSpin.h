#pragma once
#include <optional>

// One turn of the wheel, tick by tick. It gathers speed, waits for the sector that it shall end at, and brakes from a place there, so
// that it comes to rest two turns later in the same sector.
//
// Sectors are numbered 1 to 6, each of 60 degrees; the first has its middle at 0.
class FortuneWheelSpin {
 public:
  static constexpr float MAX_ROTATION_SPEED = 7, SPEED_UP_KF = 0.4f, SPEED_DOWN_KF = 0.034f;  // degrees a tick
  static constexpr int MAX_CYCLES_COUNT = 25;
  static constexpr int SECTORS_COUNT = 6;

  explicit FortuneWheelSpin(float angle) : angle(angle) {}

  std::optional<int> targetSector;  // any other number lets it stop anywhere

  bool Tick();  // turns on by one step; false once it rests
  float Angle() const { return angle; }
  float Speed() const { return speed; }
  bool IsBraking() const { return phase == Phase::Braking; }

  static int GetSector(float angle);
  static bool CheckTargetSector(float angle, int sector);  // well inside it
  static float Turned(float angle) { return angle < 0 ? angle + 360 : angle > 360 ? angle - 360 : angle; }

 private:
  enum class Phase { Starting, Running, Searching, Braking, SwingingBack, Settling, Resting };

  bool MayBrake() const;
  void Step() { angle = Turned(angle - speed); }

  Phase phase = Phase::Starting;
  float angle;
  float speed = 0;
  int cycles = 0, tries = 0;
};
