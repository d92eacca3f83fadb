/*
 * Declares the window for asking friends, the data it is opened with and its row with a check box.
 * The window owns two lists of friends, those who can be asked and those who are ticked, and its
 * rows report clicks back through a callback given at each Reuse. Init has to run before the rest,
 * since it takes the data and creates the list of rows.
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/ListAdapter.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "game/features/social/FriendElements.h"
#include "game/ui/BaseWindow.h"

// What friends are asked for: a thing, or to come to a party.
struct RequestHelpData {
  int ItemId = 0;            // for a party, what each guest brings
  int Count = 0, Value = 0;  // so many are there, so many are wanted
  // Decides which id Send passes on, ItemId or EventId, and which texts the window shows.
  bool IsItem = true;
  int EventId = 0;
  // False keeps bots out of the list.
  bool WithBot = true;
};

// A friend with a check box.
class FriendElementToggle : public BaseFriendElement {
 public:
  using BaseFriendElement::Reuse;
  // Fills the row for another friend; the callback replaces the previous one and is not called for
  // the tick set here.
  void Reuse(Friend& shown, bool isChosen, Callback<bool> onChoice);
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseFriendElement::Describe(f);
    f("sleeping", sleepingIcon, Required);
  }

 private:
  Callback<bool> onChosen;
  // Looks the toggle up on the row's own object at each call, so the template needs no entry for
  // it in Describe.
  Toggle& Box() { return *Object().Find<Toggle>(); }
  Ref<SceneObject> sleepingIcon;
};

class RequestHelpWindow : public DataWindow<RequestHelpData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/RequestHelpWindow/RequestHelpWindow";

  using DataWindow::Init;
  void Init(Data given) override;
  void Send();
  void OpenCommunity();
  // The reference follows the live selection and changes with each tick; copy it to keep a state.
  const std::vector<Ref<Friend>>& SelectedFriends() const { return selectedFriends; }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("icon", icon, Required);
    f("counter", counter, Required);
    f("hint", hint, Required);
    f("all", allToggle, Required);
    f("onlyActive", onlyActiveToggle, Required);
    f("toggles", toggles, Required);
    f("list", list, Required);
    f("friends", friendsLayout, Required);
    f("send", sendButton, Required);
    f("sendText", sendText, Required);
    f("incomingPanel", incomingPanel, Required);
    f("incoming", incomingLayout, Required);
    f("recommendedPanel", recommendedPanel, Required);
    f("recommended", recommendedLayout, Required);
    f("elsewhere", elsewherePanel, Required);
    f("facebook", facebookButton, Required);
  }

 private:
  bool CanBeAsked(const Friend& contact) const;
  void ReadFriends();
  void Refresh();
  void ShowOthers(bool isAnybodyLeft);
  void UpdateSendButton();
  void Choose(const Ref<Friend>& contact, bool isChosen);
  void ChooseAll(bool all);
  void ShowActiveOnly(bool only);

  Data data;
  // The second is always a part of the first, in the order of ticking, which may differ from the
  // order shown.
  std::vector<Ref<Friend>> selectableFriends, selectedFriends;
  // Empty until Init, because a list needs its layout, and that is known only after Describe has
  // bound the fields.
  std::optional<SimpleList<FriendElementToggle>> rows;
  std::optional<SimpleList<IncomingFriendRequestElement>> incoming;
  std::optional<SimpleList<RecommendedFriendElement>> recommended;
  Ref<Image> icon;
  Ref<Label> counter, hint, sendText;
  Ref<Toggle> allToggle, onlyActiveToggle;
  Ref<SceneObject> toggles, friendsLayout, incomingPanel, incomingLayout, recommendedPanel, recommendedLayout;
  Ref<SceneObject> list, elsewherePanel, facebookButton;
  Vector2 listSize{0}, listPlace{0};
  Ref<Button> sendButton;
};
