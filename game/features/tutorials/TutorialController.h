#pragma once
#include <deque>

#include "game/base/Singleton.h"
#include "game/base/Vector2i.h"
#include "game/features/tutorials/BaseTutorial.h"
#include "game/features/tutorials/TutorialEntry.h"
#include "game/rules/Resource.h"
#include "game/ui/ITutorials.h"

class BaseWindow;
class Entity;
class TutorialAssistElement;
enum class BuildingType;

// Runs the tutorials: one script at a time, step by step, over one overlay. Others wait in a queue until the game is quiet, which is when
// nothing runs, no window is open and the player has nothing in hand.
//
// Everything can happen inside every call: a step may finish while it starts, and the end of a script may start the next one. How the
// running one plays stands in RunTutorial.cpp.
class TutorialController : public SingletonBehaviour<TutorialController>, public ITutorials {
 public:
  using Tutorial = std::shared_ptr<BaseTutorial>;

  Event<> OnStartTutorFinished;  // the first one, which a new player begins with, is over
  Event<> OnStartTutorial;       // before the first step
  Event<> OnTutorialFinished;
  Event<> OnInactive;  // and no other has taken its place

  TutorialController();
  void Init();
  void Dispose();

  void StartTutorial(Tutorial tutor, bool canBeQueried = false, bool waitWindowClose = false);
  void StartTutorialAfterWindowsShown(Tutorial tutorial);
  void QueueTutorial(Tutorial tutor) { queue.push_back(std::move(tutor)); }
  void ClearQueue() { queue.clear(); }
  void EndCurrentTutorial(bool skip = false) override;
  void FinishCurrentStep();

  bool CanStart() const { return !isDisposed && (!currentTutorial || currentTutorial->IsEmpty()); }
  bool IsAnyTutorOpenOrInQueue() const { return currentTutorial || !queue.empty(); }
  template <class T>
  bool IsTutorialInQueueOrActive() const {
    auto isOne = [](const Tutorial& tutorial) { return dynamic_cast<T*>(tutorial.get()) != nullptr; };
    return isOne(currentTutorial) || std::ranges::any_of(queue, isOne);
  }
  TutorialStep* CurrentStep() const { return currentStep.get(); }

  void SetFirstStartTutorialFinished(bool to);
  void StartFirstStartTutorialIfNotFinished();
  Routine OfferFirstAgain(std::vector<Resource> price);  // as soon as the player can pay it
  static void AlwaysSkipFirst(bool to);                  // for developers
  static void SetLessonsOff(bool to);                    // the same for what introduces itself later, and for scenes
  static bool AreLessonsOff();

  // What others ask.
  bool IsActive() const override { return isActive; }
  const IMapStep* CurrentMapStep() const override { return dynamic_cast<const IMapStep*>(currentStep.get()); }
  bool IsThisNextWindow(const std::string& path) const override;
  bool IsTutorsInQuery() const override { return !queue.empty(); }
  bool IsStartTutorFinished() const override { return firstStartTutorialFinished; }
  Stream<Unit> StartTutorFinishedObservable() const override;
  ReadOnlyRxProperty<bool> NoTutorialInQueueOrOpenRxProperty() const { return noTutorials; }
  Stream<Unit> NoTutorialInQueueOrOpenObservable() const;                        // once: now, or when the last one has ended
  Stream<Unit> LastTutorialClosed() const { return lastTutorialClosedSubject; }  // whenever none of the waiting ones has started

  void SetHoleToMap(Vector2i target, Vector2i size);  // marks a place on the ground
  void DestroyCanvasHole();

  static inline TutorialEntry<> StartFriendWindow, StartShowFriendsWindow, StartShowConnectFB, StartSwitchMusicTutorial, StartZoomTutorial,
      StartShowBuildingsForPopulation, StartRotateEntityTutorial, StartHelpingWill, StartMoveEntityTutorial, StartHelpFriends,
      StartAddRandomFriend, FirstStart;
  static inline TutorialEntry<int> StartShowExpansion, ProduceEarnItem, StartCollectFromBuilding, StartCollectFromHouse, StartShowBuilding,
      ShowQuest, BuildPlacedBuilding;
  static inline TutorialEntry<AwardType> ProduceEarn;
  static inline TutorialEntry<ResourceType> StartResourceTutorial;
  static inline TutorialEntry<std::string> OpenLocation;
  static inline TutorialEntry<Entity&> StartShowPlacedBuilding;
  static inline TutorialEntry<int, std::optional<bool>> EntityShow;          // whether it has to stand already
  static inline TutorialEntry<BuildingType, bool, bool> StartShowAnyEntity;  // finished; on the map from the start, too
  static inline TutorialEntry<int, int, bool> StartProduction;               // entity, product, until it is complete
  static inline TutorialEntry<int, int> StartProductionWithHelp;
  void StartBuildPlacedBuilding(int entityId, bool toQueue);

  void OnCreate() override;
  void OnApplicationQuit() override { Dispose(); }

 private:
  void CheckQueue();
  void StartFirstStep();
  void Play(const std::function<void()>& part);
  void ActivateStep();
  void AwaitStart();
  void StartCurrentStep();
  void ShowAssist();
  void DestroyAssist();
  void OnWindowClosed();
  void OnLocationStartLoad(bool isFriend);
  void OnNotEnough(const std::vector<Resource>& price);
  void RefreshNoTutorials() { noTutorials.Next(!IsAnyTutorOpenOrInQueue()); }

  bool isActive = false, isDisposed = false;
  Tutorial currentTutorial;
  std::shared_ptr<TutorialStep> currentStep;
  size_t step = 0;  // the next one
  std::deque<Tutorial> queue;
  std::deque<Tutorial> elsewhere;  // what waits at home while the player visits a friend, and the other way round
  bool isVisiting = false;
  Ref<Hole> hole;
  Ref<TutorialAssistElement> currentAssistElement;
  std::shared_ptr<TutorialAssistData> oldAssistData;
  Subscription finished, assistVisibility, stepStart, windowClosed;
  bool firstStartTutorialFinished = false;
  Subject<Unit> lastTutorialClosedSubject;
  BehaviourSubject<bool> noTutorials{true};
};
