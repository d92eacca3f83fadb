#pragma once
#include "game/base/TimerManager.h"
#include "game/city/entities/states/DisasteringState.h"
#include "game/features/quests/Neighbours.h"
#include "game/net/NetworkRequest.h"
#include "game/ui/GreatMoment.h"

class BuildingEntity;
struct DbDisaster;

enum class DisasterStatus {
  preActivation,  // it will break out
  active,         // a building burns
  wait            // nothing is planned
};

// One kind of disaster. It breaks out in a building of the location on show, after a while, and no more often than its record allows in one
// session. Whoever pays its price puts it out; else it ends by itself.
class DisasterContainer : public IDisaster {
 public:
  Event<> OnDisasterEnd;  // by itself

  explicit DisasterContainer(DisasterType type) : type(type) {}

  DisasterType Type() const override { return type; }
  int Id() const override;
  Duration ProgressBarTime() const override;
  void Deactivate(Callback<bool> onAnswer) override;
  void RunOut() override;

  bool IsActive() const { return status == DisasterStatus::active; }
  const DbDisaster* Data() const { return data; }
  BuildingEntity* LastTarget() const { return lastTarget.Get(); }

  void SetData(const DbDisaster* to);  // what burns already ends as it began
  void StartPreActivation();
  void Activate();
  void BreakOut(BuildingEntity& building);
  void ClearTimer() { activationsToday = 0; }  // as many may come as on a new day

 private:
  std::vector<BuildingEntity*> Candidates() const;
  void PutOut();
  void PlanNext();

  const DisasterType type;
  const DbDisaster *data = nullptr, *next = nullptr;  // the record in force, and the one after this disaster
  DisasterStatus status = DisasterStatus::wait;
  int activationsToday = 0;
  Ref<BuildingEntity> lastTarget;
  TimerPtr timerWait;
  std::optional<GreatMoment> rescue;  // the fire fighters are at work
};

// Fires and floods in the player's own city. A kind is possible once he has the building whose people can help.
class DisasterController : public IDisasters {
 public:
  Event<DisasterType, int> OnDisasterStart, OnDisasterEnd;  // with the building's scene id
  Event<DisasterType> OnPutOut;                             // the fire fighters have gone

  DisasterController() { current = this; }
  static Present<DisasterController> Current() { return static_cast<DisasterController*>(current.Get()); }

  void Init();                                              // whenever a location has come
  DisasterContainer* GetActiveDisaster(DisasterType type);  // null if it isn't possible
  bool IsDisastering(DisasterType type);
  void CheckAvailableDisasters();
  void ClearTimer() { fire.ClearTimer(), flood.ClearTimer(); }

 private:
  DisasterContainer fire{DisasterType::fire}, flood{DisasterType::flood};
  bool isInited = false;
};
