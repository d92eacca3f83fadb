#pragma once
#include <array>
#include <concepts>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

// A record names its fields once:
//
//   template <class Fields> void Describe(Fields& f) {
//     f("id", id, Attribute, Required);
//     f("tags", tags, Items("tag"));
//     f("limit", limit);
//   }
//
// Every reader and writer is such an `f`. What a document leaves out keeps its default. The marks after a field say what a
// format needs to know; the others ignore them.

constexpr struct {
} Required;  // JSON and templates: an error if it is missing
constexpr struct {
} AsNumber;  // an enumeration that travels as its number, not as its name
constexpr struct {
} Attribute;  // XML: an attribute, not an element
constexpr struct {
} Text;  // XML: the text of the record's own element
constexpr struct {
} Repeated;     // XML: a list without an element around it
struct Items {  // XML: a list within an element, one element of this name for each item
  std::string_view name;
  constexpr explicit Items(std::string_view name) : name(name) {}
};

template <class Mark, class... Marks>
constexpr bool Has = (std::is_same_v<std::remove_const_t<Mark>, Marks> || ...);

// An enumeration names its values once, beside its declaration: constexpr auto NamesOf(Kind) { return Names<Kind>({...}); }
template <class E>
struct NamedValue {
  std::string_view name;
  E value;
};
template <class E, size_t count>
constexpr auto Names(const NamedValue<E> (&names)[count]) {
  return std::to_array(names);
}

template <class T>
concept Enumeration = std::is_enum_v<T> && requires(T value) {
  NamesOf(value);
};

struct AnyFields {
  template <class... Anything>
  void operator()(std::string_view, Anything&&...) {}
};
template <class T>
concept Record = requires(T& record, AnyFields& f) {
  record.Describe(f);
};

// The names of a record's fields, in their order.
struct FieldNames {
  std::vector<std::string_view> names;
  template <class T, class... Marks>
  void operator()(std::string_view name, T&, Marks...) {
    names.push_back(name);
  }
};

template <class T>
constexpr bool IsList = false;
template <class T>
constexpr bool IsList<std::vector<T>> = true;

// A list whose elements are named by their kind: <forms><singular>mouse</singular><plural>mice</plural></forms>. An element of
// another name is skipped.
template <class Kind, class T>
struct Choices : std::vector<std::pair<Kind, T>> {};
template <class T>
constexpr bool IsChoices = false;
template <class Kind, class T>
constexpr bool IsChoices<Choices<Kind, T>> = true;

// Members by name, number or enumeration.
template <class T>
constexpr bool IsMap = false;
template <class Key, class T>
constexpr bool IsMap<std::map<Key, T>> = true;

template <class T>
constexpr bool IsOptional = false;
template <class T>
constexpr bool IsOptional<std::optional<T>> = true;

// The way from the root to a value, kept on the stack and only written out for an error.
struct Path {
  const Path* parent = nullptr;
  std::string_view name;
  size_t item = 0;
  bool isStrict = false;  // of a root: fields that no record names are errors, for documents of our own

  bool IsStrict() const { return parent ? parent->IsStrict() : isStrict; }

  std::string Write() const {
    std::string before = parent ? parent->Write() : "";
    if (name.empty()) return parent ? before + "[" + std::to_string(item) + "]" : before;
    return (before.empty() ? "" : before + ".") + std::string(name);
  }
  [[noreturn]] void Refuse(const std::string& why) const { throw DataError(Write(), why); }
};

template <Enumeration E>
std::optional<E> TryValueNamed(std::string_view text) {
  for (auto& [name, value] : NamesOf(E())) {
    if (name == text) return value;
  }
  return {};
}

template <Enumeration E>
E ValueNamed(std::string_view text, const Path& path) {
  if (auto value = TryValueNamed<E>(text)) return *value;
  std::string known;
  for (auto& named : NamesOf(E())) (known += known.empty() ? "" : ", ") += named.name;
  path.Refuse("\"" + std::string(text) + "\" is none of " + known);
}

template <Enumeration E>
E ValueNumbered(int64_t number, const Path& path) {
  for (auto& named : NamesOf(E())) {
    if (int64_t(named.value) == number) return named.value;
  }
  path.Refuse(std::to_string(number) + " is none of its values");
}

template <Enumeration E>
std::string_view NameOf(E value) {
  for (auto& named : NamesOf(value)) {
    if (named.value == value) return named.name;
  }
  throw DataError("", "an enumeration holds " + std::to_string(int64_t(value)) + ", which has no name");
}
