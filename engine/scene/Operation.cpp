/*
 * Reads which operation a template names and calls it later by that name. ReadOwnJson settles the
 * target component once, while a template's fields are read, and reports it to NoteCall so that
 * Check can tell which operations get called. Call looks the operation up in the target's class
 * each time, and does nothing without a target.
 */
#include "engine/scene/Operation.h"

#include "engine/base/Suggest.h"

void Operation::Call() const {
  if (target) Call(*target, name);
}

bool Operation::Call(Component& component, std::string_view name) {
  auto* operation = component.Kind().FindOperation(name);
  if (operation) (*operation)(component);
  return operation;
}

Component* Operation::FindOn(SceneObject& object, std::string_view name) {
  for (auto* component : object.FindAll<Component>()) {
    if (component->Kind().FindOperation(name)) return component;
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

  std::vector<std::string_view> known;
  // With "Panel/Tabs:Next" the loop runs once, on Panel/Tabs; with "Close" it climbs from the
  // object being read towards the root. Names passed on the way are gathered for the suggestion in
  // the error.
  for (; object; object = isAimed ? nullptr : object->Parent()) {
    operation.target = Operation::FindOn(*object, operation.name);
    if (operation.target) return TemplateLoader::NoteCall(*operation.target, operation.name);
    for (auto* component : object->FindAll<Component>()) {
      for (auto* kind = &component->Kind(); kind; kind = kind->base) {
        for (auto& [name, call] : kind->operations) known.push_back(name);
      }
    }
  }
  path.Refuse("there is no operation \"" + operation.name + "\"" + Suggest(operation.name, known));
}
