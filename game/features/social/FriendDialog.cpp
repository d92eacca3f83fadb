/*
 * Opens a yes-or-no window about one contact and carries out the chosen action on him. Ask packs
 * the contact, the texts and the action into FriendDialogData, Init shows them, and Yes runs the
 * action and closes the window.
 */
#include "game/features/social/FriendDialog.h"

#include "game/config/Localization.h"
#include "game/ui/WindowManager.h"

void FriendDialog::Ask(Friend& contact, const char* titleKey, const char* descriptionKey, void (Friend::*yesAction)()) {
  Json::Object values;
  values["name"] = Localization::Typed(contact.Name());
  // The dialog can outlive the contact, so the action holds a Ref and does nothing if he is gone
  // by the time of the yes.
  auto yes = [who = Ref(&contact), yesAction] {
    if (who) (who.Get()->*yesAction)();
  };
  Windows().Open<FriendDialog>({&contact, {titleKey}, {descriptionKey, values}, yes});
}

void FriendDialog::OpenRemoveFriendDialog(Friend& contact) { Ask(contact, "#UNFRIEND_MOBILE", "#MOBILE_KICK_OFF_FRIEND", &Friend::Remove); }

// The data is stored first, because the lines below and a later Yes read it from the member.
void FriendDialog::Init(FriendDialogData given) {
  data = std::move(given);
  BaseWindow::Init();
  title->SetText(Localization::LocEx(data.Title));
  description->SetText(Localization::LocEx(data.Description));
  // Without a contact the texts still appear, while level, energy and avatar stay as they were.
  if (!data.Contact) return;
  levelField->SetText(std::to_string(data.Contact->Level));
  energyIcon->SetActive(data.Contact->CanBeHelped());
  avatar->SetAvatar(data.Contact->Avatar);
}

void FriendDialog::Yes() {
  // The action belongs to this window's data, so it runs before the window closes.
  if (data.YesAction) data.YesAction();
  Close();
}
