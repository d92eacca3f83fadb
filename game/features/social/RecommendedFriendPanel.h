#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/features/social/Friend.h"

// Over the city of somebody who is no friend yet: how he and the player stand to each other, and what can be done about it.
class RecommendedFriendPanel : public Component {
 public:
  void Init(Friend& shown);
  void UpdateView();

  template <class Fields>
  void Describe(Fields& f) {
    f("up", UpField, Required);
    f("down", DownField, Required);
    f("accept", AcceptButton, Required);
    f("acceptText", AcceptButtonText, Required);
    f("decline", DeclineButton, Required);
    f("loader", Loader, Required);
  }

 private:
  using Answer = RequestResult<Friend::RequestAnswer>;

  void Say(const char* upKey, const char* downKey = nullptr);
  void ShowBelow(bool isAnything);  // or the panel has one line
  void Offer(bool canDecline, bool isWaiting, std::function<Answer()> accept = {});
  static Routine MakeFriendsRoutine(Answer result);

  Ref<Friend> contact;
  FriendStatus before = FriendStatus::Friend;  // as what he was known until his last change
  Ref<Label> UpField, DownField;
  Ref<Button> AcceptButton, DeclineButton;
  Ref<SceneObject> AcceptButtonText, Loader;
};
