#pragma once
#include "engine/ui/Label.h"
#include "game/features/social/SocialConflict.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

// One of the two cities: whose it is, how far it has come, and when it was last seen.
class ChooseProfileItem : public Component {
 public:
  Ref<Label> TimeAgo, CityName, Name, Level, Cash, Coins, Goods;
  Ref<AvatarBehaviour> Avatar;
  int PlayerId = 0;

  std::string ToString() const;

  template <class Fields>
  void Describe(Fields& f) {
    f("timeAgo", TimeAgo, Required);
    f("cityName", CityName, Required);
    f("name", Name, Required);
    f("level", Level, Required);
    f("cash", Cash, Required);
    f("coins", Coins, Required);
    f("goods", Goods, Required);
    f("avatar", Avatar, Required);
  }
};

// The account leads to another city. The player keeps one of the two, or leaves everything as it was.
class ChooseProfileWindow : public AnsweringWindow<ChooseProfileData, PlayerDecision::Nothing> {
 public:
  static constexpr const char* TEMPLATE_PATH = ChooseProfileData::TEMPLATE_PATH;
  static constexpr const char* TEMPLATE_PATH_ARE_YOU_SURE = "Prefabs/UI/Windows/ChooseProfile/YesNoDialog";

  void Init(Data given) override;
  void SelectLeft() { AskOnceMore(PlayerDecision::Left, *LeftPanel); }
  void SelectRight() { AskOnceMore(PlayerDecision::Right, *RightPanel); }
  void DoNothing() { Close(); }

  static std::string TimeAgo(Duration since);  // "2 weeks 3 days ago": the two largest parts
  static std::string ToDecisionString(PlayerDecision decision);

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("left", LeftPanel, Required);
    f("right", RightPanel, Required);
  }

 private:
  void ShowOwn();
  void CountOwn();
  void ShowOther(const Json::Object& profile);
  void AskOnceMore(PlayerDecision decision, const ChooseProfileItem& chosen);

  Ref<ChooseProfileItem> LeftPanel, RightPanel;  // this device's city, and the account's
};

class AvatarPanel : public Component {
 public:
  void Show(std::shared_ptr<LoadableSprite> picture, const std::string& name);
  BoundEvent<>& OnChosen() { return button->OnClick; }

  template <class Fields>
  void Describe(Fields& f) {
    f("avatar", avatarBehaviour, Required);
    f("button", button, Required);
    f("name", nameField, Required);
  }

 private:
  Ref<AvatarBehaviour> avatarBehaviour;
  Ref<Button> button;
  Ref<Label> nameField;
};

// The face from the network, or the one that the player has had so far?
class ChooseAvatarWindow : public AnsweringWindow<ChooseAvatarData, PlayerDecision::Left> {
 public:
  static constexpr const char* TEMPLATE_PATH = ChooseAvatarData::TEMPLATE_PATH;

  void Init(Data given) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("left", leftPanel, Required);
    f("right", rightPanel, Required);
  }

 private:
  Ref<AvatarPanel> leftPanel, rightPanel;
};
