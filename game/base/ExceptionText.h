#pragma once
#include <exception>
#include <string>

// What a caught exception says of itself.
struct ExceptionText {
  static std::string TypeName(const std::exception_ptr& exception);
  static std::string TypeName(const std::exception& exception);
  static std::string Full(const std::exception_ptr& exception);  // "DataError: city.name: is missing"
};
