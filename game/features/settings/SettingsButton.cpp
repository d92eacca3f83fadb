/*
 * Shows the badge while the support has unread messages or the unread news count is above zero. A
 * change in either source makes UpdateNotifier read both again.
 */
#include "game/features/settings/SettingsButton.h"

#include "game/base/ISupport.h"
#include "game/features/settings/NewsController.h"

void SettingsButton::OnStart() {
  ISupport::Current().OnHaveNotification.On(this, [this](bool) { UpdateNotifier(); });
  if (auto news = NewsController::Current()) news->UnreadCount().On(this, [this](int) { UpdateNotifier(); });
  UpdateNotifier();
}

void SettingsButton::UpdateNotifier() {
  auto news = NewsController::Current();
  notifierContainer->SetActive(ISupport::Current().HaveUnreadMessages() || (news && news->UnreadCount().Value() > 0));
}
