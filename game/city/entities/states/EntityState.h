#pragma once
#include <memory>

#include "engine/base/Describe.h"
#include "engine/base/Event.h"

class Entity;
enum class BuildingType;
enum class TooltipType;

enum class EntityStateType {
  Building,
  Disastering,
  Timer,
  Loot,
  Waiting,
  Preparing,
  Disabled,
  Coupon,
  Advertisement,
  ProductionQueue,
  Ghost
};
constexpr auto NamesOf(EntityStateType) {
  using enum EntityStateType;
  return Names<EntityStateType>({{"Building", Building},
                                 {"Disastering", Disastering},
                                 {"Timer", Timer},
                                 {"Loot", Loot},
                                 {"Waiting", Waiting},
                                 {"Preparing", Preparing},
                                 {"Disabled", Disabled},
                                 {"Coupon", Coupon},
                                 {"Advertisement", Advertisement},
                                 {"ProductionQueue", ProductionQueue},
                                 {"Ghost", Ghost}});
}

// What an entity is doing. Its entity owns it and replaces it by the next one.
class EntityState : public Living {
 public:
  explicit EntityState(EntityStateType stateType) : stateType(stateType) {}
  virtual ~EntityState() = default;

  EntityStateType StateType() const { return stateType; }

  // What it means to its entity.
  virtual bool IsMovable() const { return true; }
  virtual bool CanMoveToWarehouse(BuildingType building) const;
  virtual std::optional<TooltipType> Tooltip(const Entity& entity) const;  // the sign over it, if it wears one
  virtual bool HasWorkers() const { return false; }                        // they are busy on the site
  virtual std::string WorkAnimation(const Entity&) const { return {}; }    // the model of what shows that it works

  virtual void OnDestroy() {}  // it is being replaced
  virtual std::string ToString() const { return std::string(NameOf(stateType)); }

  // A state that only interrupts the one before keeps it here and gives it back when it is over.
  std::unique_ptr<EntityState> previousState;
  bool keepsPreviousState = false;

 private:
  EntityStateType stateType;
};
