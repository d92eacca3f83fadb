/*
 * Keeps the list of methods by name and carries a call to the one it names. The constructor lets
 * each feature add its own, so features must have joined before it runs. AddNote makes methods
 * that only check the keys of a call and answer with an empty object.
 */
#include "practice/Methods.h"

#include <sstream>

#include "practice/Feature.h"

namespace practice {

namespace {

bool IsOfKind(const Json& value, std::string_view kind) {
  double number;
  // Null passes as a text or a list, but not as a switch or an object. A kind that isn't named
  // here is checked as a number.
  if (kind == "text") return value.As<std::string>() || value.IsNull();
  if (kind == "switch") return value.AsBool();
  if (kind == "list") return value.As<Json::Array>() || value.IsNull();
  if (kind == "object") return value.As<Json::Object>();
  return value.Get(number);
}

}  // namespace

Methods::Methods() {
  for (auto& feature : Joins::All()) {
    if (feature.methods) feature.methods(*this);
  }
}

void Methods::Add(const std::string& name, Answering call) {
  // emplace keeps the first entry, so a name given twice is an error and not a silent replacement.
  if (!all.emplace(name, std::move(call)).second) throw std::logic_error("two features answer \"" + name + "\"");
}

void Methods::RefuseOthers(const Json::Object& data, size_t known) {
  // Known counts the call's keys that the method names: with two keys in the call and one of them
  // known, 1 < 2 refuses it.
  if (known < data.size()) throw Refusal("the call carries a key that its method doesn't know", Refusal::wrongData);
}

void Methods::AddNote(const std::string& name, const std::string& keys) {
  Add(name, [keys](const Json::Object& data, Books&) -> Json::Object {
    std::istringstream wanted(keys);
    size_t known = 0;
    for (std::string key; wanted >> key;) {
      size_t colon = key.find(':');
      // In "speed_up?:switch" the colon is at 9 and the mark at 8, so the name is cut to its first
      // 8 characters. If such a key is there, it must still be of its kind.
      bool isOptional = key[colon - 1] == '?';
      const Json* value = data.Find(key.substr(0, colon - isOptional));
      if (!value && isOptional) continue;
      if (!value || !IsOfKind(*value, key.substr(colon + 1))) throw Refusal("the call lacks " + key, Refusal::wrongData);
      ++known;
    }
    RefuseOthers(data, known);
    return {};
  });
}

Json::Object Methods::Call(const std::string& name, const Json::Object& data, Books& books) const {
  auto method = all.find(name);
  if (method == all.end()) throw Refusal("there is no method \"" + name + "\"", Refusal::unknownMethod);
  return method->second(data, books);
}

}  // namespace practice
