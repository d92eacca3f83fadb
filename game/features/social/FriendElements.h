#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListAdapter.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/social/Friend.h"
#include "game/ui/AvatarBehaviour.h"

// One person in a list.
class BaseFriendElement : public Component {
 public:
  Friend* Contact() const { return contact.Get(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("avatar", avatar, Required);
    f("name", nameField, Required);
    f("level", levelField);
  }

  virtual void Reuse(Friend& shown);
  void Visit();

 protected:
  Ref<Friend> contact;
  Subscription statusChanges;

 private:
  Ref<AvatarBehaviour> avatar;
  Ref<Label> nameField, levelField;
};

// Somebody on the list of friends, who may be struck off it.
class FriendElement : public BaseFriendElement {
 public:
  void Reuse(Friend& shown) override;
  void Remove();

  template <class Fields>
  void Describe(Fields& f) {
    BaseFriendElement::Describe(f);
    f("remove", removeButton, Required);
    f("facebook", facebookIcon);
  }

 private:
  Ref<SceneObject> removeButton, facebookIcon;
};

class ActiveFriendElement : public FriendElement {
 public:
  void Reuse(Friend& shown) override;
  SceneObject& VisitButton() const { return *visitButton; }

  template <class Fields>
  void Describe(Fields& f) {
    FriendElement::Describe(f);
    f("energy", energyIcon, Required);
    f("recent", recentBackground, Required);
    f("visited", visitedLabel, Required);
    f("visit", visitButton, Required);
  }

 private:
  static std::string LastVisit(const Friend& contact);

  Ref<SceneObject> energyIcon, recentBackground, visitButton;
  Ref<Label> visitedLabel;
};

// One who has been away for long. The player can call him back, once.
class InactiveFriendElement : public FriendElement {
 public:
  void Reuse(Friend& shown) override;
  void Call();

  template <class Fields>
  void Describe(Fields& f) {
    FriendElement::Describe(f);
    f("call", callButton, Required);
    f("sent", sentLabel, Required);
  }

 private:
  void ShowCalled(bool isCalled);

  Ref<SceneObject> callButton, sentLabel;
  Subscription calls;
};

// One whom the player doesn't know yet.
class RecommendedFriendElement : public BaseFriendElement {
 public:
  void Reuse(Friend& shown) override;
  void MakeFriends();
  SceneObject& MakeFriendsButton() const { return makeFriendsButton->Object(); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseFriendElement::Describe(f);
    f("makeFriends", makeFriendsButton, Required);
    f("label", makeFriendsLabel, Required);
    f("loader", loader, Required);
    f("sent", sentText, Required);
  }

 private:
  void UpdateState();
  Routine MakeFriendsRoutine(RequestResult<Friend::RequestAnswer> result);

  Ref<Button> makeFriendsButton;
  Ref<SceneObject> makeFriendsLabel, loader;
  Ref<LocalizationComponent> sentText;
};

// One whom the player has asked, and who hasn't answered yet.
class OutgoingFriendRequestElement : public BaseFriendElement {
 public:
  void Cancel();
};

// One who has asked the player.
class IncomingFriendRequestElement : public BaseFriendElement {
 public:
  void Reuse(Friend& shown) override;
  void Accept();
  void Decline();

  template <class Fields>
  void Describe(Fields& f) {
    BaseFriendElement::Describe(f);
    f("pending", pending, Required);
    f("accepted", accepted, Required);
    f("acceptedName", acceptedName);
    f("buttons", buttonsPanel, Required);
    f("accept", acceptButton, Required);
    f("acceptLabel", acceptLabel, Required);
    f("decline", declineButton, Required);
    f("loader", loader, Required);
    f("error", errorText, Required);
  }

 private:
  void ShowWaiting(bool isWaiting);
  Routine AcceptRoutine(RequestResult<Friend::RequestAnswer> result);

  Ref<SceneObject> pending, accepted, buttonsPanel, acceptLabel, loader, errorText;
  Ref<Label> acceptedName;
  Ref<Button> acceptButton, declineButton;
};

// As in all lists: bots, and then who has helped the player last.
inline std::vector<Friend*> Sorted(std::vector<Friend*> friends) {
  std::ranges::stable_sort(friends, [](auto* first, auto* second) { return Friend::ComesBefore(*first, *second); });
  return friends;
}

// Rows for the people of a list, with the heading above them if there is anybody.
template <class TRow>
void ShowPeople(std::optional<SimpleList<TRow>>& list, SceneObject& layout, SceneObject& panel, const std::vector<Friend*>& people) {
  panel.SetActive(!people.empty());
  if (!list) list.emplace(layout);
  list->SetData(people, [](TRow& row, Friend* contact) {
    row.Object().name = contact->Name();  // for whoever looks at the scene
    row.Reuse(*contact);
  });
}
