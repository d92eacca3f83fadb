#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/features/social/Socials.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/ExtButton.h"

// The player's account at a network: a way in, or whose it is and the way out.
class AccountRow : public Component {
 public:
  Event<> OnAsked;  // to sign in or out

  Button& SignInButton() const { return *signIn; }
  bool IsBusy() const;
  bool IsLoggedIn() const;
  void Refresh(bool isAnyBusy);  // only one network asks the player at a time

  void SignIn();
  void SignOut();

  template <class Fields>
  void Describe(Fields& f) {
    f("network", network);
    f("text", text, Required);
    f("sign", sign, Required);
    f("name", nameField);
    f("avatar", avatar);
    f("signIn", signIn, Required);
    f("signOut", signOut, Required);
    f("spinner", spinner, Required);
  }

 private:
  Socials network = Socials::Facebook;
  Ref<SceneObject> text, sign;
  Ref<Label> nameField;  // none where a network doesn't tell who it is
  Ref<AvatarBehaviour> avatar;
  Ref<Button> signIn, signOut;
  Ref<WaitingSpinner> spinner;
};

class AccountSettings : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override { Refresh(); }
  Button* SignInButton(Socials network) const;  // null if the player is in

  template <class Fields>
  void Describe(Fields& f) {
    f("facebook", facebook, Required);
    f("googlePlay", googlePlay, Required);
  }

 private:
  void Refresh();

  Ref<AccountRow> facebook, googlePlay;
};
