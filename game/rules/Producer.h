#pragma once
#include <string>
#include <string_view>

#include "engine/base/Json.h"

// Turns the bytes of a table's file into its records. Whoever serves, packs or reads configuration goes through here:
//
//   auto items = Producer::DbByContent<DbItems>(bytes);
struct Producer {
  // Throws a DataError that says where the fault lies.
  template <class T>
  static T DbByContent(std::string_view bytes);

  // The same records as JSON, to look at.
  template <class T>
  static Json ToJson(const T& db);

  // By which a fetched or cached file is known: SHA-1 in Base64 without its "=".
  static std::string GetHash(std::string_view bytes);
};
