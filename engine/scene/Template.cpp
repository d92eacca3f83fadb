#include "engine/scene/Template.h"

namespace {

const Json::Object& AsObject(const Json& json, const Path& path) {
  auto* object = json.As<Json::Object>();
  if (!object) path.Refuse("expected an object");
  return *object;
}

const std::string* NameIn(const Json& json) {
  auto* object = json.As<Json::Object>();
  auto* name = object ? object->Find("name") : nullptr;
  return name ? name->As<std::string>() : nullptr;
}

void Overlay(Json& base, const Json& over, std::string_view key) {
  auto* object = base.As<Json::Object>();
  auto* changes = over.As<Json::Object>();
  if (object && changes) {
    for (auto& [name, value] : *changes) Overlay((*object)[name], value, name);
    return;
  }
  auto* children = base.As<Json::Array>();
  auto* others = over.As<Json::Array>();
  if (key != "children" || !children || !others) {
    base = over;
    return;
  }
  for (auto& other : *others) {
    auto same = std::find_if(children->begin(), children->end(), [&](auto& child) {
      return NameIn(child) && NameIn(other) && *NameIn(child) == *NameIn(other);
    });
    if (same != children->end()) Overlay(*same, other, "");
    else children->push_back(other);
  }
}

template <class Call>
void ForEachChild(const Json::Object& json, const Path& path, Call call) {
  auto* children = json.Find("children");
  if (!children) return;
  Path list{&path, "children"};
  auto* array = children->As<Json::Array>();
  if (!array) list.Refuse("expected a list");
  for (size_t i = 0; i < array->size(); ++i) {
    Path here{&list, "", i};
    call(i, AsObject((*array)[i], here), here);
  }
}

}  // namespace

std::unique_ptr<SceneObject> TemplateLoader::Load(const std::string& name, const Source& source) {
  Path path{nullptr, name};
  Json json = Inherit(source(name), source, 0);
  auto object = std::make_unique<SceneObject>(name);
  Build(*object, AsObject(json, path), path);
  ReadFields(*object, AsObject(json, path), path);
  return object;
}

Json TemplateLoader::Inherit(Json json, const Source& source, int depth) {
  if (depth > 20) throw DataError("from", "the templates build on each other in a circle");
  auto* object = json.As<Json::Object>();
  if (!object) return json;
  if (auto* from = object->Find("from")) {
    auto* name = from->As<std::string>();
    if (!name) throw DataError("from", "expected the name of a template");
    Json base = Inherit(source(*name), source, depth + 1);
    object->Remove("from");
    Overlay(base, json, "");
    json = std::move(base);
    object = json.As<Json::Object>();
  }
  if (auto* children = object ? object->Find("children") : nullptr) {
    if (auto* array = const_cast<Json*>(children)->As<Json::Array>()) {
      for (auto& child : *array) child = Inherit(std::move(child), source, depth + 1);
    }
  }
  return json;
}

void TemplateLoader::Build(SceneObject& object, const Json::Object& json, const Path& path) {
  if (auto* name = json.Find("name")) ReadJson(*name, object.name, Path{&path, "name"});
  if (auto* active = json.Find("active")) ReadJson(*active, object.isActive, Path{&path, "active"});
  if (auto* place = json.Find("transform")) ReadJson(*place, object.transform, Path{&path, "transform"});
  if (auto* components = json.Find("components")) {
    Path list{&path, "components"};
    for (auto& [name, fields] : AsObject(*components, list)) {
      // "Image#2" is a second one of its kind.
      auto kind = ComponentClass::all.find(name.substr(0, name.find('#')));
      if (kind == ComponentClass::all.end()) Path{&list, name}.Refuse("there is no such component");
      object.Attach(*kind->second);
    }
  }
  ForEachChild(json, path, [&](size_t, const Json::Object& child, const Path& here) {
    auto& added = *object.children.emplace_back(std::make_unique<SceneObject>(""));
    added.parent = &object;
    Build(added, child, here);
  });
}

SceneObject* TemplateLoader::Find(std::string_view path) {
  SceneObject* from = current;
  while (!path.empty() && from) {
    if (auto* found = from->Child(path)) return found;
    from = from->Parent();
  }
  if (!path.empty()) return nullptr;
  while (from->Parent()) from = from->Parent();
  return from;
}

void TemplateLoader::ReadFields(SceneObject& object, const Json::Object& json, const Path& path) {
  current = &object;
  if (auto* components = json.Find("components")) {
    Path list{&path, "components"};
    size_t i = 0;
    for (auto& [name, fields] : *components->As<Json::Object>()) {
      Path here{&list, name};
      auto& component = *object.components[i++];
      component.kind->read(component, AsObject(fields, here), here);
    }
  }
  ForEachChild(json, path, [&](size_t i, const Json::Object& child, const Path& here) {
    ReadFields(*object.children[i], child, here);
  });
}
