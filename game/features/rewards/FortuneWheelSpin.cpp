/*
 * Works out the angle of the wheel for one turn, one step per Tick. The phases follow one another:
 * speeding up, running, searching for the target sector, braking, a small swing back and rest. The
 * target may be set after the turn has begun, and the wheel keeps running until it is.
 */
#include "game/features/rewards/FortuneWheelSpin.h"

namespace {

constexpr int mostTries = 102;  // two whole turns
constexpr float swingSpeed = -0.17f, swingStep = 0.017f, settleStep = 0.0085f;

}  // namespace

int FortuneWheelSpin::GetSector(float angle) {
  // The first sector reaches across 0, from 330 to 30, so it is what remains when no other
  // matches. Sector 3, for example, goes from 90 up to 150.
  float at = angle < 0 ? angle + 360 : angle;
  for (int sector = 2; sector <= SECTORS_COUNT; ++sector) {
    if (at >= float(60 * sector - 90) && at < float(60 * sector - 30)) return sector;
  }
  return 1;
}

bool FortuneWheelSpin::CheckTargetSector(float angle, int sector) {
  if (sector == 1) return angle > 340 || angle < 20;
  return sector > 1 && sector <= SECTORS_COUNT && angle >= float(60 * sector - 80) && angle < float(60 * sector - 40);
}

bool FortuneWheelSpin::MayBrake() const {
  // Braking from 7 by 0.034 a tick covers about 724 degrees, and the swing takes back about 2.5.
  // The wheel thus rests some 1.5 degrees past two whole turns, which the 10 degrees kept free at
  // each border absorb. A number outside 1 to 6 never matches, so the limit of tries ends the
  // search.
  return (CheckTargetSector(angle, *targetSector) && GetSector(angle) == *targetSector) || tries == mostTries;
}

// Each phase ends between two steps, so that one tick always turns the wheel once.
bool FortuneWheelSpin::Tick() {
  // The checks stand in the order of the phases, so one tick may pass through several of them.
  // Speed grows by 0.4 and would be 7.2 after 18 steps; it is set back to 7, on which the braking
  // distance depends.
  if (phase == Phase::Starting && speed >= MAX_ROTATION_SPEED) phase = Phase::Running, speed = MAX_ROTATION_SPEED;
  if (phase == Phase::Running && cycles >= MAX_CYCLES_COUNT && targetSector) phase = Phase::Searching;
  if (phase == Phase::Searching && MayBrake()) phase = Phase::Braking;
  if (phase == Phase::Braking && speed <= 0) phase = Phase::SwingingBack;
  if (phase == Phase::SwingingBack && speed <= swingSpeed) phase = Phase::Settling;
  if (phase == Phase::Settling && speed >= 0) phase = Phase::Resting;
  switch (phase) {
    case Phase::Starting: Step(), speed += SPEED_UP_KF; break;
    case Phase::Running: Step(), ++cycles; break;
    case Phase::Searching: Step(), ++tries; break;
    case Phase::Braking: Step(), speed -= SPEED_DOWN_KF; break;
    case Phase::SwingingBack: speed -= swingStep, Step(); break;
    case Phase::Settling: speed += settleStep, Step(); break;
    case Phase::Resting: return false;
  }
  return true;
}
