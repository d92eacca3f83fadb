/*
 * Declares the question window and the data it is opened with. Callers go through the static Ask
 * or a ready-made question built on it. The window then fills itself from the data in Init and
 * keeps it until Yes.
 */
#pragma once
#include "engine/ui/Label.h"
#include "game/config/LocParams.h"
#include "game/features/social/Friend.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseWindow.h"

struct FriendDialogData {
  // A Ref, not ownership. It may be empty, and Init allows for that.
  Ref<Friend> Contact;
  LocParams Title, Description;
  // May be empty; then a yes just closes the window.
  std::function<void()> YesAction;
};

// A question about one person.
class FriendDialog : public DataWindow<FriendDialogData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/FriendDialog";

  // The action must be a member of Friend without arguments or result, such as Remove or
  // CancelFriendRequest. The contact's name is put into the description, not into the title.
  static void Ask(Friend& contact, const char* titleKey, const char* descriptionKey, void (Friend::*yesAction)());
  static void OpenRemoveFriendDialog(Friend& contact);

  using DataWindow::Init;
  void Init(FriendDialogData given) override;
  void Yes();

  template <class Fields>
  void Describe(Fields& f) {
    // The base window's own fields have to be described too, so this call must stay.
    BaseWindow::Describe(f);
    f("avatar", avatar, Required);
    f("level", levelField, Required);
    f("energy", energyIcon, Required);
    f("title", title, Required);
    f("description", description, Required);
  }

 private:
  FriendDialogData data;
  Ref<AvatarBehaviour> avatar;
  Ref<Label> levelField, title, description;
  Ref<SceneObject> energyIcon;
};
