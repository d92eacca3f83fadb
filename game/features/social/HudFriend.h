#pragma once
#include "game/features/social/FriendElements.h"
#include "game/ui/HudBase.h"
#include "game/ui/SmallWidgets.h"

// The one to be visited next.
class NextFriendElement : public BaseFriendElement {};

// The HUD of another player's city: who lives there, how often he can be helped, and the ways on and home.
class HUDFriend : public HudBase {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/HUD/FriendHUD/FriendHUD";

  void Init() override;
  void OnHomeClick();
  void OpenSocials() { OpenWindow("Prefabs/UI/Windows/SocialWindow/SocialWindow"); }
  void ToggleGreeting();

  template <class Fields>
  void Describe(Fields& f) {
    HudBase::Describe(f);
    f("cityName", cityNameField, Required);
    f("friendName", friendName, Required);
    f("avatar", avatar, Required);
    f("level", levelField, Required);
    f("greeting", greetingPanel, Required);
    f("greetingText", greetingText, Required);
    f("energy", energyPanel, Required);
    f("energyDone", energyDone, Required);
    f("nextFriend", nextFriend, Required);
    f("goldenHome", goldenHome, Required);
  }

 private:
  void UpdateView();
  bool IsPlayerCanHelpAndFriendCanAccept() const;

  Ref<Friend> contact;
  int heartsShown = 0;
  Ref<Label> cityNameField, friendName, levelField, greetingText;
  Ref<AvatarBehaviour> avatar;
  Ref<SceneObject> greetingPanel, energyDone, goldenHome;
  Ref<ElementNumberField> energyPanel;
  Ref<NextFriendElement> nextFriend;
};
