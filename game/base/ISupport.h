#pragma once
#include "engine/base/Event.h"
#include "engine/files/Settings.h"
#include "platform/Browser.h"

// What the game asks of the customer support. Without a service for messages, every question leads to its page.
class ISupport : public Living {
 public:
  Event<bool> OnHaveNotification;  // unread messages have come, or have been read

  virtual ~ISupport() = default;

  virtual bool HaveUnreadMessages() const { return false; }
  virtual void OnShowFAQsClick() { OpenPage(); }
  virtual void OnShowConversationClick() { OpenPage(); }

  static ISupport& Current() {
    static ISupport page;
    return current ? *current : page;
  }
  static inline Ref<ISupport> current;

 private:
  static void OpenPage() { Browser::Instance().Open(Settings::Get("supportPage", "https://brimstead.example/support")); }
};
