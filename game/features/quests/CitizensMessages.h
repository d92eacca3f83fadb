#pragma once
#include <deque>
#include <optional>
#include <set>
#include <string>

class RegularRNDQuest;
struct RegularRNDQuestDescription;

// Which citizen asks next, and with which of his messages. Whoever has had a turn waits until most of the others have, too.
class CitizensMessages {
 public:
  struct Message {
    std::string character;
    int id = 0;
  };

  std::optional<Message> GetMessage(bool timed);                       // which counts as asked from now on
  void Remember(const RegularRNDQuestDescription& quest, bool timed);  // of the session before
  void ClearMessages(const RegularRNDQuest& quest);                    // it is over

 private:
  std::optional<Message> GetTimedMessage();
  void ForgetOldMessages();

  std::set<std::string> simpleMessages;       // whose quest is running or has been asked for
  std::deque<std::string> simpleOldMessages;  // who has had a turn, the first one first
  std::deque<int> timedMessages;
};
