#include "app/parts/Target.h"

#include "engine/draw/Camera.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace {

std::vector<SceneObject*> ActiveObjects() {
  std::vector<SceneObject*> all;
  for (Scene* scene : Scene::All()) {
    for (SceneObject* object : scene->AllObjects()) {
      if (object->IsActiveInTree()) all.push_back(object);
    }
  }
  return all;
}

std::optional<Vector2> MiddleOnScreen(const SceneObject& object) {
  if (auto* frame = object.Find<RectTransform>()) return frame->ToScreen(frame->LocalRect().Center());
  auto cameras = World::FindAll<Camera>();
  if (cameras.empty()) return {};
  return cameras.front()->WorldToScreen(Vector2(object.transform.Position()));
}

// Why a player can't use it, or nothing.
std::string Obstacle(const SceneObject& object, Vector2 point) {
  if (!Screen::Area().Contains(point)) return "lies outside the screen";
  if (auto* control = object.FindInParents<Selectable>(); control && !control->IsInteractable()) return "is switched off";
  if (!object.Find<RectTransform>()) return EventSystem::Under(point).empty() ? "" : "is covered by the interface";
  auto hits = EventSystem::Under(point);
  if (hits.empty()) return "takes no touches";
  SceneObject& front = hits.front()->Object();
  if (object.Contains(front) || front.Contains(object)) return "";
  // A text lets touches through to the button that it stands on.
  auto* control = object.FindInParents<Selectable>();
  return control && control->Object().Contains(front) ? "" : "is covered by " + front.PathInScene();
}

}  // namespace

Target Target::Take(Words& words) {
  std::string word = words.Take("WHAT");
  if (word == "at") {
    double x = words.TakeNumber("X");
    return Target(Vector2(x, words.TakeNumber("Y")));
  }
  if (word == "text") {
    std::string text = words.Take("the text");
    return Of(Sight::Texts(text), "the text \"" + text + "\"");
  }
  return Of(Sight::Objects(word), word);
}

Target Target::Of(const std::vector<SceneObject*>& objects, const std::string& what) {
  std::string why = "is not to be seen";
  for (SceneObject* object : objects) {
    auto point = MiddleOnScreen(*object);
    if (!point) continue;
    why = Obstacle(*object, *point);
    if (why.empty()) return Target(*point);
  }
  throw std::runtime_error(what + " " + why);
}

std::vector<SceneObject*> Sight::Objects(std::string_view pathOrEnd) {
  std::vector<SceneObject*> found;
  std::string end = "/" + std::string(pathOrEnd);
  for (SceneObject* object : ActiveObjects()) {
    if (("/" + object->PathInScene()).ends_with(end)) found.push_back(object);
  }
  return found;
}

std::vector<SceneObject*> Sight::Texts(std::string_view text) {
  std::vector<SceneObject*> exact, partly;
  for (SceneObject* object : ActiveObjects()) {
    auto* label = object->Find<Label>();
    if (!label || !label->IsOn()) continue;
    if (label->GetText() == text) exact.push_back(object);
    else if (label->GetText().find(text) != std::string::npos) partly.push_back(object);
  }
  exact.insert(exact.end(), partly.begin(), partly.end());
  return exact;
}

Json::Array Sight::AllTexts() {
  Json::Array texts;
  for (SceneObject* object : ActiveObjects()) {
    auto* label = object->Find<Label>();
    if (label && label->IsOn() && !label->GetText().empty()) texts.emplace_back(label->GetText());
  }
  return texts;
}

Json::Object Sight::Tree(const SceneObject& object) {
  Json::Object tree;
  tree["name"] = object.name;
  if (!object.IsActive()) tree["active"] = false;
  Json::Array components, children;
  for (auto* component : object.FindAll<Component>()) components.emplace_back(component->Kind().name);
  for (auto& child : object.Children()) children.emplace_back(Tree(*child));
  if (!components.empty()) tree["components"] = std::move(components);
  if (!children.empty()) tree["children"] = std::move(children);
  return tree;
}
