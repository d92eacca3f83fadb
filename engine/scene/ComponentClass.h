#pragma once
#include <functional>
#include <map>

#include "engine/base/DescribeJson.h"
#include "engine/scene/SceneObject.h"

// Turns references into a tree into references into its copy.
struct Twins {
  template <class T>
  static void Follow(T& value) {
    if constexpr (IsList<T>) {
      for (auto& item : value) Follow(item);
    } else if constexpr (IsOptional<T>) {
      if (value) Follow(*value);
    } else if constexpr (Record<T>) {
      Twins fields;
      value.Describe(fields);
    }
  }
  template <class T>
  static void Follow(Ref<T>& ref) {
    if (ref && ref->twin) ref = static_cast<T*>(ref->twin);
  }
  template <class T, class... Marks>
  void operator()(std::string_view, T& field, Marks...) {
    Follow(field);
  }
};

// What templates know of a component class.
struct ComponentClass {
  std::string name;
  std::unique_ptr<Component> (*make)();
  void (*read)(Component&, const Json&, const Path&);
  void (*copy)(Component& from, Component& to);
  bool updates, updatesLate;
  const ComponentClass* base = nullptr;
  std::map<std::string, std::function<void(Component&)>, std::less<>> operations;  // for buttons and animation events
  std::vector<std::string> neededChildren, neededCalls;

  template <class T>
  static ComponentClass& Of() {
    static ComponentClass kind = Make<T>();
    return kind;
  }
  // Call it from one list: a linker drops objects that only register themselves.
  template <class T>
  static ComponentClass& Register(std::string name) {
    Of<T>().name = name;
    return *(all[name] = &Of<T>());
  }
  template <class T>
  ComponentClass& Operation(std::string name, void (T::*operation)()) {
    operations[name] = [operation](Component& component) { (static_cast<T&>(component).*operation)(); };
    return *this;
  }
  // Takes over the operations and needs of a base class, which need not be registered by a name.
  template <class Base>
  ComponentClass& Extends() {
    base = &Of<Base>();
    return *this;
  }
  // Templates without this child, or without anything that calls this operation, are refused when they load.
  ComponentClass& NeedsChild(std::string path) {
    neededChildren.push_back(std::move(path));
    return *this;
  }
  ComponentClass& NeedsCall(std::string operation) {
    neededCalls.push_back(std::move(operation));
    return *this;
  }

  const std::function<void(Component&)>* FindOperation(std::string_view name) const;

  static std::map<std::string, ComponentClass*, std::less<>> all;

 private:
  // Describe names the fields in the same order for every object, so two walks meet field by field.
  struct List {
    std::vector<const void*>& fields;
    template <class T, class... Marks>
    void operator()(std::string_view, T& field, Marks...) {
      fields.push_back(&field);
    }
  };
  struct Copy {
    const void** next;
    template <class T, class... Marks>
    void operator()(std::string_view, T& field, Marks...) {
      field = *static_cast<const T*>(*next++);
      Twins::Follow(field);
    }
  };

  template <class T>
  static ComponentClass Make() {
    ComponentClass kind{};
    if constexpr (!std::is_abstract_v<T>) kind.make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    // Most classes don't override these, and then cost nothing each frame.
    kind.updates = !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>;
    kind.updatesLate = !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>;
    kind.read = [](Component& component, const Json& json, const Path& path) {
      if constexpr (Record<T>) ReadJson(json, static_cast<T&>(component), path);
      else if (json.As<Json::Object>()->size() > 0) path.Refuse("has no fields");
    };
    kind.copy = [](Component& from, Component& to) {
      if constexpr (Record<T>) {
        static std::vector<const void*> fields;
        fields.clear();
        List list{fields};
        static_cast<T&>(from).Describe(list);
        Copy copy{fields.data()};
        static_cast<T&>(to).Describe(copy);
      }
    };
    return kind;
  }
};

template <class T>
T& SceneObject::Add() {
  auto& component = static_cast<T&>(Attach(ComponentClass::Of<T>()));
  if (isInWorld) {
    component.Component::Create();
    component.Component::Refresh();
  }
  return component;
}
