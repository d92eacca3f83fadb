/*
 * Makes up quests when the game asks for one, keeps them with the player and pays for them once
 * their tasks are done. GiveQuest chooses a task and fixes the awards; afterwards CompleteQuest or
 * FailQuest finds the quest through Running and closes it through End. They share one section of
 * the player's data, reached through Own so that the daily counters are renewed first. Untimed
 * quests vanish as soon as they are over, while timed ones stay until ForgetOld or a new quest
 * clears them away.
 */
#include <algorithm>

#include "practice/UnixTime.h"
#include "practice/actions/Tasks.h"

namespace practice {

// Quests that the server makes up when the game asks for one: things that this player's own buildings can do.

namespace {

constexpr int firstId = 3200;  // of the kinds of quests below
constexpr int timedQuestSeconds = 2 * 3600;

struct RegularQuest {
  struct State {
    std::string name = "InProgress";  // then "Completed" or "Failed"
    int64_t time = 0;                 // when that was

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name);
      f("time", time);
    }
  };

  int uniqueId = 0, id = 0, phrase = 0;
  std::string character;
  std::vector<Resource> awards;
  std::vector<RegularTask> exercises;
  // Set for timed quests alone, and the only mark that tells the two kinds apart once a quest is
  // made.
  std::optional<int64_t> expires;
  State state;

  bool IsRunning() const { return state.name == "InProgress"; }

  template <class Fields>
  void Describe(Fields& f) {
    f("unique_id", uniqueId, Required);
    f("id", id);
    f("character", character);
    f("phrases_id", phrase);
    f("awards", awards);
    f("exercises", exercises);
    f("expires", expires);
    f("state", state);
  }
};

struct RegularQuests {
  static constexpr const char* section = "regularQuests";

  struct Daily {
    int timedQuests = 0;
    int64_t today = 0, beginningNextDay = 0;  // for all that the game counts by days

    void Renew(const Books& books) {
      if (books.IsNewDay(today)) timedQuests = 0;
      beginningNextDay = books.StartOfDay(books.Today() + 1);
    }

    template <class Fields>
    void Describe(Fields& f) {
      f("expires_quests", timedQuests);
      f("today", today);
      f("beginning_next_day", beginningNextDay);
    }
  };

  Daily daily;
  int lastId = 0;  // is never given twice
  std::vector<RegularQuest> quests;

  template <class Fields>
  void Describe(Fields& f) {
    f("daily", daily);
    f("last_id", lastId);
    f("quests", quests);
  }
};

RegularQuests& Own(const Books& books) {
  auto& own = books.player.sections.Of<RegularQuests>();
  own.daily.Renew(books);
  return own;
}

// The reference points into the player's list, so it holds only until a quest is added or erased.
RegularQuest& Running(Books& books, int uniqueId) {
  auto& quests = Own(books).quests;
  auto quest = std::ranges::find(quests, uniqueId, &RegularQuest::uniqueId);
  if (quest == quests.end() || !quest->IsRunning()) throw Refusal("nobody has asked for that");
  return *quest;
}

// Of those that are over, only the timed ones matter: their place stays empty for a while.
void End(Books& books, RegularQuest& quest, const char* how) {
  quest.state = {how, books.now};
  // The state has to be set before this, because it decides what goes. An untimed quest is erased
  // here, so the caller's reference must not be used afterwards.
  std::erase_if(Own(books).quests, [](auto& old) { return !old.IsRunning() && !old.expires; });
}

// Citizens pay well for some favours a day. After them they ask for little, and say little more than thanks.
struct Favours {
  static constexpr const char* section = "favours";
  static constexpr int wellPaid = 6;

  int64_t today = 0;
  int count = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("today", today);
    f("count", count);
  }

  // Asking counts as a favour, so this may be called just once for each quest given: the sixth
  // call of a day returns true, the seventh false.
  bool IsNextWellPaid(const Books& books) {
    if (books.IsNewDay(today)) count = 0;
    return ++count <= wellPaid;
  }
};

bool IsSaid(const Tables& tables, const std::string& character, int phrase) {
  auto* speaker = tables.RegularQuests().GetCharacter(character);
  return speaker && phrase >= 0 && phrase < int(speaker->messages.size());
}

// The pointers lead into the quests themselves and are good only until the list of quests changes.
std::vector<RegularTask*> RunningTasks(Books& books) {
  std::vector<RegularTask*> tasks;
  for (auto& quest : Own(books).quests) {
    if (!quest.IsRunning()) continue;
    for (auto& task : quest.exercises) tasks.push_back(&task);
  }
  return tasks;
}

struct GiveQuest {
  bool isTimed = false;
  std::string character;
  int phrase = 0;
  // Id of a quest that is over and whose place the new one takes. A running one is left alone.
  std::optional<int> replaced;

  template <class Fields>
  void Describe(Fields& f) {
    f("get_timed", isTimed, Required);
    f("character", character, Required);
    f("phrases_id", phrase, Required);
    f("unique_id_replace", replaced);
  }

