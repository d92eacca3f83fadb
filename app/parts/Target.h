#pragma once
#include "app/parts/Words.h"
#include "engine/scene/SceneObject.h"

// What a command of the pilot points at: an object by its path or the end of it, `text "Buy"`, `cell X Y`, `entity SCENE_ID`, or
// `at X Y`.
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
