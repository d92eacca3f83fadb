#pragma once
#include <optional>
#include <type_traits>

#include "engine/base/Clock.h"
#include "engine/base/Streams.h"
#include "engine/files/Preferences.h"
#include "game/base/JsonHelper.h"
#include "game/base/Report.h"

// How a preference is written: plain values as text, the same on every device whatever its language, records as JSON. Reading
// throws if the text is no such value.
template <class T>
struct PrefConverter {
  static std::string ValueToString(const T& value) { return JsonHelper::SerializeObject(value); }
  static T StringToValue(const std::string& text) { return JsonHelper::DeserializeObject<T>(text); }
};
template <>
struct PrefConverter<std::string> {
  static std::string ValueToString(const std::string& value) { return value; }
  static std::string StringToValue(const std::string& text) { return text; }
};
template <>
struct PrefConverter<bool> {
  static std::string ValueToString(bool value) { return value ? "True" : "False"; }
  static bool StringToValue(const std::string& text);
};
template <>
struct PrefConverter<Moment> {
  static std::string ValueToString(Moment value);  // "2024-03-05T12:00:00Z"
  static Moment StringToValue(const std::string& text);
};

// A value that the device remembers under a key, or nothing. It is read once; what others write under the same key is not seen.
template <class T>
class OptionalPref {
 public:
  explicit OptionalPref(std::string key) : key(std::move(key)) {}

  bool HasValue() const { return Read().has_value(); }
  const T& Get() const {
    if (!HasValue()) throw std::runtime_error("PlayerPrefStorable(" + key + "): no value");
    return *cachedValue;
  }
  void Set(T value) {
    Preferences::Set(key, PrefConverter<T>::ValueToString(value));
    cachedValue = std::move(value);
  }
  void Delete() {
    cachedValue.reset();
    Preferences::Delete(key);
  }

 private:
  const std::optional<T>& Read() const {
    if (cachedValue || !Preferences::Has(key)) return cachedValue;
    try {
      cachedValue = PrefConverter<T>::StringToValue(Preferences::Get(key));
    } catch (...) {
      Report::Error(std::current_exception(), "the preference " + key + " can't be read");
      Preferences::Delete(key);
    }
    return cachedValue;
  }

  std::string key;
  mutable std::optional<T> cachedValue;
};

// The same with a default, which is never written.
template <class T>
class Pref {
 public:
  Pref(std::string key, T defaultValue) : stored(std::move(key)), defaultValue(std::move(defaultValue)) {}

  const T& Get() const { return stored.HasValue() ? stored.Get() : defaultValue; }
  operator const T&() const { return Get(); }
  void Set(T value) { stored.Set(std::move(value)); }

 private:
  OptionalPref<T> stored;
  T defaultValue;
};

// Preferences that tell of each new value.
template <class Base, class T>
class Observed : public Base {
 public:
  using Base::Base;

  void Set(T value) {
    Base::Set(value);
    changes.Next(std::move(value));
  }
  const Stream<T>& Changes() const { return changes; }

 private:
  Subject<T> changes;
};
template <class T>
using ObservablePref = Observed<Pref<T>, T>;
template <class T>
using ObservableOptionalPref = Observed<OptionalPref<T>, T>;
