/*
 * Carries values between Json and C++ types, choosing the form by type at compile time. For a
 * record, ReadJson hands a JsonReader to its Describe, which calls the reader once for each field;
 * each field leads back into ReadJson with a Path one step longer, so that an error can name its
 * place. WriteJson and JsonWriter go the same way in the other direction.
 */
#pragma once
#include <algorithm>
#include <charconv>

#include "engine/base/Describe.h"
#include "engine/base/Suggest.h"

template <class T>
void ReadJson(const Json& json, T& value, const Path& path = {});

class JsonReader {
 public:
  JsonReader(const Json::Object& object, const Path& path) : object(object), path(path) {}

  template <class T, class... Marks>
  void operator()(std::string_view name, T& field, Marks...) {
    Path here{&path, name};
    const Json* json = object.Find(name);
    if (json && Has<decltype(AsNumber), Marks...>) ReadNumber(*json, field, here);
    else if (json) ReadJson(*json, field, here);
    else if (Has<decltype(Required), Marks...>) here.Refuse("is missing");
  }

 private:
  // The caller chooses with a plain if, so this is compiled for every type of field. The test must
  // therefore be made at compile time: ValueNumbered does not exist for other types.
  template <class T>
  static void ReadNumber(const Json& json, T& field, const Path& path) {
    if constexpr (Enumeration<T>) {
      int64_t number = 0;
      ReadJson(json, number, path);
      field = ValueNumbered<T>(number, path);
    }
  }

  // Both belong to the caller of ReadJson, so a reader must not outlive that call.
  const Json::Object& object;
  const Path& path;
};

// What some servers write in another way: a text of digits, such as a city called 7, as a number, a record or map without members as an
// empty list, and a list with gaps as an object: {"1": 6, "3": 8}.
inline bool GetText(const Json& json, std::string& text) {
  int64_t number = 0;
  if (auto* held = json.As<std::string>()) text = *held;
  else if (json.Get(number)) text = std::to_string(number);
  else return false;
  return true;
}
inline const Json::Object& MembersOf(const Json& json, const Path& path) {
  // Static, because the caller gets a reference to it.
  static const Json::Object none;
  if (auto* object = json.As<Json::Object>()) return *object;
  auto* list = json.As<Json::Array>();
  if (!list || !list->empty()) path.Refuse("expected an object");
  return none;
}
template <class Call>
void ForEachItem(const Json& json, const Path& path, Call call) {
  if (auto* list = json.As<Json::Array>()) return void(std::ranges::for_each(*list, call));
  auto* object = json.As<Json::Object>();
  auto isNumber = [](const Json::Member& member) { return member.key.find_first_not_of("0123456789") == member.key.npos; };
  if (!object || !std::ranges::all_of(*object, isNumber)) path.Refuse("expected a list");
  // The numbers are only checked for being digits and are not used as positions: {"1": 6, "3": 8}
  // becomes a list of two, 6 and 8. An object without members passes as an empty list.
  for (auto& member : *object) call(member.value);
}

template <class Key>
Key ReadKey(std::string_view text, const Path& path) {
  if constexpr (Enumeration<Key>) {
    return ValueNamed<Key>(text, path);
  } else if constexpr (std::is_integral_v<Key>) {
    Key number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars stops at the first character it can't use and still reports success, so the end
    // is checked as well: "12a" would otherwise pass as 12.
    if (error != std::errc() || end != text.data() + text.size()) path.Refuse("expected whole numbers as names");
    return number;
  } else {
    return Key(text);
  }
}
template <class Key>
std::string WriteKey(const Key& key) {
  if constexpr (Enumeration<Key>) return std::string(NameOf(key));
  else if constexpr (std::is_integral_v<Key>) return std::to_string(key);
  else return key;
}

// Runs Describe a second time, with a collector that takes the names and leaves the values alone.
template <Record T>
void RefuseUnknownFields(const Json::Object& object, T& value, const Path& path) {
  FieldNames known;
  value.Describe(known);
  for (auto& [name, field] : object) {
    if (std::ranges::find(known.names, name) == known.names.end())
      path.Refuse("has no field \"" + name + "\"" + Suggest(name, known.names));
  }
}

