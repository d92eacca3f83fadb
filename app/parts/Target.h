#pragma once
#include "app/parts/Words.h"
#include "engine/scene/SceneObject.h"

// What a command of the pilot points at: an object by its path or the end of it, `text "Buy"`, or `at X Y`.
//
// It is only found where a player could reach it. What is hidden, covered or switched off is an error that says so.
class Target {
 public:
  static Target Take(Words& words);

  Vector2 Point() const { return point; }  // in pixels, from the lower left corner

 private:
  explicit Target(Vector2 point) : point(point) {}
  static Target Of(const std::vector<SceneObject*>& objects, const std::string& what);

  Vector2 point;
};

// What can be seen of the scenes.
struct Sight {
  static std::vector<SceneObject*> Objects(std::string_view pathOrEnd);  // the active ones
  static std::vector<SceneObject*> Texts(std::string_view text);         // that show it, alone or among other words
  static Json::Array AllTexts();
  static Json::Object Tree(const SceneObject& object);
};
