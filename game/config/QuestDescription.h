#pragma once
#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/rules/Resource.h"
#include "game/rules/records/DbQuests.h"

// One task of a quest. Everybody shares the same record, which never changes; its place in the quest is its index everywhere.
struct ExerciseDescription {
  ExerciseType type = ExerciseType::Unknown;
  std::optional<int> value;   // how many
  int itemId = 0;             // of what: an entity, an item, a production, another quest. 0 is often anything of the kind
  std::optional<float> cash;  // what it costs to skip the whole of it
  bool remove = false;        // the player hands in what was asked for
  std::string locKey;         // words of its own
  std::string icon;
  bool canSkip = true;
  std::string locationId;
  bool isTrigger = false;  // it starts something each time, and is never done

  int Target() const { return value.value_or(1); }
  int EntityId() const;  // of the building that it is about; some types have one of their own
  bool AsksForDecor() const;
};
using ExerciseRecord = std::shared_ptr<const ExerciseDescription>;

// A quest as the tables have it.
struct QuestDescription {
  int id = 0;
  std::vector<int> parents;  // have to be finished first
  std::vector<Resource> awards;
  int level = 0;
  std::vector<ExerciseRecord> exercises;
  std::optional<std::chrono::seconds> time;  // to finish it
  QuestEventType eventType = QuestEventType::None;
  std::optional<int> eventId;  // of what the event is about
  bool ignoreEvent = false;    // parents and level are enough, too
  std::string icon;
  std::string personage;
  bool restartable = false;
  bool isQuestHolder = false;  // the player begins it himself
  bool isQuestWindowHidden = false;
  QuestCompleteWindowType completeWindowType = QuestCompleteWindowType::Default;

  virtual ~QuestDescription() = default;
  virtual int StatisticId() const { return id; }

  void Validate() const;  // throws what is wrong, with the id of the quest
};

// What happens in the game and begins quests: a kind of event and what it was about.
struct QuestEvent {
  QuestEventType type = QuestEventType::None;
  std::optional<int> id;

  auto operator<=>(const QuestEvent&) const = default;
};
