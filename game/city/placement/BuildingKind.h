#pragma once
#include <map>
#include <memory>

#include "game/rules/EntityKinds.h"

class BuildingEntity;
class EntityInputHandler;

// A type of building that a feature brings: what stands there, and what a tap on it means.
//
//   static const BuildingKind wheel(BuildingType::FortuneWheel, [] { return ...; }, [](BuildingEntity& building) { return ...; });
class BuildingKind {
 public:
  using MakeEntity = std::unique_ptr<BuildingEntity> (*)();
  using MakeHandler = std::unique_ptr<EntityInputHandler> (*)(BuildingEntity&);

  BuildingKind(BuildingType type, MakeEntity entity, MakeHandler handler) : entity(entity), handler(handler) { All()[type] = this; }

  static const BuildingKind* Of(BuildingType type) {  // null if no feature has one
    auto found = All().find(type);
    return found == All().end() ? nullptr : found->second;
  }

  const MakeEntity entity;
  const MakeHandler handler;

 private:
  static std::map<BuildingType, const BuildingKind*>& All() {
    static std::map<BuildingType, const BuildingKind*> all;
    return all;
  }
};
