#include "engine/scene/Operation.h"

#include "engine/base/Log.h"

void Operation::Call() const {
  if (target) Call(*target, name);
}

bool Operation::Call(Component& component, std::string_view name) {
  auto operation = component.Kind().operations.find(name);
  if (operation == component.Kind().operations.end()) return false;
  operation->second(component);
  return true;
}

Component* Operation::FindOn(SceneObject& object, std::string_view name) {
  for (auto* component : object.FindAll<Component>()) {
    if (component->Kind().operations.contains(name)) return component;
  }
  return nullptr;
}

void ReadOwnJson(const Json& json, Operation& operation, const Path& path) {
  auto* text = json.As<std::string>();
  if (!text) path.Refuse("expected the name of an operation");
  size_t colon = text->find(':');
  bool isAimed = colon != text->npos;
  operation.name = isAimed ? text->substr(colon + 1) : *text;
  SceneObject* object = isAimed ? TemplateLoader::Find(text->substr(0, colon)) : TemplateLoader::current;
  if (!object) path.Refuse("there is no object \"" + text->substr(0, colon) + "\"");

  std::string known;
  for (; object; object = isAimed ? nullptr : object->Parent()) {
    operation.target = Operation::FindOn(*object, operation.name);
    if (operation.target) return;
    for (auto* component : object->FindAll<Component>()) {
      for (auto& [name, call] : component->Kind().operations) (known += known.empty() ? "" : ", ") += name;
    }
  }
  path.Refuse("there is no operation \"" + operation.name + "\"" + (known.empty() ? "" : "; there are " + known));
}
