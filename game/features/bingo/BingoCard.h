#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/base/Callback.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/features/bingo/BingoTable.h"

class BingoWindow;

// A number on the card.
class BingoCellObject : public Component {
 public:
  void Init(const BingoCell& cell, bool withAnim);
  const BingoCell& Cell() const { return cell; }
  void Fade();
  void Await();  // its ball is on the way

  template <class Fields>
  void Describe(Fields& f) {
    f("label", Label, Required);
    f("cover", Cover, Required);
    f("hit", Hit, Required);
    f("star", Star, Required);
  }

 private:
  BingoCell cell;
  Ref<::Label> Label;
  Ref<SceneObject> Cover, Hit, Star;
};

// The card.
class BingoTableObject : public Component {
 public:
  void Init(const BingoTable& table);
  void Refresh(const BingoTable& table);
  Vector2 AwaitBall(int number, BingoLetter letter);  // where in the world it will land; the card's place if it lacks the number
  void SetLineComplete(const BingoTable& table);      // all else fades
  void TurnUp(Vector2 from);                          // out of a card that stands on edge there in the world

  template <class Fields>
  void Describe(Fields& f) {
    f("cell", bingoCellTemplate, Required);
    f("columns", Layouts, Required);
  }

 private:
  template <class Call>
  void ForEachCell(Call call) const;

  std::string bingoCellTemplate;
  std::vector<Ref<SceneObject>> Layouts;  // of the letters, in their order
};

// A card that lies face down. Its animation says when it stands on edge, so that its numbers can turn up.
class BingoTableSet : public Component {
 public:
  Event<> OnOpened;

  void SetAnimator(const char* trigger) { Object().Find<AnimationStates>()->SetTrigger(trigger); }
  void ChooseEnd() { OnOpened.Raise(); }
  void OnCreate() override;
};

// The player picks one of three cards.
class ChooseBingoTables : public Component {
 public:
  static constexpr const char *LEFT = "FlyLeft", *RIGHT = "FlyRight", *OPEN = "Open";

  Event<Vector2> OnComplete;  // the chosen card stands on edge, at that place in the world

  void Init(BingoWindow& window);
  const std::vector<Ref<BingoTableSet>>& Cards() const { return cards; }

  template <class Fields>
  void Describe(Fields& f) {
    f("cards", cards, Required);
  }

 private:
  void OnChooseClick(size_t picked);

  std::vector<Ref<BingoTableSet>> cards;  // from left to right
  Ref<BingoWindow> window;
};

// The ball of a quest. It shows its letter, and rolls out with its number.
class FlyingBall : public Component {
 public:
  static constexpr const char* LETTERS_WAY = "Sprite/Windows/Bingo/Letters/";
  static constexpr const char* NUMBER_WAY = "Sprite/Windows/Bingo/Numbers/Icon";

  void SetIcon(BingoLetter letter);
  void Play(int number, Vector2 target, Callback<> callback, Vector2 middle);
  void OnPlayEnd();  // called by its animation

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("letter", letterImage, Required);
    f("number", numberImage, Required);
    f("rotationMilliseconds", ROTATION_TIME_MS);
  }

 private:
  Ref<Image> letterImage, numberImage;
  int ROTATION_TIME_MS = 130;  // until it begins to move
  Vector2 endPosition{0};
  Callback<> callback;
};
