#pragma once
#include <stdexcept>

// The configuration lacks something that the game needs.
class ConfigsException : public std::runtime_error {
 public:
  static constexpr const char* Name = "ConfigsException";
  using runtime_error::runtime_error;
};

// The configuration lacks it, or the window that asked has no business asking.
class ConfigsOrUiException : public std::runtime_error {
 public:
  static constexpr const char* Name = "ConfigsOrUiException";
  using runtime_error::runtime_error;
};

// A configuration file can't be loaded, or doesn't hold together.
class ValidateException : public std::runtime_error {
  using runtime_error::runtime_error;
};
