/*
 * Turns the words of a command into a point on the screen, or throws with the reason why a player
 * couldn't use it. Cells and entities are places on the map and go through OnScreen. Objects and
 * texts go through Of, which takes the first candidate that has a point and no Obstacle. Bare
 * coordinates are only checked against the screen, whatever lies there.
 */
#include "app/parts/Target.h"

#include "app/parts/Sight.h"
#include "engine/draw/Camera.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/World.h"
#include "engine/ui/Selectable.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"

namespace {

// The centre of its frame for an object of the interface, otherwise its position as the first
// camera shows it. Without a camera there is no point.
std::optional<Vector2> MiddleOnScreen(const SceneObject& object) {
  if (auto* frame = object.Find<RectTransform>()) return frame->ToScreen(frame->LocalRect().Center());
  auto cameras = World::FindAll<Camera>();
  if (cameras.empty()) return {};
  return cameras.front()->WorldToScreen(Vector2(object.transform.Position()));
}

// Why a player can't use it, or nothing.
std::string Obstacle(const SceneObject& object, Vector2 point) {
  if (!Screen::Area().Contains(point)) return "lies outside the screen";
  auto* control = object.FindInParents<Selectable>();
  if (control && !control->IsInteractable()) return "is switched off";
  auto hits = EventSystem::Under(point);
  // For an object without a frame any hit counts as cover. One with a frame has to be hit itself,
  // so no hit at all means that touches pass it by.
  if (!object.Find<RectTransform>()) return hits.empty() ? "" : "is covered by the interface";
  if (hits.empty()) return "takes no touches";
  SceneObject& front = hits.front()->Object();
  // Both ways round count, since the touch may land on a part of the object or on something that
  // holds it.
  if (object.Contains(front) || front.Contains(object)) return "";
  // A text lets touches through to the button that it stands on.
  return control && control->Object().Contains(front) ? "" : "is covered by " + front.PathInScene();
}

Vector2 OnScreen(Vector2 map) {
  auto controller = MapController::Instance();
  if (!controller) throw std::runtime_error("there is no map");
  Vector2 point = controller->CameraBehaviour->Camera().WorldToScreen(map);
  if (!Screen::Area().Contains(point)) throw std::runtime_error("it lies outside the screen");
  auto hits = EventSystem::Under(point);
  if (!hits.empty()) throw std::runtime_error("it is covered by the interface: " + hits.front()->Object().PathInScene());
  return point;
}

// On its ground, unless the picture leaves that free: a tree has but a thin trunk.
Vector2 MiddleOf(const Entity& entity) {
  Vector2 ground = entity.MakeCullingBounds().Center();
  auto* outline = entity.EntityBehaviour->EntityView->Collider();
  // The ground also serves where there is no collider to ask.
  return !outline || outline->Contains(ground) ? ground : outline->Bounds().Center();
}

}  // namespace

Target Target::Take(Words& words) {
  std::string word = words.Take("WHAT");
  if (word == "at") {
    Vector2 point;
    point.x = float(words.TakeNumber("X"));
    point.y = float(words.TakeNumber("Y"));
    if (!Screen::Area().Contains(point)) throw std::runtime_error("it lies outside the screen");
    return Target(point);
  }
  if (word == "cell") {
    Vector2 cell;
    cell.x = float(words.TakeNumber("X"));
    cell.y = float(words.TakeNumber("Y"));
    // The half leads from the cell's corner to its middle: cell 3 4 aims at 3.5 4.5.
    return Target(OnScreen(Vector2(MapUtils::MakePixelsFromFloatIsometric(cell + Vector2(0.5f)))));
  }
  if (word == "entity") {
    Entity* entity = Sight::FindEntity(int(words.TakeNumber("SCENE_ID")));
    if (!entity || !entity->EntityBehaviour) throw std::runtime_error("there is no such entity on the map");
    return Target(OnScreen(MiddleOf(*entity)));
  }
  if (word == "text") {
    std::string text = words.Take("the text");
    return Of(Sight::Texts(text), "the text \"" + text + "\"");
  }
  return Of(Sight::Objects(word), word);
}

Target Target::Of(const std::vector<SceneObject*>& objects, const std::string& what) {
  // Stands if no candidate has a point; otherwise the error names the obstacle of the last one
  // tried.
  std::string why = "is not to be seen";
  for (SceneObject* object : objects) {
    auto point = MiddleOnScreen(*object);
    if (!point) continue;
    why = Obstacle(*object, *point);
    if (why.empty()) return Target(*point);
  }
  throw std::runtime_error(what + " " + why);
}
