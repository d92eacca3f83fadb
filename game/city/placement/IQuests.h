#pragma once
#include <optional>

#include "engine/base/Event.h"
#include "game/base/Later.h"
#include "game/config/Production.h"

// What the map asks of the quests. As long as there are none, none is ever finished.
class IQuests : public Later<IQuests> {
 public:
  Event<int> OnQuestFinished, OnNewQuestHolder;

  virtual bool IsQuestActive(int) const { return false; }
  virtual bool IsQuestFinished(int) const { return false; }
  virtual std::optional<int> GetQuestHolderIdByEntityId(int) const { return {}; }  // the quest that a site itself gives
  virtual bool CanActivateQuestHolder(int) const { return false; }
  virtual std::optional<int> CheckOnTicketExercise(const Productions&) const { return {}; }  // the ticket among them that one waits for
  virtual void SpecialEvent(int /*questId*/) {}  // that quest begins, or is offered, whatever it waits for
  // The quests of the story that a quest belongs to, and the first of some that the player can go on with, -1 without one.
  virtual std::vector<int> GetExpeditionQuestHolderChildren(int /*questId*/, bool /*addQuestHolder*/) const { return {}; }
  virtual int GetAnyActiveQuestOrParentRecursive(const std::vector<int>& /*questIds*/) const { return -1; }
  virtual void OpenJournal(std::optional<int> /*questId*/) const {}  // on what is new, or on that quest
};
