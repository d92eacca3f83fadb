#pragma once
#include <map>

#include "engine/animate/AnimationStates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/base/Singleton.h"
#include "game/city/tooltips/AnimatedTooltip.h"

class Exercise;
class UnitBehaviourBase;

enum class CivilianTooltipType { RandomQuest };

// The quest that a citizen carries, or will carry, as the bubble over him sees it. Who offers such quests brings one of these for each.
class ICitizenQuest : public Living {
 public:
  virtual ~ICitizenQuest() = default;

  Event<> OnChanged;  // it has begun, or one of its tasks has changed
  Event<> OnOver;     // done, given up, or its last award is on the way

  virtual bool IsOnCooldown() const = 0;
  virtual bool IsActivating() const = 0;  // the server is asked for one
  virtual bool HasQuest() const = 0;
  virtual std::vector<Exercise*> OpenExercises() const = 0;
  virtual float TooltipPivot() const = 0;  // how high over his feet the bubble stands, in map pixels
  virtual void OnClick() = 0;              // asks for a quest if there is none, and opens its window
};

// One look of the bubble. With several tasks its animation asks for the next icon.
class RandomQuestCivilianTooltipState : public Component {
 public:
  enum class Type { Unknown, Loader, Quest };

  Type StateType() const { return type; }
  void UpdateState(std::vector<Exercise*> open);
  void UpdateNextExercise();  // called by the animation

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type, Required);
    f("animator", animator);
    f("back", back);
    f("completed", completed);
    f("icons", iconImages);
    f("checkmarks", checkmarks);
  }

 private:
  void UpdateExercise();

  Type type = Type::Unknown;
  Ref<AnimationStates> animator;
  Ref<SceneObject> back, completed;  // the second when something can be handed in
  std::vector<Ref<Image>> iconImages;
  std::vector<Ref<SceneObject>> checkmarks;
  size_t imageIndex = 0, exerciseIndex = 0;
  std::vector<Ref<Exercise>> exercises;
};
constexpr auto NamesOf(RandomQuestCivilianTooltipState::Type) {
  using enum RandomQuestCivilianTooltipState::Type;
  return Names<RandomQuestCivilianTooltipState::Type>({{"Unknown", Unknown}, {"Loader", Loader}, {"Quest", Quest}});
}

// The bubble over a citizen with a quest. It walks along with him, and hides while the player arranges the city or looks for a
// place for what he holds.
class RandomQuestCivilianTooltip : public AnimatedTooltip {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Tooltips/CivilianTooltips/RandomQuestCivilianTooltip";

  void Init(UnitBehaviourBase& over, ICitizenQuest& carried);
  UnitBehaviourBase* Civilian() const { return civilian.Get(); }
  Button& TapButton() const { return *button; }
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("states", states, Required);
  }

 private:
  void UpdateState();
  void OnClick();

  Ref<UnitBehaviourBase> civilian;
  Ref<ICitizenQuest> quest;
  Ref<Button> button;
  std::vector<Ref<RandomQuestCivilianTooltipState>> states;
};

// The bubbles over citizens, one for each of them.
class CivilianTooltipController : public Singleton<CivilianTooltipController>, public Living {
 public:
  void CreateTooltip(CivilianTooltipType type, int characterId, UnitBehaviourBase& civilian, ICitizenQuest& quest);
  RandomQuestCivilianTooltip* GetTooltip(int characterId) const;
  static std::string GetTemplatePath(CivilianTooltipType type);  // empty for a type that it doesn't know, which is reported

 private:
  std::map<int, Ref<RandomQuestCivilianTooltip>> tooltipsByCharacter;
};
