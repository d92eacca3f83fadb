#pragma once
#include <optional>
#include <string>
#include <string_view>

// An address on the web, in its parts.
struct Url {
  std::string scheme;
  std::string host;
  std::string port;    // of the scheme if the address names none
  std::string target;  // path and query

  std::optional<std::string> Find(std::string_view key) const;  // its value in the query, as it was meant
  bool IsSecure() const { return scheme == "https" || scheme == "wss"; }

  static Url Parse(const std::string& text);         // throws std::invalid_argument
  static std::string Escape(std::string_view text);  // for a piece of a path, or a key or a value of a query
};
