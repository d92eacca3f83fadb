/*
 * Switches its object on or off by comparing the player's level with its own.
 */
#pragma once
#include "engine/scene/Component.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

// Is only there for players of a certain level.
class FromLevel : public Component {
 public:
  void OnStart() override {
    Player::Level().OnLevelChanged.On(this, [this](int, int) { Show(); });
    // The event tells only of later changes, so the level already reached is checked here.
    Show();
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("level", level, Required);
  }

 private:
  void Show() { Object().SetActive(Player::Level().Value() >= level); }

  int level = 1;
};
