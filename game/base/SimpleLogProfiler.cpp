/*
 * Measures with the real clock and writes the start and end of a span to the log. Spans of an
 * object carry four arrows and use its stored start time; those of Action carry two and pass the
 * start time along.
 */
#include "game/base/SimpleLogProfiler.h"

#include <filesystem>

#include "engine/base/Log.h"

namespace {

double SecondsSince(std::chrono::steady_clock::time_point start) { return std::chrono::duration<double>(Clock::Real() - start).count(); }

std::string PlaceName(const std::source_location& place) {
  // Only the file's name is kept, without its folders, as in "Map.cpp: 120".
  return fmt::format("{}: {}", std::filesystem::path(place.file_name()).filename().string(), place.line());
}

}  // namespace

SimpleLogProfiler SimpleLogProfiler::StartLine(std::source_location place) { return SimpleLogProfiler(PlaceName(place)); }

void SimpleLogProfiler::RestartLine(std::source_location place) {
  std::string name = PlaceName(place);
  // End must come before Start, which overwrites the start time. The closing line bears the place
  // of this call, not the name the span began with.
  End(name);
  Start(std::move(name));
}

void SimpleLogProfiler::Start(std::string name) {
  message = std::move(name);
  startTime = Clock::Real();
  Log::Info(">>>> {}", message);
}

void SimpleLogProfiler::End(const std::string& message) const { Log::Info("<<<< {}: {} sec", message, SecondsSince(startTime)); }

SimpleLogProfiler::Time SimpleLogProfiler::Begin(const std::string& message) {
  Log::Info(">> {} ...", message);
  return Clock::Real();
}
void SimpleLogProfiler::Done(const std::string& message, Time start) { Log::Info("<< {}: {}", message, SecondsSince(start)); }
void SimpleLogProfiler::Interrupted(const std::string& message, Time start) {
  Log::Error("<< {}: {} //interrupted", message, SecondsSince(start));
}
