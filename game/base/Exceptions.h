#pragma once
#include <stdexcept>
#include <string>

// A message and a stack given by the reporter instead of a throw.
class LoggedException : public std::runtime_error {
 public:
  LoggedException(const std::string& message, std::string stackTrace) : runtime_error(message), stackTrace(std::move(stackTrace)) {}

  const std::string stackTrace;
};

// An error line that the engine or a library wrote.
class EngineError : public LoggedException {
  using LoggedException::LoggedException;
};

class UiException : public std::runtime_error {
 public:
  static constexpr const char* Name = "UiException";
  using runtime_error::runtime_error;
};

// What should be there to read is not.
class IOException : public std::runtime_error {
  using runtime_error::runtime_error;
};

// A state that must not occur.
class ShouldNotHappenException : public std::logic_error {
  using logic_error::logic_error;
};

// While the game loads, it ends the session in release builds only. The log knows it by its name.
class AssertionException : public std::logic_error {
 public:
  static constexpr const char* Name = "AssertionException";
  explicit AssertionException(const std::string& message) : logic_error(std::string(Name) + ": " + message) {}
};
