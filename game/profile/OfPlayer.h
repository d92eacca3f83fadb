#pragma once
#include "engine/base/Living.h"

// The base of a feature's manager that belongs to the player. It is made in its row of ProfileLoad and ends with the session.
//
//   class QuestManager : public OfPlayer<QuestManager> { ... };
//   if (auto quests = QuestManager::Current()) quests->CheckPotentialUpgrades();
template <class T>
class OfPlayer : public Living {
 public:
  static Present<T> Current() { return static_cast<T*>(current.Get()); }  // null while no player has loaded; the newest one wins

 protected:
  OfPlayer() { current = this; }
  ~OfPlayer() = default;

 private:
  static inline Ref<OfPlayer> current;
};
