/*
 * Carries records between pugixml elements and C++ types. ReadXml and WriteXml pass an XmlReader
 * or XmlWriter to the record's Describe, and for each field its type and marks decide at compile
 * time between an attribute, the element's own text, a child element and a list. Lists and choices
 * are recognised before the marks for attribute and text are looked at. A record within a record
 * leads back into ReadXml or WriteXml.
 */
#pragma once
#include <charconv>
#include <pugixml.hpp>

#include "engine/base/Describe.h"
#include "engine/base/Trimmed.h"

template <class T>
void ReadXml(const pugi::xml_node& node, T& record, const Path& path = {});

// Reads a record from an element. Whatever is missing keeps its default; elements that no field names are skipped.
class XmlReader {
 public:
  XmlReader(const pugi::xml_node& node, const Path& path) : node(node), path(path) {}

  template <class T, class... Marks>
  void operator()(std::string_view name, T& field, Marks... marks) {
    Path here{&path, name};
    // pugixml wants text that ends in a zero, which a string_view does not promise.
    std::string key(name);
    if constexpr (IsChoices<T>) {
      // Choices have no element around them: they are direct children of the record's element, and
      // the field's name plays no part. That is why the record's own path is passed on.
      ReadChoices(node, field, path);
    } else if constexpr (IsList<T>) {
      constexpr bool isWrapped = Has<Items, Marks...>;
      static_assert(isWrapped || Has<decltype(Repeated), Marks...>, "mark a list as Repeated or with Items(\"name\")");
      // Every mark but Items adds an empty text, so the sum is the name that Items holds. If the
      // element around the list is missing, pugixml gives a null node without children and the
      // list ends up empty.
      if constexpr (isWrapped) ReadList(node.child(key.c_str()), (ItemName(marks) + ...), field, here);
      else ReadList(node, key, field, here);
    } else if constexpr (Has<decltype(Attribute), Marks...>) {
      if (auto attribute = node.attribute(key.c_str())) ReadText(attribute.value(), field, here);
    } else if constexpr (Has<decltype(Text), Marks...>) {
      // An element without text gives an empty text, which a number or a flag refuses.
      ReadText(node.text().get(), field, here);
    } else if (auto child = node.child(key.c_str())) {
      Read(child, field, here);
    }
  }

  template <class T>
  static void Read(const pugi::xml_node& node, T& value, const Path& path) {
    if constexpr (IsOptional<T>) {
      // Read into a value of its own first, so that an error on the way leaves the optional as it
      // was.
      typename T::value_type read{};
      Read(node, read, path);
      value = std::move(read);
    } else if constexpr (Record<T>) {
      ReadXml(node, value, path);
    } else {
      ReadText(node.text().get(), value, path);
    }
  }

 private:
  static std::string ItemName(Items items) { return std::string(items.name); }
  static std::string ItemName(auto) { return ""; }

  template <class T>
  static void ReadList(const pugi::xml_node& parent, const std::string& item, std::vector<T>& list, const Path& path) {
    list.clear();
    for (auto& child : parent.children(item.c_str())) {
      Path here{&path, "", list.size()};
      Read(child, list.emplace_back(), here);
    }
  }

  template <class Kind, class T>
  static void ReadChoices(const pugi::xml_node& parent, Choices<Kind, T>& list, const Path& path) {
    list.clear();
    for (auto& child : parent.children()) {
      auto kind = TryValueNamed<Kind>(child.name());
      if (!kind) continue;
      Path here{&path, child.name()};
      Read(child, list.emplace_back(*kind, T()).second, here);
    }
  }

  template <class T>
  static void ReadText(std::string_view text, T& value, const Path& path) {
    // Only a plain std::string keeps the spaces around it. For numbers they have to go, since
    // from_chars accepts none in front.
    if constexpr (!std::is_same_v<T, std::string>) text = Trimmed(text);
    if constexpr (IsOptional<T>) {
      ReadText(text, value.emplace(), path);
    } else if constexpr (Enumeration<T>) {
      value = ValueNamed<T>(text, path);
    } else if constexpr (std::is_same_v<T, std::string>) {
      value = text;
    } else if constexpr (std::is_same_v<T, bool>) {
      value = text == "true" || text == "1";
      if (!value && text != "false" && text != "0") path.Refuse("expected true or false");
    } else {
      static_assert(std::is_arithmetic_v<T>, "give this type a Describe or a NamesOf");
      auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
      // The whole text must be used up: "1.5" for a whole number stops at the point and is
      // refused.
      if (error != std::errc() || end != text.data() + text.size()) path.Refuse("expected a number that fits");
    }
  }

  // Held by reference, so a reader is only good while the caller's node and path exist.
  const pugi::xml_node& node;
  const Path& path;
};

template <class T>
void ReadXml(const pugi::xml_node& node, T& record, const Path& path) {
  XmlReader fields(node, path);
  record.Describe(fields);
}

template <class T>
void WriteXml(pugi::xml_node node, const T& record);

// Writes a record into an element, so that XmlReader gets the same record back.
class XmlWriter {
 public:
  explicit XmlWriter(pugi::xml_node node) : node(node) {}

  template <class T, class... Marks>
  void operator()(std::string_view name, const T& field, Marks... marks) {
    std::string key(name);
    if constexpr (IsChoices<T>) {
      for (auto& [kind, item] : field) Write(std::string(NameOf(kind)), item);
    } else if constexpr (IsList<T>) {
      constexpr bool isWrapped = Has<Items, Marks...>;
      // The items go into a new element or straight into the record's own. A field tags with
      // Items("tag") becomes one element tags with an element tag for each item, and is written
      // even when the list is empty.
      XmlWriter list(isWrapped ? node.append_child(key.c_str()) : node);
      std::string itemName = isWrapped ? (ItemName(marks) + ...) : key;
      for (auto& item : field) list.Write(itemName, item);
    } else if constexpr (IsOptional<T>) {
      // Nothing is written for an empty optional. A filled one passes through here again as a
      // plain value with the same marks, so it can still become an attribute.
      if (field) (*this)(name, *field, marks...);
    } else if constexpr (Has<decltype(Attribute), Marks...>) {
      node.append_attribute(key.c_str()) = TextOf(field).c_str();
    } else if constexpr (Has<decltype(Text), Marks...>) {
      node.text() = TextOf(field).c_str();
    } else {
      Write(key, field);
    }
  }

 private:
  static std::string ItemName(Items items) { return std::string(items.name); }
  static std::string ItemName(auto) { return ""; }

  template <class T>
  void Write(const std::string& name, const T& value) {
    auto child = node.append_child(name.c_str());
    if constexpr (Record<T>) WriteXml(child, value);
    else child.text() = TextOf(value).c_str();
  }

  template <class T>
  static std::string TextOf(const T& value) {
    if constexpr (Enumeration<T>) return std::string(NameOf(value));
    else if constexpr (std::is_same_v<T, std::string>) return value;
    else return Json(value).Write();  // numbers and flags look alike in both
  }

  // Only a handle: copies of it add to the same element, and the tree belongs to the pugixml
  // document, which must outlive the writer.
  pugi::xml_node node;
};

template <class T>
void WriteXml(pugi::xml_node node, const T& record) {
  XmlWriter fields(node);
  const_cast<T&>(record).Describe(fields);  // a writer changes nothing
}
