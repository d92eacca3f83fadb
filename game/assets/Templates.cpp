/*
 * Parses each shipped template once and clones that original from then on.
 */
#include "game/assets/Templates.h"

#include "engine/scene/Template.h"
#include "game/assets/BuiltInResources.h"

const SceneObject& Templates::Find(const std::string& path) {
  static std::map<std::string, std::unique_ptr<SceneObject>> known;
  auto& found = known[path];
  // If Load throws, the empty slot stays and the next call loads again.
  if (!found) {
    found = TemplateLoader::Load(path, [](const std::string& name) {
      return BuiltInResources::LoadJson("templates/" + name + ".json");
    });
  }
  return *found;
}

SceneObject& Templates::Instantiate(const std::string& path, SceneObject* parent) { return Find(path).CloneInto(parent); }
