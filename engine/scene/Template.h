#pragma once
#include <functional>
#include <set>

#include "engine/scene/ComponentClass.h"

// Builds a tree from JSON, once for each template; instances are clones of it.
//
//   {"from": "Parts/Window", "components": {"Window": {"title": "Shop", "close": "Panel/Close"}},
//    "children": [{"name": "Panel", "children": [{"name": "Close", "active": false}, {"name": "Hint", "remove": true}]}]}
//
// A template says only what differs from the one it comes from: children and components meet by name, an inherited child leaves
// by "remove" and an inherited component by null, a new child may stand "before" another. Any child can be a template itself.
class TemplateLoader {
 public:
  using Source = std::function<std::optional<Json>(const std::string& name)>;  // nothing if there is no such template

  // Throws DataError with the template, the path in it and what would have fitted.
  static std::unique_ptr<SceneObject> Load(const std::string& name, const Source& source);

  // For references: the object whose fields are being read, and what it calls `path`. A path is looked up below that object,
  // then below each object above it, so that a template can be a part of others. "" is the root of the whole tree.
  static inline SceneObject* current = nullptr;
  static SceneObject* Find(std::string_view path);

  // Tells what in this template will call an operation, for the components that can't do without.
  static void NoteCall(const Component& target, std::string_view operation) { calls.emplace(&target, operation); }

 private:
  static void Build(SceneObject& object, const Json::Object& json, const Path& path);
  static void ReadFields(SceneObject& object, const Json::Object& json, const Path& path);
  static void Check(SceneObject& object, const Path& path);

  static inline std::set<std::pair<const Component*, std::string>> calls;
};

// All templates by name. Each is read when it is first asked for, and stays until nobody holds it at a release.
class Templates {
 public:
  static inline TemplateLoader::Source source;

  static std::shared_ptr<const SceneObject> Find(const std::string& name);  // null if there is none
  static std::shared_ptr<const SceneObject> Get(const std::string& name);   // throws if there is none

  static SceneObject& Instantiate(const std::string& name, SceneObject* parent = nullptr) { return Get(name)->CloneInto(parent); }
  template <class T>
  static T& Instantiate(const std::string& name, SceneObject* parent = nullptr) {
    T* found = Instantiate(name, parent).template Find<T>();
    return found ? *found : throw DataError(name, "has no " + ComponentClass::Of<T>().name);
  }

  // Whoever else holds a template keeps it known.
  static void ReleaseUnused() {
    kept.clear();
    std::erase_if(known, [](auto& entry) { return entry.second.expired(); });
  }

 private:
  static inline std::map<std::string, std::weak_ptr<const SceneObject>> known;
  static inline std::vector<std::shared_ptr<const SceneObject>> kept;
  static inline std::vector<std::string> loading;  // the one in work, and those that wait for it
};

// A field that names another template, such as that of a list's rows.
struct TemplateLink {
  std::shared_ptr<const SceneObject> tree;

  explicit operator bool() const { return bool(tree); }
  SceneObject& CloneInto(SceneObject* parent) const { return tree->CloneInto(parent); }
};
void ReadOwnJson(const Json& json, TemplateLink& link, const Path& path);

std::string NamesBelow(const SceneObject* object);  // for errors: "; there are Close, Title"

template <class T>
void ReadOwnJson(const Json& json, Ref<T>& ref, const Path& path) {
  auto* text = json.As<std::string>();
  if (!text) path.Refuse("expected the path of an object");
  SceneObject* object = TemplateLoader::Find(*text);
  if (!object) path.Refuse("there is no object \"" + *text + "\"" + NamesBelow(TemplateLoader::Find("")));
  if constexpr (std::is_same_v<T, SceneObject>) {
    ref = object;
  } else {
    ref = object->Find<T>();
    if (!ref) path.Refuse("\"" + *text + "\" has no " + ComponentClass::Of<T>().name);
  }
}
