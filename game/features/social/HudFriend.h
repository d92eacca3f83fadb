#pragma once
#include "game/features/social/FriendElements.h"
#include "game/features/social/RecommendedFriendPanel.h"
#include "game/ui/HudBase.h"
#include "game/ui/SmallWidgets.h"
#include "game/ui/TooltipMessage.h"

class Entity;

// The one to be visited next.
class NextFriendElement : public BaseFriendElement {};

// The HUD of another player's city: who lives there and what he says, how often he can be helped, and the ways on and home.
class HUDFriend : public HudBase {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/HUD/FriendHUD/FriendHUD";
  static constexpr const char* GREETING_MESSAGE_TEMPLATE_PATH = "Prefabs/UI/HUD/FriendHUD/FriendMessage";

  void Init() override;
  RectTransform* FlightTarget(const ResourceType&) const override { return homeButton.Get(); }
  void OpenGreetingPanel();  // stays until the player touches something else
  void OnHomeClick();
  void OpenSocials() { OpenWindow("Prefabs/UI/Windows/SocialWindow/SocialWindow"); }
  void OpenMap();
  void RemoveFriend();
  void ShowMailTooltip(std::function<void()> openMail);

  template <class Fields>
  void Describe(Fields& f) {
    HudBase::Describe(f);
    f("cityName", cityNameField, Required);
    f("friendName", friendName, Required);
    f("avatar", avatar, Required);
    f("avatarButton", avatarButton, Required);
    f("level", levelField, Required);
    f("greetingButton", greetingButton, Required);
    f("remove", removeButton, Required);
    f("energy", energyPanel, Required);
    f("energyDone", energyDone, Required);
    f("recommended", recommendedFriendPanel, Required);
    f("nextFriend", nextFriend, Required);
    f("nextBestFriend", nextBestFriend, Required);
    f("home", homeButton, Required);
    f("goldenHome", goldenHome, Required);
    f("mailTooltips", mailTooltipMessageController, Required);
  }

 private:
  void UpdateView();
  void ShowNextFriend(bool isShown);
  void OnHelpEnergyUsed(const Ref<Entity>& helped);
  bool IsPlayerCanHelpAndFriendCanAccept() const;

  Ref<Friend> contact;
  int heartsShown = 0;
  Ref<Label> cityNameField, friendName, levelField;
  Ref<AvatarBehaviour> avatar;
  Ref<Button> avatarButton;
  Ref<SceneObject> greetingButton, removeButton, energyDone, goldenHome;
  Ref<ElementNumberField> energyPanel;
  Ref<RecommendedFriendPanel> recommendedFriendPanel;
  Ref<NextFriendElement> nextFriend, nextBestFriend;  // the second one for who has helped the player lately
  Ref<RectTransform> homeButton;
  Ref<TooltipMessageController> mailTooltipMessageController;
};
