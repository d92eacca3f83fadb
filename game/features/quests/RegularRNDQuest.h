#pragma once
#include "game/features/quests/Quest.h"

// A quest that the server has made up for this player, in the words of one of the citizens.
struct RegularRNDQuestDescription : QuestDescription {
  int messageId = 0;  // which of the character's messages it comes with
  int regularId = 0;  // the kind of quest, below zero as its id

  int StatisticId() const override { return regularId; }
};

// Its id is below zero, which keeps it apart from the stories. The server's own id is above.
class RegularRNDQuest : public Quest {
 public:
  RegularRNDQuest(const RegularRNDQuestDescription& description, const Json::Object& quest) : Quest(description, &quest) {}

  const RegularRNDQuestDescription& Description() const { return static_cast<const RegularRNDQuestDescription&>(Quest::Description()); }
  int UniqueId() const { return -Id(); }
  bool IsTimed() const { return Description().time.has_value(); }

  static RegularRNDQuestDescription CreateDescription(const Json::Object& quest);

 protected:
  void InitTimer(std::optional<Moment> endTime) override;
};
