#pragma once
#include "game/base/Report.h"
#include "game/profile/ClientVars.h"

// One of the client's variables, with its type and key.
template <class T>
class PrimitiveStorable {
 public:
  PrimitiveStorable(ClientVars& vars, std::string key) : vars(vars), key(std::move(key)) {}

  T Value() const { return vars.GetVar<T>(key); }
  void SetValue(const T& value) { vars.SaveVar(key, value); }

 private:
  ClientVars& vars;
  std::string key;
};

// A small record, kept as text. Change its fields, then save it. Text that can't be read is reported, and a fresh record takes its place.
template <class T>
class Storable {
 public:
  Storable(ClientVars& vars, const std::string& key) : vars(vars), key(key) {
    auto text = vars.GetVar<std::string>(key);
    if (text.empty()) return;
    try {
      ReadJson(Json::Parse(text), Value);
    } catch (const DataError&) {
      Value = {};
      Report::Error(std::current_exception(), key);
    }
  }

  T Value{};

  void Save() { vars.SaveVar(key, WriteJson(Value).Write()); }

 private:
  ClientVars& vars;
  std::string key;
};
