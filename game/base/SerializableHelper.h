#pragma once
#include <stdexcept>

#include "engine/files/Files.h"
#include "game/base/JsonHelper.h"

// Whole records in files of their own, and records compared by all that they hold.
struct SerializableHelper {
  template <class T>
  static void Write(const T& value, const std::filesystem::path& file) {
    Files::Write(file, JsonHelper::SerializeObject(value));
  }

  // Throws if there is no such file, or if it holds something else.
  template <class T>
  static T Read(const std::filesystem::path& file) {
    if (auto text = Files::Read(file)) return JsonHelper::DeserializeObject<T>(*text);
    throw std::runtime_error("can't read " + file.string());
  }

  // Nothing equals only nothing.
  template <class T>
  static bool IsEqual(const T* one, const T* other) {
    return one && other ? JsonHelper::SerializeObject(*one) == JsonHelper::SerializeObject(*other) : one == other;
  }
};