template <class T>
void ReadJson(const Json& json, T& value, const Path& path) {
  // The order of these branches matters: a ReadOwnJson for the type wins even if the type also has
  // a Describe.
  if constexpr (requires { ReadOwnJson(json, value, path); }) {
    ReadOwnJson(json, value, path);  // a type with a form of its own, such as a colour or a reference
  } else if constexpr (IsOptional<T>) {
    // Null empties the optional. A field that is left out never gets here and keeps its default.
    if (json.IsNull()) return value.reset();
    ReadJson(json, value.emplace(), path);
  } else if constexpr (IsList<T>) {
    // What the document holds replaces the default items instead of joining them.
    value.clear();
    ForEachItem(json, path, [&](const Json& item) {
      // The size is taken before the item is added, so the first one is reported as [0].
      Path here{&path, "", value.size()};
      ReadJson(item, value.emplace_back(), here);
    });
  } else if constexpr (IsMap<T>) {
    value.clear();
    for (auto& [name, item] : MembersOf(json, path)) {
      Path here{&path, name};
      // Names that give the same key, such as "1" and "01" for whole numbers, are read into the
      // same entry one after the other.
      ReadJson(item, value[ReadKey<typename T::key_type>(name, path)], here);
    }
  } else if constexpr (IsChoices<T>) {
    value.clear();
    for (auto& [name, item] : MembersOf(json, path)) {
      Path here{&path, name};
      auto& [kind, read] = value.emplace_back();
      // A kind without a name is an error here, whereas XmlReader skips such an element.
      kind = ValueNamed<std::remove_reference_t<decltype(kind)>>(name, path);
      ReadJson(item, read, here);
    }
  } else if constexpr (Record<T>) {
    auto& object = MembersOf(json, path);
    JsonReader fields(object, path);
    value.Describe(fields);
    // The root of the path decides, so strictness holds for every record below it. It comes after
    // the fields are read, so a missing or unreadable field is reported before an unknown one.
    if (path.IsStrict()) RefuseUnknownFields(object, value, path);
  } else if constexpr (Enumeration<T>) {
    auto* text = json.As<std::string>();
    if (!text) path.Refuse("expected a name");
    value = ValueNamed<T>(*text, path);
  } else if constexpr (std::is_same_v<T, std::string>) {
    if (!GetText(json, value)) path.Refuse("expected a text");
  } else if constexpr (std::is_same_v<T, bool>) {
    auto* flag = json.AsBool();
    if (!flag) path.Refuse("expected true or false");
    value = *flag;
  } else {
    static_assert(std::is_arithmetic_v<T>, "give this type a Describe or a NamesOf");
    if (!json.Get(value)) path.Refuse(std::is_integral_v<T> ? "expected a whole number that fits" : "expected a number");
  }
}

template <class T>
Json WriteJson(const T& value);

class JsonWriter {
 public:
  JsonWriter() { object.Reserve(8); }  // most records are smaller

  template <class T, class... Marks>
  void operator()(std::string_view name, const T& field, Marks...) {
    if constexpr (IsOptional<T>) {
      // An empty optional leaves no member behind, so reading it back keeps the default. The null
      // that WriteJson gives for one is for optionals inside lists and maps.
      if (!field) return;
    }
    // Writes the number that ReadNumber expects; without the mark an enumeration goes out by its
    // name.
    if constexpr (Enumeration<T> && Has<decltype(AsNumber), Marks...>) object[name] = int64_t(field);
    else object[name] = WriteJson(field);
  }
  Json::Object object;
};

template <class T>
Json WriteJson(const T& value) {
  if constexpr (IsOptional<T>) {
    return value ? WriteJson(*value) : Json();
  } else if constexpr (IsList<T>) {
    Json::Array array;
    array.reserve(value.size());
    for (const auto& item : value) array.push_back(WriteJson(item));
    return array;
  } else if constexpr (IsMap<T>) {
    Json::Object object;
    for (const auto& [key, item] : value) object[WriteKey(key)] = WriteJson(item);
    return object;
  } else if constexpr (IsChoices<T>) {
    Json::Object object;
    for (const auto& [kind, item] : value) object[NameOf(kind)] = WriteJson(item);
    return object;
  } else if constexpr (Record<T>) {
    JsonWriter fields;
    const_cast<T&>(value).Describe(fields);  // one Describe for readers and writers; a writer changes nothing
    return std::move(fields.object);
  } else if constexpr (Enumeration<T>) {
    return NameOf(value);
  } else {
    return value;
  }
}
