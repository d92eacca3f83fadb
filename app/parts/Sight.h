#pragma once
#include "app/parts/Words.h"
#include "engine/scene/SceneObject.h"

class Entity;

// What can be seen of the running game, for the pilot.
struct Sight {
  // The answer to "show WHAT". What there is stands in one table.
  static Json Show(const std::string& what, Words& words);

  static bool IsLoaded();          // no loading screen stands before the city
  static std::string EndScreen();  // the one that has ended the session, or ""

  static bool IsOpen(std::string_view window);
  static std::vector<SceneObject*> Objects(std::string_view pathOrEnd);  // the active ones
  static std::vector<SceneObject*> Texts(std::string_view text);         // that show it, alone or among other words
  static Entity* FindEntity(int sceneId);
};
