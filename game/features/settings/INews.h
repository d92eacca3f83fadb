#pragma once
#include "engine/base/Living.h"

// What the settings ask of the news. Without any, nothing is unread.
class INews : public Living {
 public:
  virtual ~INews() = default;

  virtual int UnreadCount() const { return 0; }
  virtual bool HasNews(int) const { return false; }  // an item of that id

  static const INews& Current() {
    static const INews none;
    return current ? *current : none;
  }
  static inline Ref<INews> current;
};
