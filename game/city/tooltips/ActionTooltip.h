#pragma once
#include "engine/ui/Label.h"
#include "game/assets/AudioClipType.h"
#include "game/city/entities/Entity.h"
#include "game/city/tooltips/AnimatedTooltip.h"
#include "game/profile/PayData.h"

// Their names are those of their templates.
enum class ActionTooltipType {
  DeleteRotate,
  DeleteRoads,
  Delete,
  PlaceRotate,
  Place,
  MoveRotate,
  Move,
  SpeedUp,
  CooldownSpeedUp,
  DecorTime,
  BuyExpansion,
  NoRoad,
  RemoveObstaclePrice,
  DemolishBonus,
  BeaconTooltip,
  SuperEvent
};
constexpr auto NamesOf(ActionTooltipType) {
  using enum ActionTooltipType;
  return Names<ActionTooltipType>({{"DeleteRotate", DeleteRotate},
                                   {"DeleteRoads", DeleteRoads},
                                   {"Delete", Delete},
                                   {"PlaceRotate", PlaceRotate},
                                   {"Place", Place},
                                   {"MoveRotate", MoveRotate},
                                   {"Move", Move},
                                   {"SpeedUp", SpeedUp},
                                   {"CooldownSpeedUp", CooldownSpeedUp},
                                   {"DecorTime", DecorTime},
                                   {"BuyExpansion", BuyExpansion},
                                   {"NoRoad", NoRoad},
                                   {"RemoveObstaclePrice", RemoveObstaclePrice},
                                   {"DemolishBonus", DemolishBonus},
                                   {"BeaconTooltip", BeaconTooltip},
                                   {"SuperEvent", SuperEvent}});
}

// What can be done with one entity right now, in a panel over it. Panels are opened through the ActionTooltipController.
class ActionTooltip : public AnimatedTooltip {
 public:
  static constexpr const char* PATH_TEMPLATE = "Prefabs/Tooltips/ActionTooltips/";

  AudioClipType OpenSound = AudioClipType::PopUpSmallOpen, CloseSound = AudioClipType::PopUpSmallClose;

  virtual void Init(::Entity& over);
  ::Entity* Entity() const { return entity.Get(); }
  virtual bool ShouldHideEntityTooltip() const { return true; }

  void OnLateUpdate() override { UpdatePosition(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("nameField", nameField);
    f("openSound", OpenSound);
    f("closeSound", CloseSound);
  }

 protected:
  void OnClose() override;
  virtual void UpdatePosition();  // follows its entity
  float Roof() const;             // of its entity, in map pixels

  Ref<::Entity> entity;
  Ref<Label> nameField;
};

// Stands below the ground of its entity, or on its roof near the lower edge of the screen, and keeps to that side. It goes when the
// entity does something else, when a window opens, and when the player taps elsewhere.
class SmartActionTooltip : public ActionTooltip {
 public:
  void Init(::Entity& over) override;
  void StandAbove(bool above);  // or below, for whoever knows better

  template <class Fields>
  void Describe(Fields& f) {
    ActionTooltip::Describe(f);
    f("triangleUp", triangleUp);
    f("triangleDown", triangleDown);
  }

 protected:
  void OnClose() override;
  void UpdatePosition() override;

 private:
  struct Watching : Living {};

  Ref<SceneObject> triangleUp, triangleDown;
  std::optional<Watching> watching;
  std::optional<bool> isUp;
  float lift = 0;  // onto the ground of its entity, where there is no room below
};

// A building without a road can't do anything. A hand shows how to lift it, and a button where roads are to be had.
class NoRoadTooltip : public SmartActionTooltip {
 public:
  void ShowRoads();

  template <class Fields>
  void Describe(Fields& f) {
    SmartActionTooltip::Describe(f);
    f("hand", handAnimation, Required);
  }

 protected:
  void UpdatePosition() override;

 private:
  Ref<SceneObject> handAnimation;
};
