/*
 * Sends log lines to the listeners of OnLine. Write drops what is below least, delivers at once on
 * the main thread and queues what other threads write. DeliverFromThreads empties that queue on
 * the thread that calls it, so the main thread has to do it.
 */
#include "engine/base/Log.h"

#include <mutex>
#include <thread>

#include "engine/base/ThrowStacks.h"

namespace {

// Set during static initialisation, so the thread that runs this counts as the main one.
const std::thread::id mainThread = std::this_thread::get_id();
std::mutex lock;
std::vector<LogLine> fromThreads;

// Whoever writes a line, perhaps because something has failed already, must not fail for it.
void Deliver(const LogLine& line) {
  try {
    Log::OnLine().Raise(line);
  } catch (const std::exception& error) {
    // Not through the log, or the failing listener would get this line too.
    fmt::print(stderr, "A listener of the log failed: {}\n", error.what());
  }
}

}  // namespace

Event<LogLine>& Log::OnLine() {
  static auto& event = *new Event<LogLine>;  // objects with static storage may still write while they die
  return event;
}

void Log::Exception(const std::exception_ptr& escaped, std::string_view where) {
  std::string text;
  try {
    std::rethrow_exception(escaped);
  } catch (const std::exception& error) {
    text = error.what();
  } catch (...) {
    text = "an exception of an unknown type";
  }
  Write(LogKind::Exception, where.empty() ? text : fmt::format("{}: {}", where, text), StackOfThrow(escaped));
}

void Log::Write(LogKind kind, std::string text, std::string stack) {
  if (kind < least) return;
  LogLine line{kind, std::move(text), std::move(stack)};
  if (std::this_thread::get_id() == mainThread) return Deliver(line);
  std::lock_guard guard(lock);
  fromThreads.push_back(std::move(line));
}

void Log::DeliverFromThreads() {
  std::vector<LogLine> lines;
  {
    // Held for the swap only, so other threads can write while listeners run.
    std::lock_guard guard(lock);
    lines.swap(fromThreads);
  }
  for (auto& line : lines) Deliver(line);
}
