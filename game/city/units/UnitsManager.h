#pragma once
#include "game/base/Singleton.h"
#include "game/base/TimerManager.h"
#include "game/city/units/UnitBehaviourBase.h"

enum class InputMode;

// Keeps as many cars and walkers on the way as the city's roads and people call for.
class UnitsManager : public SingletonBehaviour<UnitsManager> {
 public:
  const std::shared_ptr<PathMap>& Paths() const { return paths; }
  const std::vector<Ref<UnitBehaviourBase>>& Units() const { return units; }

  void Init();
  void LocationChange();  // its entities are there
  void Restart();         // and so are their pictures
  void Leave();           // for another location
  void SetActive(bool enable);
  void SetSpecialUnit(const std::string& id, int count);  // so many of them, whatever the limit
  void ShowAll(bool isShown);
  void SetAllEnabled(bool enabled);                                      // or they stand still
  void StartZombieApocalypse(int remainZombieCount);                     // for developers: nothing but boys, one after the other
  UnitBehaviourBase* CreateUnit(const std::string& name, bool initial);  // null without a template

  void OnDestroy() override;

  struct Limits {
    int min, max;
    bool operator==(const Limits&) const = default;
  };
  static Limits LimitsOf(int roadCells, int people, int homes);

 private:
  void UpdateUnitsCount();
  void AddUnit();
  void AddUnitWithPictures();
  std::string ChooseNext();
  std::string ChooseOrdinary();
  int Count(const std::string& name) const;

  std::shared_ptr<PathMap> paths;
  std::vector<Ref<UnitBehaviourBase>> units;
  std::vector<std::pair<std::string, int>> specialUnits;
  std::set<std::string> missing;  // templates, until the next location
  TimerPtr timer;
  int maxUnits = 0;
};
