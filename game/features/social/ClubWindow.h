/*
 * Declares the window of a party house and the panel that shows one of its members; both list
 * their scene fields by name in Describe. The window holds on to the club it was opened for and to
 * the party it follows, and has one look before the start and another while the party is on. The
 * public operations act on the club or its party, and the private helpers draw the outcome.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ListAdapter.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/profile/PriceTag.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/BaseWindow.h"

class ClubEntity;
class EventState;
struct DbEventItem;

// Somebody at the party.
class EventPanelBehaviour : public Component {
 public:
  void Init(int playerId, const DbEventItem& party, int place);

  template <class Fields>
  void Describe(Fields& f) {
    f("avatar", avatar, Required);
    f("avatarButton", avatarButton, Required);
    f("name", nameField, Required);
    f("job", jobField, Required);
  }

 private:
  Ref<AvatarBehaviour> avatar;
  Ref<Button> avatarButton;
  Ref<Label> nameField, jobField;
};

// A club's party: before it, what it costs and can bring; while it is on, who is there, and who else may come.
class ClubWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/EventWindow/EventWindow";

  using DataWindow::Init;
  void Init(Data building) override;
  void OnUpdate() override;
  void StartEvent();
  void SpeedUp();
  void HireBot();
  void CallFriend();
  void OpenSkinWindow();

  template <class Fields>
  void Describe(Fields& f) {
    // The base window has fields of its own to describe, which would be left out without this
    // call.
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("skinButton", skinButton, Required);
    f("description", description, Required);
    f("background", background, Required);
    f("item", item, Required);
    f("reward", rewardCount, Required);
    f("time", time, Required);
    f("ready", readyHolder, Required);
    f("startPrice", startPrice, Required);
    f("started", startedHolder, Required);
    f("members", membersLayout, Required);
    f("invite", invitePanel, Required);
    f("bonus", guestBonus, Required);
    f("bonusIcon", guestBonusIcon, Required);
    f("call", callText, Required);
    f("botPrice", botPrice, Required);
    f("speedUpPrice", speedUpPrice, Required);
  }

 private:
  void Refresh();
  // The party field must be set before this is called, because the bot's price and the look into
  // the mail read it.
  void ShowMembers(const EventState& party);
  bool IsAnswerInMail() const;
  int BotPrice() const;

  Ref<ClubEntity> club;
  // Empty until Refresh finds a party running. BotPrice and IsAnswerInMail use it unchecked, so
  // their callers have to make sure of it.
  Ref<EventState> party;  // that it follows
  // The list needs the layout, which isn't there yet when the window is constructed, so Init
  // creates it.
  std::optional<SimpleList<EventPanelBehaviour>> members;
  Ref<Label> title, description, rewardCount, guestBonus, callText;
  Ref<PriceTag> startPrice, botPrice, speedUpPrice;
  Ref<Image> background, item, guestBonusIcon;
  Ref<BaseTimer> time;
  Ref<SceneObject> skinButton, readyHolder, startedHolder, membersLayout, invitePanel;
};
