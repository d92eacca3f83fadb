#pragma once
#include <map>
#include <memory>

#include "game/rules/EntityKinds.h"

class BuildingEntity;
class EntityInputHandler;

// A type of building: what stands there, and what a tap on it means. The usual ones stand in BuildingKinds.cpp, a feature brings its own:
//
//   static const auto wheel = BuildingKind::With<FortuneWheelEntity, FortuneWheelInputHandler>(BuildingType::FortuneWheel);
class BuildingKind {
 public:
  template <class Entity, class Handler>
  static BuildingKind With(BuildingType type) {
    return {type, []() -> std::unique_ptr<BuildingEntity> { return std::make_unique<Entity>(); },
            [](BuildingEntity& building) -> std::unique_ptr<EntityInputHandler> { return std::make_unique<Handler>(building); }};
  }
  BuildingKind(const BuildingKind&) = delete;  // it is known by its place

  static const BuildingKind& Of(BuildingType type) {  // the plain one if nobody has brought another
    auto found = All().find(type);
    return found == All().end() ? *All().at(BuildingType::None) : *found->second;
  }

  std::unique_ptr<BuildingEntity> (*const entity)();
  std::unique_ptr<EntityInputHandler> (*const handler)(BuildingEntity&);

 private:
  BuildingKind(BuildingType type, decltype(entity) entity, decltype(handler) handler) : entity(entity), handler(handler) {
    All()[type] = this;
  }

  static std::map<BuildingType, const BuildingKind*>& All() {
    static std::map<BuildingType, const BuildingKind*> all;
    return all;
  }
};
