#pragma once
#include "game/city/units/PathMapAIPedestrian.h"
#include "game/city/units/UnitBehaviourBase.h"
#include "game/profile/OfPlayer.h"

class BuildingEntity;

// The mind of the little monster. It runs through the streets, plays pranks and frightens people, sleeps now and then, and goes home through
// some door.
class PathMapAIKidColossus : public PathMapAIPedestrian {
 public:
  Ref<Entity> PreferredEntity;  // at whose door it comes out

  explicit PathMapAIKidColossus(std::shared_ptr<PathMap> paths) : PathMapAIPedestrian(std::move(paths)), locker(map) {}

  bool IsAsleep() const { return sleepTime > 0; }
  void WakeUp() { sleepTime = 0; }

 protected:
  bool Spawn(bool initial) override;
  UnitTask Decide(UnitTask stop) override;

 private:
  // Cars wait for it, but it waits for nobody.
  class ColossusCellLocker : public ICellLocker {
   public:
    explicit ColossusCellLocker(PathMap& map) : map(map) {}
    ~ColossusCellLocker() { Free(); }
    bool Lock(Vector2i cell) override;
    void Free();

   private:
    PathMap& map;
    std::optional<Vector2i> locked;
  };

  std::optional<PathMap::Door> WayOutOf(const Entity& building) const;
  int WaysFrom(Vector2i cell) const;
  std::optional<UnitTask> ChoosePrank(int direction);
  UnitTask Sleep();
  void ScarePeople();
  static void Scare(PathMapAI& other, int direction);

  ColossusCellLocker locker;
  int runForCells = 100;
  float sleepTime = 0;  // seconds
  bool isNew = true;
};

class KidColossusBehaviour : public UnitBehaviourBase3D {
 public:
  void OnUpdate() override;
  void SpeedUp() override;  // it is tickled

 protected:
  std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap> paths) override {
    return std::make_unique<PathMapAIKidColossus>(std::move(paths));
  }
};

// Lets the little monster out, as long as it looks for its mother: after some taps on the city, at the door of what was tapped last.
class KidColossusLogic : public OfPlayer<KidColossusLogic> {
 public:
  static constexpr int MIN_BUILDING_CLICKS = 5, MAX_BUILDING_CLICKS = 15;  // the second one is too many

  void Init();  // whenever a location has come

 private:
  static bool IsWanted();
  void SayGoodbye(const Ref<BuildingEntity>& mother);
  void Check();
  void OnInteract(const Ref<Entity>& entity, bool isBuildingMode);

  bool isInited = false, showColossus = false;
  int buildingClicks = 0, needBuildingClicks = 0;
  Subscription leaving;
  Ref<UnitBehaviourBase> colossus;
};