  void Check(const Books& books) const {
    auto& table = books.tables.RegularQuests();
    auto* limit = table.GetLimitByLevel(books.player.info.level);
    if (!limit) throw Refusal("nobody asks such a newcomer for anything");
    if (!IsSaid(books.tables, character, phrase)) throw Refusal("nobody says that", Refusal::wrongData);
    if (isTimed != (character == table.timedCharacter)) throw Refusal("that citizen has another kind of quests");
    auto& own = Own(books);
    // Only running quests of the same kind count, so a full set of simple ones doesn't keep a
    // timed one away.
    auto isAlike = [this](auto& quest) { return quest.IsRunning() && quest.expires.has_value() == isTimed; };
    int most = isTimed ? limit->maxRndQTimed : limit->maxRndQSimple;
    if (std::ranges::count_if(own.quests, isAlike) >= most) throw Refusal("the player has enough to do");
  }

  Json::Object Do(Books& books) {
    Check(books);
    auto& own = Own(books);
    // Catches up with the highest id in the list, so that a counter that lags behind can't give an
    // id twice: 5 with a quest 9 in the list becomes 9, and the new quest gets 10.
    for (auto& quest : own.quests) own.lastId = std::max(own.lastId, quest.uniqueId);
    if (replaced) std::erase_if(own.quests, [this](auto& quest) { return quest.uniqueId == *replaced && !quest.IsRunning(); });

    auto tasks = isTimed ? PossibleTasks(books, timedQuestSeconds / 4) : PossibleTasks(books);  // none asks for more than three
    size_t choice = NextTask(tasks, own.lastId + phrase, RunningTasks(books));
    // The id tells the task's place in the list of possible ones: the fifth, with choice 4, gets
    // 3204.
    RegularQuest quest{.uniqueId = ++own.lastId, .id = firstId + int(choice), .phrase = phrase, .character = character};
    quest.exercises = {tasks[choice]};
    int level = books.player.info.level, coins = CoinsOfATap(level);
    // Timed quests are generous without asking Favours, so they use up none of the day's well paid
    // ones.
    bool isGenerous = isTimed || books.player.sections.Of<Favours>().IsNextWellPaid(books);
    auto& need = quest.exercises.front().need;
    // A third, rounded up, so that something is left to do: 1 stays 1, 3 becomes 1 and 4 becomes
    // 2.
    if (!isGenerous) need = (need + 2) / 3;
    // With 40 coins a tap at level 10, a generous quest brings 80 coins and 20 experience, another
    // one 10 and 10.
    quest.awards = {{AwardType::money, isGenerous ? coins * 2 : coins / 4}, {AwardType::experience, isGenerous ? 2 * level : level}};
    if (isTimed) {
      quest.awards.push_back({AwardType::cash, 2});
      quest.expires = books.now + timedQuestSeconds;
      ++own.daily.timedQuests;
    }
    own.quests.push_back(quest);
    return MakeObject({{"quest", WriteJson(quest)}});
  }
};

struct OfQuest {
  int uniqueId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("unique_id", uniqueId, Required);
  }

  // The shared task methods registered below get their tasks here, so they too are refused for a
  // quest that is over.
  std::vector<RegularTask>& Tasks(Books& books) const { return Running(books, uniqueId).exercises; }
};

struct CompleteQuest : OfQuest {
  void Do(Books& books) {
    auto& quest = Running(books, uniqueId);
    for (auto& task : quest.exercises) CheckDone(books, task);
    // A copy, because End erases an untimed quest together with its awards.
    auto awards = quest.awards;
    End(books, quest, "Completed");
    for (auto& award : awards) books.Give(award);
  }
};

struct FailQuest : OfQuest {
  void Do(Books& books) {
    auto& quest = Running(books, uniqueId);
    if (!quest.expires) throw Refusal("that quest may take as long as it likes");
    End(books, quest, "Failed");
  }
};

// A wish for something that the tables no longer know would keep its place in the game for ever. Nobody waits any more for the place of one
// that was over yesterday.
void ForgetOld(Books& books) {
  std::erase_if(Own(books).quests, [&](auto& quest) {
    if (!quest.IsRunning()) return quest.state.time + day < books.now;
    bool isSaid = IsSaid(books.tables, quest.character, quest.phrase);
    return !isSaid || !std::ranges::all_of(quest.exercises, [&](auto& task) { return IsKnown(books.tables, task); });
  });
}

}  // namespace

static const Joins regularQuests({
    .methods =
        [](Methods& methods) {
          methods.Add<GiveQuest>("Regular\\GiveQuest");
          methods.Add<CompleteQuest>("Regular\\CompleteQuest");
          methods.Add<FailQuest>("Regular\\FailQuest");
          methods.Add<CollectMadeTask<OfQuest>>("Regular\\CollectExercise");
          methods.Add<SkipMadeTask<OfQuest>>("Regular\\SkipExercise");
          methods.Add<PriceMadeTask<OfQuest>>("Regular\\UnitCostExercise");
        },
    .onStart = ForgetOld,
    .tasks = &RunningTasks,
    .sections = R"({"regularQuests": {}})",
});

}  // namespace practice
