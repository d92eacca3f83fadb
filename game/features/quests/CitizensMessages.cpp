/*
 * Chooses who speaks next and with which message, so that neither comes back too soon. Ordinary
 * quests draw a character who is neither busy nor resting; the timed character works through its
 * messages by index. GetMessage reserves its choice at once, Remember does so for given quests,
 * and ClearMessages sends a character from busy to resting.
 */
#include "game/features/quests/CitizensMessages.h"

#include "engine/base/Chance.h"
#include "game/base/Report.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/features/quests/RegularRNDQuest.h"
#include "game/rules/records/DbRegularRndQuest.h"

namespace {

const DbRegularRndQuest& Table() { return DataBaseController::Instance().regularRNDQuestsDB->db; }

int SimpleCharacters() {
  return int(std::ranges::count_if(Table().characters, [](auto& one) { return one.id != DbRegularRndQuest::timedCharacter; }));
}

}  // namespace

// Timed quests block a message, ordinary ones block the whole character.
void CitizensMessages::Remember(const RegularRNDQuestDescription& quest, bool timed) {
  if (timed) timedMessages.push_back(quest.messageId);
  else simpleMessages.insert(quest.personage);
}

std::optional<CitizensMessages::Message> CitizensMessages::GetMessage(bool timed) {
  if (timed) return GetTimedMessage();
  ForgetOldMessages();
  std::vector<const DbRegularRndQuest::Character*> all, rested;
  for (auto& character : Table().characters) {
    if (character.id == DbRegularRndQuest::timedCharacter || character.messages.empty()) continue;
    all.push_back(&character);
    if (!simpleMessages.contains(character.id) && !std::ranges::count(simpleOldMessages, character.id)) rested.push_back(&character);
  }
  if (all.empty()) return {};
  if (rested.empty()) Report::Error();
  // If everybody is busy or resting, the choice falls back to all who have messages, so a repeat
  // is preferred to no quest.
  auto& candidates = rested.empty() ? all : rested;
  auto& chosen = *candidates[Chance::Below(int(candidates.size()))];
  simpleMessages.insert(chosen.id);
  return Message{chosen.id, Chance::Below(int(chosen.messages.size()))};
}

std::optional<CitizensMessages::Message> CitizensMessages::GetTimedMessage() {
  auto* character = Table().GetCharacter(DbRegularRndQuest::timedCharacter);
  if (!character || character->messages.empty()) return {};
  // Takes the lowest index not in use: with 0 and 1 taken, it is 2.
  int count = int(character->messages.size()), next = 0;
  while (next < count && std::ranges::count(timedMessages, next)) ++next;
  if (next == count) {
    Report::Error();
    next = Chance::Below(count);
  }
  timedMessages.push_back(next);
  return Message{character->id, next};
}

// Lets the longest resting go until somebody is free: with 5 characters, 2 busy and 3 resting, one
// is released, which leaves 4 blocked.
void CitizensMessages::ForgetOldMessages() {
  int count = SimpleCharacters();
  while (!simpleOldMessages.empty() && int(simpleMessages.size() + simpleOldMessages.size()) >= count) simpleOldMessages.pop_front();
}

void CitizensMessages::ClearMessages(const RegularRNDQuest& quest) {
  auto& description = quest.Description();
  if (quest.IsTimed()) {
    auto* character = Table().GetCharacter(DbRegularRndQuest::timedCharacter);
    // The oldest index becomes available only when as many are remembered as there are messages.
    if (character && timedMessages.size() >= character->messages.size() && !timedMessages.empty()) timedMessages.pop_front();
    return;
  }
  simpleMessages.erase(description.personage);
  simpleOldMessages.push_back(description.personage);
  ForgetOldMessages();
}
