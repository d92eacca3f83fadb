#pragma once
#include <optional>

#include "engine/base/Living.h"
#include "game/config/Production.h"

// What the map asks of the quests. As long as there are none, none is ever finished.
class IQuests : public Living {
 public:
  virtual ~IQuests() = default;

  virtual bool IsQuestFinished(int) const { return false; }
  virtual std::optional<int> GetQuestHolderIdByEntityId(int) const { return {}; }  // the quest that a site itself gives
  virtual bool CanActivateQuestHolder(int) const { return false; }
  virtual std::optional<int> CheckOnTicketExercise(const Productions&) const { return {}; }  // the ticket among them that one waits for
  virtual void OpenJournal(std::optional<int> /*questId*/) const {}  // on what is new, or on that quest

  static const IQuests& Current() {
    static const IQuests none;
    return current ? *current : none;
  }
  static inline Ref<IQuests> current;
};
