#pragma once
#include <functional>
#include <optional>

#include "engine/base/Streams.h"
#include "game/features/tutorials/TutorialAssistData.h"
#include "game/ui/TutorialLock.h"

class Hole;

// When a step begins, once its turn has come.
enum class TutorialStartEvent { Immediately, OnScreenModeChanged, OnLocationLoaded, OnFriendCityLoaded };

// All but `individually` also end when a window closes.
enum class EndCallbackType { individually, onClick, onWindowOpen };

// What ends a step or a script happens whole, though one part of it may fail: the player must not stay locked in.
void EndPart(const std::function<void()>& part);

// One thing that the player shall do, or wait for. The runner starts it, waits until it finishes, and ends it; whatever it has locked or
// subscribed to is free again then. It may finish, or end the whole tutorial, while it is being started.
class TutorialStep : public Living {
 public:
  TutorialStartEvent StartEvent = TutorialStartEvent::Immediately;
  ::EndCallbackType EndCallbackType = ::EndCallbackType::individually;
  bool CanPass = true;  // a tap beside the opening skips the tutorial
  std::shared_ptr<TutorialAssistData> AssitData;

  Event<> OnStart, OnFinished;
  Event<> OnCancelled;  // and with it the tutorial
  Event<bool> OnUserAssistVisibilityChanged;

  virtual ~TutorialStep() = default;

  void Start(Hole& overlay);
  virtual void Finish();
  void Cancel() { OnCancelled.Raise(); }
  void EndStep();

  bool IsFinished() const { return isFinished; }
  Stream<Unit> EndStepObservable() const { return endStepSubject; }
  virtual std::string ToString() const;
  virtual bool AwaitsWindow(const std::string& /*path*/) const { return false; }
  virtual bool IsTapToContinue() const { return false; }       // the assistant says so
  virtual bool SurvivesLocationLoad() const { return false; }  // all others end their tutorial when the player travels

 protected:
  virtual void OnStartStep() = 0;
  virtual void OnEndStep() {}
  virtual void ShowUserAssist(bool show) { OnUserAssistVisibilityChanged.Raise(show); }

  // The owner of all subscriptions that shall last until the step ends.
  const Living* Life() const { return running ? &*running : nullptr; }

  static void EndCurrentTutorial();
  static void AssertAndEnd(const std::string& message);
  static void AssertAndEnd(std::exception_ptr error);

  Hole& CreateHole();  // ready to be aimed anew
  void DeactivateHole();
  void LockUI(bool lockVisual);  // whether it shows
  void UnlockUI() { UILock = nullptr; }
  static void SetBlockInput(bool block);                  // of the map
  static void SetTooltipInteractable(bool interactable);  // of what the player has in hand

  std::unique_ptr<TutorialLock> UILock;
  Hole* hole = nullptr;

 private:
  struct Watching : Living {};

  std::optional<Watching> running;
  Subject<Unit> endStepSubject;
  bool isFinished = false;
};
