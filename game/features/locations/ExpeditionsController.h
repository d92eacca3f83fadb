#pragma once
#include "engine/base/Streams.h"
#include "game/features/quests/Neighbours.h"
#include "game/rules/records/DbExpeditions.h"

struct DbLocation;

enum class ExpeditionState { NotStarted, Started, Finished };

// An expedition that the player takes part in, or has finished. One that does more than lead from map to map derives from this and joins
// from its own file:
//
//   static const CustomExpedition::Kind ufo("UFO", CustomExpedition::Make<UFOExpedition>);
class CustomExpedition : public Living {
 public:
  explicit CustomExpedition(const DbExpedition& description) : Description(description) {}
  virtual ~CustomExpedition() { EndLife(); }

  // `init` is true when that was before this start of the game.
  virtual void Start(bool init);
  virtual void Finish(bool init);

  ExpeditionState State = ExpeditionState::NotStarted;
  const DbExpedition& Description;
  Subject<Unit> OnFinishedSubject;

  using Maker = std::unique_ptr<CustomExpedition> (*)(const DbExpedition&);
  template <class T>
  static std::unique_ptr<CustomExpedition> Make(const DbExpedition& description) {
    return std::make_unique<T>(description);
  }
  struct Kind {
    Kind(std::string expeditionId, Maker make) { All().emplace(std::move(expeditionId), make); }
    static std::map<std::string, Maker>& All() {
      static std::map<std::string, Maker> all;
      return all;
    }
  };
};

// The expeditions of the player. When one begins and ends follows from his level and quests, so nothing of it is stored.
class ExpeditionsController : public IExpeditions {
 public:
  static constexpr std::chrono::seconds CLOSE_LOCATION_COOLDOWN{86'400};  // a map that was left behind stays open for so long

  ExpeditionsController() { current = this; }
  ~ExpeditionsController() override { EndLife(); }
  static Present<ExpeditionsController> Instance() {
    return dynamic_cast<ExpeditionsController*>(current.Get());
  }             // null while no player has loaded
  void Init();  // when quests and locations are there

  ExpeditionState GetExpeditionState(const std::string& expeditionId) const;
  bool IsAnyRunning() const;

  // All of these take a location. They are empty for one of no expedition.
  std::string GetExpeditionId(const std::string& locationId) const;
  CustomExpedition* GetExpedition(const std::string& locationId) const;
  std::vector<const DbLocation*> GetExpeditionLocationsData(const std::string& locationId) const;  // in the order of the journey
  int GetExpeditionActiveQuestId(const std::string& locationId) const;                             // -1 without one
  std::vector<int> GetExpeditionsQuests(const std::string& locationId) const override;
  bool IsRegularExpedition(const std::string& locationId) const override { return FindOf(locationId); }
  bool IsZoneOpen(int zoneId) const override;
  std::vector<int> LocksOfZone(int zoneId) const override;

 private:
  static const DbExpedition* FindOf(const std::string& locationId);
  void CheckExpeditionsForStart(bool init);
  void CheckExpeditionsForFinish(bool init);
  CustomExpedition& AddExpedition(const DbExpedition& description);
  void LeaveMapBefore(const std::string& locationId);

  std::map<std::string, std::unique_ptr<CustomExpedition>> Expeditions;
};
