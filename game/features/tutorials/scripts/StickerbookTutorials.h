#pragma once
#include "game/features/tutorials/BaseTutorial.h"

class InTimeTutorialController;
struct StickerbookCollection;

// The way to the book, as soon as there is one. What is in it is told there.
class StickerbookUnlockTutorial : public BaseTutorial {
 public:
  StickerbookUnlockTutorial();
};

// The page about the player. Who has a sticker to paste is shown that next, unless he has had enough.
class StickerbookCityInfoTutorial : public BaseTutorial {
 public:
  StickerbookCityInfoTutorial();
  void OnStart() override;
  void Skip() override { isSkipped = true; }

 private:
  bool isSkipped = false;
};

// A sticker finds its place, wherever the player is when he gets it. Without a collection the first one counts that has any to paste.
class StickerbookFirstStickerTutorial : public BaseTutorial {
 public:
  explicit StickerbookFirstStickerTutorial(const StickerbookCollection* collection = nullptr);
};

void ArmLessonsOfStickerbook(InTimeTutorialController& controller);
