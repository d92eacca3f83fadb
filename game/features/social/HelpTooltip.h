#pragma once
#include "game/city/entities/BuildingEntity.h"
#include "game/config/LocalizationComponent.h"
#include "game/profile/OfPlayer.h"
#include "game/ui/AvatarBehaviour.h"

class HelpInfo;

// A friend over a building that he has helped. A tap on him asks whether to accept his help; then he goes from one building to the next.
class HelpTooltip : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Tooltips/HelpTooltip";

  Event<HelpTooltip*> OnSelectedTooltip;

  void Init(HelpInfo& help);
  int PlayerId() const { return playerId; }

  void Toggle();  // the question
  void Close();
  void Accept();
  void Decline();

  void OnLateUpdate() override;
  void OnDestroy() override { Highlight(false); }

  template <class Fields>
  void Describe(Fields& f) {
    f("label", label, Required);
    f("avatar", avatar, Required);
    f("asking", askingRing, Required);
    f("buttons", buttonsPanel, Required);
    f("tail", tail, Required);
  }

 private:
  std::vector<BuildingEntity*> HelpedBuildings();
  void FindNextEntity();
  Vector2 RoofOf(const BuildingEntity& building) const;  // on the canvas
  Vector2 PlaceOver(const BuildingEntity& building) const;
  Routine AcceptAll();
  void Highlight(bool isOn);

  Ref<LocalizationComponent> label;
  Ref<AvatarBehaviour> avatar;
  Ref<SceneObject> askingRing, buttonsPanel, tail;
  int playerId = 0;
  Ref<HelpInfo> helpInfo;
  Ref<BuildingEntity> over;
  std::vector<Ref<BuildingEntity>> highlighted;
  bool isAccepting = false, isMoving = false;
};

// Shows the friends who have helped, over the player's own city. At most one of them asks at a time.
class HelpTooltipManager : public OfPlayer<HelpTooltipManager> {
 public:
  HelpTooltipManager();
  void CloseQuestion();  // if one is open

 private:
  void UpdateTooltips();
  void Clear();

  std::vector<Ref<HelpTooltip>> helpTooltips;
  bool isAtHome = false;
};
