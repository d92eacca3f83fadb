#pragma once
#include "game/features/tutorials/steps/MapTutorialStep.h"

class Entity;
class Quest;
class SwitchZoom;

// The player buys a piece of land.
class UnlockExpansionStep : public MapTutorialStep {
 public:
  explicit UnlockExpansionStep(int id) : Id(id) {}

  const int Id;

 protected:
  void OnStartStep() override;

 private:
  void Offer();
};

// Shows a piece of land that isn't the player's, until he taps anywhere.
class ClickLockedExpansionStep : public MapTutorialStep {
 public:
  explicit ClickLockedExpansionStep(int expansionId) : expansionId(expansionId) {}

  bool CanPassClick(const Component* mapObject) const override { return !mapObject; }  // the land itself says why it isn't for sale

 protected:
  void OnStartStep() override;
  void OnEndStep() override;

 private:
  int expansionId;
  bool isBorderShown = false;
};

// Two fingers come closer or see more, as a task of a quest wants it.
class ZoomStep : public MapTutorialStep {
 public:
  ZoomStep(bool upScale, SwitchZoom& switchZoom, Quest& zoomQuest);

 protected:
  void OnStartStep() override;
  void OnEndStep() override;

 private:
  bool upScale;
  Ref<SwitchZoom> switchZoom;
  Ref<Quest> zoomQuest;
  Ref<SceneObject> handAnimation;
};

class MoveCameraStep : public MapTutorialStep {
 public:
  explicit MoveCameraStep(Vector2i position) : position(position) { CanPass = false; }

 protected:
  void OnStartStep() override;

 private:
  Vector2i position;
};

// An arrow beside the explorer says where he has to go. It stays until the tutorial is over.
class ShowEntityDirectionStep : public MapTutorialStep {
 public:
  explicit ShowEntityDirectionStep(std::function<EntityBehaviour*()> entityBehaviourGetter)
      : entityBehaviourGetter(std::move(entityBehaviourGetter)) {}

  // This step, and the explorer's words until the player taps.
  static void AddShowEntityDirection(std::vector<std::shared_ptr<TutorialStep>>& steps, Entity& target);

  struct Arrow {
    int degrees;  // on the screen; 90 is up
    std::string_view picture;
    bool isMirrored = false;
    bool operator==(const Arrow&) const = default;
  };
  static Arrow ArrowFor(Vector2i way);  // in cells

 protected:
  void OnStartStep() override;

 private:
  std::function<EntityBehaviour*()> entityBehaviourGetter;
};
