#pragma once
#include <functional>

#include "engine/scene/ComponentClass.h"

// Builds a tree from JSON, once for each template; instances are clones of it.
//
//   {"from": "Parts/Window", "components": {"Window": {"title": "Shop", "close": "Panel/Close"}},
//    "children": [{"name": "Panel", "children": [{"name": "Close", "active": false}]}]}
//
// A template says only what differs from the one it comes from. Children meet by name.
class TemplateLoader {
 public:
  using Source = std::function<Json(const std::string& name)>;

  static std::unique_ptr<SceneObject> Load(const std::string& name, const Source& source);

  // For references: the object whose fields are being read, and what it calls `path`. A path is looked up below that object,
  // then below each object above it, so that a template can be a part of others. "" is the root of the whole tree.
  static inline SceneObject* current = nullptr;
  static SceneObject* Find(std::string_view path);

 private:
  static Json Inherit(Json json, const Source& source, int depth);
  static void Build(SceneObject& object, const Json::Object& json, const Path& path);
  static void ReadFields(SceneObject& object, const Json::Object& json, const Path& path);
};

template <class T>
void ReadOwnJson(const Json& json, Ref<T>& ref, const Path& path) {
  auto* text = json.As<std::string>();
  if (!text) path.Refuse("expected the path of an object");
  SceneObject* object = TemplateLoader::Find(*text);
  if (!object) path.Refuse("there is no object \"" + *text + "\"");
  if constexpr (std::is_same_v<T, SceneObject>) ref = object;
  else ref = object->Find<T>();
  if (!ref) path.Refuse("\"" + *text + "\" has no fitting component");
}
