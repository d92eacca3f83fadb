#pragma once
#include "engine/base/Event.h"
#include "engine/files/Settings.h"
#include "game/base/Later.h"
#include "platform/Browser.h"

// What the game asks of the customer support. Without a service for messages, every question leads to its page.
class ISupport : public Later<ISupport> {
 public:
  Event<bool> OnHaveNotification;  // unread messages have come, or have been read

  virtual bool HaveUnreadMessages() const { return false; }
  virtual void OnShowFAQsClick() { OpenPage(); }
  virtual void OnShowConversationClick() { OpenPage(); }

 private:
  static void OpenPage() { Browser::Instance().Open(Settings::Get("supportPage", "https://brimstead.example/support")); }
};
