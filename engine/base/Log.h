#pragma once
#include <fmt/format.h>

#include <atomic>
#include <exception>
#include <string>

#include "engine/base/Event.h"

enum class LogKind { Info, Warning, Error, Assert, Exception };

struct LogLine {
  LogKind kind = LogKind::Info;
  std::string text;
  std::string stack;
};

// The engine's log stream. Lines reach their listeners on the main thread; what another thread writes arrives with the next
// frame. A listener may write lines itself.
class Log {
 public:
  static Event<LogLine>& OnLine();
  static inline std::atomic least = LogKind::Info;  // whatever matters less is dropped

  template <class... Args>
  static void Info(fmt::format_string<Args...> text, Args&&... args) {
    Write(LogKind::Info, fmt::format(text, std::forward<Args>(args)...));
  }
  template <class... Args>
  static void Warning(fmt::format_string<Args...> text, Args&&... args) {
    Write(LogKind::Warning, fmt::format(text, std::forward<Args>(args)...));
  }
  template <class... Args>
  static void Error(fmt::format_string<Args...> text, Args&&... args) {
    Write(LogKind::Error, fmt::format(text, std::forward<Args>(args)...));
  }
  // What escaped a routine, a hook or a handler, with the stack of its throw.
  static void Exception(const std::exception_ptr& escaped, std::string_view where = {});

  static void Write(LogKind kind, std::string text, std::string stack = {});

  static void DeliverFromThreads();  // once a frame
};
