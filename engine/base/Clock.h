#pragma once
#include <chrono>
#include <cstdint>

using Duration = std::chrono::microseconds;
using Moment = std::chrono::sys_time<Duration>;  // an instant in UTC; only what the player reads is local time

// The device's date and time. A test, or a script that plays the game, holds it in its hand.
class Clock {
 public:
  static Moment Now();
  static void Hold(Moment now);  // from here on it moves only by Move()
  static void Move(Duration time);
  static void Release();

  // Never set back and never held: for limits on the network and for measuring.
  static std::chrono::steady_clock::time_point Real() { return std::chrono::steady_clock::now(); }
};

// The time of the frames. A paused game has scale 0.
class FrameTime {
 public:
  static double Now() { return now; }            // seconds of game time since the start
  static double Unscaled() { return unscaled; }  // the same without the scale
  static float Delta() { return delta; }         // of this frame
  static float UnscaledDelta() { return unscaledDelta; }
  static int64_t Count() { return count; }  // frames since the start

  static inline float scale = 1;

 private:
  friend class Frame;
  static inline double now = 0, unscaled = 0;
  static inline float delta = 0, unscaledDelta = 0;
  static inline int64_t count = 0;
};
