#pragma once
#include "game/city/placement/EntityPlaceManager.h"
#include "game/features/tutorials/BaseTutorial.h"
#include "game/net/TrackCode.h"

class PigBehaviour;

// The first minutes of a new player: he finishes a house, builds the town hall, collects rent, fills the flower shop and gets a gift.
//
// Nothing remembers how far he has come. Who leaves half-way begins again, and what is done already is passed over. The pieces that its
// parts are made of stand in FirstStartSteps.cpp.
class FirstStartTutorial : public BaseTutorial {
 public:
  static constexpr int ACTION_REWARD = 673;
  static constexpr int SOME_QUEST_1 = 10000;  // the first rent
  static constexpr int SOME_QUEST_2 = 3002;   // flowers

  FirstStartTutorial();
  void End() override;

 private:
  // Says more about a step. What it does at its start and end comes before what it tells the server.
  class StepEditor {
   public:
    explicit StepEditor(TutorialStep& step) : step(step) {}

    StepEditor& OnStart(std::function<void()> call);
    StepEditor& OnFinished(std::function<void()> call);
    StepEditor& TrackOnStart(TrackCode code);
    StepEditor& TrackOnFinished(TrackCode code);
    StepEditor& Assist(std::shared_ptr<TutorialAssistData> data);
    StepEditor& Says(const char* key, AssistDataPosition position, HoleType hole);

   private:
    TutorialStep& step;
  };
  StepEditor Step(std::shared_ptr<TutorialStep> step);

  void Welcome();
  void FinishHouse();
  void BuyTownHall();
  void CollectRent();
  void FinishTownHall();
  void FillFlowerShop();
  void HandOverFlowers();
  void GiveGift();
  void ClaimGift(Ref<PigBehaviour> pig);

  StepEditor CloseWindow(const char* path);
  void Marvel(double seconds, bool canSkip = false);
  void GlideIn();
  void PlaceTownHall();
  void RestorePlaceFinder();
  void OnHouseTapped();

  struct PlaceFinder {
    decltype(EntityPlaceManager::GetPositionForEntity) position;
    decltype(EntityPlaceManager::GetDirectionForEntity) direction;
  };
  std::optional<PlaceFinder> standardFinder;  // while the town hall has its own place
  size_t clickedBuildings = 0;
};
