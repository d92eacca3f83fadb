#pragma once
#include <functional>

#include "engine/base/Callback.h"
#include "game/features/locations/ExpeditionCharacterPathFinder.h"

class ExpeditionCharacter;

// One thing that the explorer does: he walks somewhere, or plays an animation so many times, or until somebody ends it.
class ExpeditionCharacterAction : public Living {
 public:
  static constexpr float TILETIME = 0.4f;
  static constexpr const char* walk = "walk";
  using Finish = Callback<>;

  ExpeditionCharacterAction(ExpeditionCharacter& character, std::string animationName)
      : animationName(std::move(animationName)), character(character) {}
  ~ExpeditionCharacterAction() { EndLife(); }

  const std::string animationName;
  int animCount = 0;                          // 0 goes on until somebody ends it
  Ref<Entity> destinationEntity;              // where he walks
  std::function<void()> endAction;            // runs once
  Callback<Finish> finishSubscribtionAction;  // gets what ends it

  void Start();
  void Update(float seconds);
  void FinishAnimation();
  void FinishImmediatly();              // what has been paid for gets done, also if it hasn't begun
  void MakeFinishSubscribtionAction();  // the server hears of it
  bool Finished() const { return finished; }

 private:
  void Walk();
  void Arrive();
  void End();

  ExpeditionCharacter& character;
  ExpeditionCharacterPathFinder::Path path;
  Direction currentDir = Direction::none;
  float animTime = 0;
  bool finished = false;
};
