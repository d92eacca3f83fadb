/*
 * Offers two ways to time code: an object that logs from its construction to its destruction, and
 * Action, which times a single call.
 */
#pragma once
#include <chrono>
#include <source_location>
#include <string>

#include "engine/base/Clock.h"

// Writes into the log how long a block takes:
//
//   SimpleLogProfiler profiler("map");  // ">>>> map" ... "<<<< map: 0.25 sec"
class SimpleLogProfiler {
 public:
  explicit SimpleLogProfiler(std::string message) { Start(std::move(message)); }
  ~SimpleLogProfiler() { End(message); }
  // A copy would log the same end a second time when destroyed.
  SimpleLogProfiler(const SimpleLogProfiler&) = delete;

  // Named by the place in the source.
  static SimpleLogProfiler StartLine(std::source_location place = std::source_location::current());
  // The default argument is evaluated where the call stands, so the place is the caller's.
  void RestartLine(std::source_location place = std::source_location::current());
  // It leaves the start time untouched, so the destructor still logs its own closing line, with
  // the time since the same start.
  void End(const std::string& message) const;

  template <class Call>
  static void Action(const std::string& message, Call call) {
    auto start = Begin(message);
    try {
      call();
    } catch (...) {
      // The time is logged as interrupted and the exception goes on to the caller, so Done is not
      // reached.
      Interrupted(message, start);
      throw;
    }
    Done(message, start);
  }

 private:
  using Time = std::chrono::steady_clock::time_point;

  void Start(std::string name);
  static Time Begin(const std::string& message);
  static void Done(const std::string& message, Time start);
  static void Interrupted(const std::string& message, Time start);

  std::string message;
  Time startTime;
};
