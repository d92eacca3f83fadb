/*
 * Runs the bingo game: a card of five columns, up to three quests at a time, and a number hit for
 * each quest won. GiveCard takes over a card that the request brings, GiveQuest puts a task into a
 * slot, and CompleteQuest or SkipQuest ends it through Win, which marks a cell and lets the slot
 * rest. Once a line is full, CompleteCard pays the awards and starts the wait for the next card.
 * All of it works on one Bingo record in the player's sections, where an empty card means that
 * none is being played.
 */
#include <algorithm>
#include <span>

#include "game/rules/BingoLetter.h"
#include "practice/actions/Bingo.h"
#include "practice/actions/Tasks.h"

namespace practice {

namespace {

// The card is square, so rows also serves as the number of columns.
constexpr int unlockLevel = 9, slotsCount = 3, rows = 5;
constexpr int cardTimeout = 14400, questTimeout = 420, removeTimeout = 600;  // seconds
// The order matters: the index here is the column of the card, and Win turns a quest's letter
// straight into that index. The enum's values therefore have to run from 0 to 4 in this order.
constexpr std::array letters = {BingoLetter::B, BingoLetter::I, BingoLetter::N, BingoLetter::G, BingoLetter::O};

struct Cell {
  int number = 0;  // none in the middle
  bool isHit = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("number", number);
    f("hit", isHit);
  }
};

struct CardQuest {
  int slot = 0;
  BingoLetter letter{};
  RegularTask task;

  template <class Fields>
  void Describe(Fields& f) {
    f("slot", slot);
    f("letter", letter);
    f("task", task);
  }
};

struct Bingo {
  static constexpr const char* section = "bingoBooks";
  std::vector<std::vector<Cell>> card;  // by columns; empty without one
  std::vector<CardQuest> quests;
  // Indexed by slot, so it has to keep slotsCount entries. A time that has passed, or 0, means the
  // slot is free.
  std::vector<int64_t> slotEnds = std::vector<int64_t>(slotsCount);  // when a slot has rested
  int64_t nextCard = 0;
  int cards = 0, given = 0;        // finished so far; quests handed out
  bool hasClover = false;          // as the game was told
  // Kept because the stall may close and the tasks may change between the telling and the last
  // number.
  std::vector<Resource> promised;  // for a full card, as the game was told

  template <class Fields>
  void Describe(Fields& f) {
    f("card", card);
    f("quests", quests);
    f("slotEnds", slotEnds);
    f("nextCard", nextCard);
    f("cards", cards);
    f("given", given);
    f("clover", hasClover);
    f("promised", promised);
  }
};

Bingo& Own(Books& books) { return books.player.sections.Of<Bingo>(); }

Bingo& WithCard(Books& books) {
  auto& own = Own(books);
  if (own.card.empty()) throw Refusal("there is no card");
  return own;
}

// The helper walks the five columns and asks the given function for the row in each: a constant
// gives a row, the column itself one diagonal, 4 minus the column the other. Columns are tested
// directly, as each is a vector of its own.
bool HasLine(const std::vector<std::vector<Cell>>& card) {
  auto all = [&card](auto row) {
    for (int column = 0; column < rows; ++column) {
      if (!card[column][row(column)].isHit) return false;
    }
    return true;
  };
  for (int i = 0; i < rows; ++i) {
    if (all([i](int) { return i; }) || std::ranges::all_of(card[i], &Cell::isHit)) return true;
  }
  return all([](int column) { return column; }) || all([](int column) { return rows - 1 - column; });
}

// How far the best line through a cell has come.
int Promise(const std::vector<std::vector<Cell>>& card, int column, int row) {
  // Row, column and the two diagonals. A diagonal counts only if the cell lies on it: column 1,
  // row 3 is on the second one, since 1 == 5 - 1 - 3, but not on the first, whose count stays 0.
  std::array<int, 4> hits{};
  for (int i = 0; i < rows; ++i) {
    hits[0] += card[i][row].isHit;
    hits[1] += card[column][i].isHit;
    hits[2] += column == row && card[i][i].isHit;
    hits[3] += column == rows - 1 - row && card[i][rows - 1 - i].isHit;
  }
  return std::ranges::max(hits);
}

// Luck decides, with a little help each second time: a card shall be full after two visits.
Cell* NextNumber(Bingo& own, int column, std::mt19937 dice) {
  // Rows still open in this column. The middle cell is hit from the start and so never gets in
  // here.
  std::vector<int> free;
  for (int row = 0; row < rows; ++row) {
    if (!own.card[column][row].isHit) free.push_back(row);
  }
  // Can happen when more quests run for a column than it has open cells; Win then answers with
  // number 0.
  if (free.empty()) return nullptr;
  int row = free[dice() % free.size()];
  // An even count of quests handed out replaces the drawn row by the one with the highest Promise;
  // among equals the topmost is taken.
  if (own.given % 2 == 0) row = std::ranges::max(free, {}, [&](int one) { return Promise(own.card, column, one); });
  return &own.card[column][row];
}

// Two things that the player's own city sells, others with each card.
std::vector<Resource> ThingsOfTheCity(const Books& books, int card) {
  // An item wanted by several tasks is listed as often, which makes it come up more often.
  std::vector<int> items;
  for (auto& task : PossibleTasks(books)) {
    if (task.parameters.itemId) items.push_back(*task.parameters.itemId);
  }
  if (items.empty()) return {};
  // Steps through the list by pairs: with 4 items, card 3 takes 6 % 4 = 2 and 7 % 4 = 3, and card
  // 4 starts again at 0. With a single item both picks are the same, hence the merge.
  auto at = [&](int i) { return ItemResource(items[size_t(2 * card + i) % items.size()], 1); };
  return Resource::MergeResources({at(0), at(1)});
}

// Depends on the cards finished so far and on hasClover, so both must be up to date before the
// call.
std::vector<Resource> AwardsOfACard(const Books& books, const Bingo& own) {
  std::vector<Resource> awards = {{AwardType::experience, 20}, {AwardType::cash, 3}};
  int money = books.player.info.level > 15 ? 854 : 853;
  for (auto& award : Resource::CreateAll(books.tables.Action(money).awards)) awards.push_back(award);
  for (auto& thing : ThingsOfTheCity(books, own.cards)) awards.push_back(thing);
  if (own.hasClover) awards.push_back(ItemResource(ladybird, 2));
  return awards;
}

std::vector<Resource> AwardsOfAQuest(const Bingo& own) {
  std::vector<Resource> awards = {{AwardType::experience, 3}};
  if (own.hasClover) awards.push_back(ItemResource(clover, 1));
  return awards;
}

// The amounts are fixed, but the answer has the form of a range: a count of 20 goes out as from 20
// to 20.
Json WriteRanges(const std::vector<Resource>& awards) {
  Json::Array ranges;
  for (auto& award : awards) {
    Json::Object range = *WriteJson(award).As<Json::Object>();
    range["count"] = MakeObject({{"from", award.count}, {"to", award.count}});
    ranges.push_back(std::move(range));
  }
  return ranges;
}

Json WriteCard(const std::vector<std::vector<Cell>>& card) {
  Json::Object data;
  for (int i = 0; i < rows; ++i) {
    Json::Object column;
    // The number is the key, so two equal numbers in a column would melt into one. GiveCard
    // refuses such a card.
    for (auto& cell : card[i]) column[std::to_string(cell.number)] = cell.isHit;
    data[std::string(NameOf(letters[i]))] = column;
  }
  return MakeObject({{"data", data}});
}

Json WriteQuest(const CardQuest& quest) {
  // The slot doubles as the quest's id, which is why OfSlot reads its slot from quest_id.
  return MakeObject({{"id", quest.slot},
                     {"category", NameOf(quest.letter)},
                     {"state", MakeObject({{"name", "Started"}})},
                     {"exercises", WriteJson(std::vector{quest.task})}});
}

struct GetBingo {
  Json::Object Do(Books& books) {
    auto& own = Own(books);
    // A saved task may name something that the tables no longer hold; it goes before anything is
    // written from it.
    std::erase_if(own.quests, [&books](auto& quest) { return !IsKnown(books.tables, quest.task); });
    // Has to come before the awards are reckoned, for the card and for the quests, as both read
    // it.
    own.hasClover = IsStallOpen(books);
    own.promised = AwardsOfACard(books, own);
    Json::Object answer = MakeObject({{"settings", MakeObject({{"UNLOCK_LEVEL", unlockLevel},
                                                               {"FINISH_CARD_TIMEOUT", cardTimeout},
                                                               {"FINISH_QUEST_TIMEOUT", questTimeout},
                                                               {"DELETE_QUEST_TIMEOUT", removeTimeout}})},
                                      {"awards", WriteRanges(own.promised)},
                                      {"questAwards", WriteJson(AwardsOfAQuest(own))}});
    Json::Object timeouts;
    if (!own.card.empty()) {
      Json::Array quests, ends;
      for (auto& quest : own.quests) quests.push_back(WriteQuest(quest));
      // A slot that has rested is written as an empty value and not left out, so that the position
      // still tells the slot.
      for (int64_t end : own.slotEnds) ends.push_back(end > books.now ? Json(end) : Json());
      answer["card"] = WriteCard(own.card);
      answer["quests"] = std::move(quests);
      timeouts["quests"] = std::move(ends);
    } else if (own.nextCard > books.now) {
      timeouts["card"] = own.nextCard;
    }
    answer["timeouts"] = std::move(timeouts);
    return answer;
  }
};

struct GiveCard {
  bool speedUp = false;
  Json::Object card;

  template <class Fields>
  void Describe(Fields& f) {
    f("speed_up", speedUp, Required);
    f("card", card, Required);
  }

  Json::Object Do(Books& books) {
    auto& own = Own(books);
    books.CheckLevel(unlockLevel);
    if (!own.card.empty()) throw Refusal("the last card isn't full yet");
    // Lets a request through that comes up to longestWait before the time is up.
    books.CheckOver(own.nextCard - Books::longestWait);
    // All columns are checked into a separate card first. If a later column is refused, the player
    // is not left with half a card that would pass for a real one.
    std::vector<std::vector<Cell>> drawn;
    for (size_t i = 0; i < letters.size(); ++i) drawn.push_back(Column(int(i)));
    own.card = drawn;
    own.quests.clear();
    own.slotEnds.assign(slotsCount, 0);
    return MakeObject({{"card", WriteCard(own.card)}});
  }

  // Five numbers of its own; the middle of the card is free.
  std::vector<Cell> Column(int index) const {
    auto numbers = NeededMember<std::vector<int>>(card, NameOf(letters[index]));
    std::vector<Cell> column;
    for (int row = 0; row < int(numbers.size()); ++row) {
      // The columns start at 1, 16, 31, 46 and 61.
      int number = numbers[row], first = 1 + 15 * index;
      // Third column, third row: it must carry 0 and counts as hit at once.
      bool isFree = index == 2 && row == 2;
      bool fits = isFree ? number == 0 : number >= first && number < first + 14 && std::ranges::count(numbers, number) == 1;
      if (!fits) throw Refusal("that is no card", Refusal::wrongData);
      column.push_back({number, isFree});
    }
    // Too many numbers are caught here as well as too few.
    if (column.size() != rows) throw Refusal("that is no card", Refusal::wrongData);
    return column;
  }
};

struct SpeedUpCard {
  void Do(Books& books) {
    auto& own = Own(books);
    // Costs something only while a wait is really running; with a card in play or the time over,
    // nothing is paid.
    if (own.card.empty() && own.nextCard > books.now)
      books.Pay({AwardType::cash, books.tables.SpeedUpCost(SpeedUpCostType::bingo, own.nextCard - books.now)});
    own.nextCard = books.now;
  }
};

struct CompleteCard {
  Json::Object Do(Books& books) {
    auto& own = WithCard(books);
    if (!HasLine(own.card)) throw Refusal("no line is full yet");
    // Pays what GetBingo last announced. Only if nothing was announced are the awards reckoned
    // now, and that before the counter moves on, as it chooses the things of the city.
    auto awards = own.promised.empty() ? AwardsOfACard(books, own) : own.promised;
    ++own.cards;
    // Every fifth card dresses up a house.
    if (own.cards % 5 == 0) awards.push_back(SkinResource(10 + (own.cards / 5 - 1) % 3, 1));
    own.card.clear();
    own.quests.clear();
    own.nextCard = books.now + cardTimeout;
    return books.Award(awards);
  }
};

// What the quest requests share: they name a slot, and everything else is found in the books.
struct OfSlot {
  int slot = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest_id", slot, Required);
  }

  // The slot comes from the request and is used as an index into slotEnds, so it has to be checked
  // before that.
  void CheckSlot() const {
    if (slot < 0 || slot >= slotsCount) throw Refusal("a card has only three places for quests", Refusal::wrongData);
  }
  // Gives the stored quest itself, not a copy. The reference ends when Rest removes the quest.
  CardQuest& Quest(Books& books) const {
    CheckSlot();
    auto& quests = WithCard(books).quests;
    auto quest = std::ranges::find(quests, slot, &CardQuest::slot);
    return quest == quests.end() ? throw Refusal("nobody has asked for that") : *quest;
  }
  // A view of the one stored task, so changes made through it reach the books.
  std::span<RegularTask> Tasks(Books& books) const { return {&Quest(books).task, 1}; }
  // A number of the quest's column, and the wait for the next quest.
  Json::Object Win(Books& books) const {
    auto& own = Own(books);
    // Must happen before Rest, which erases the quest whose letter is read here.
    auto* won = NextNumber(own, int(Quest(books).letter), books.Dice());
    if (won) won->isHit = true;
    Rest(books, questTimeout);
    for (auto& award : AwardsOfAQuest(own)) books.Give(award);
    return MakeObject({{"number", won ? won->number : 0}});
  }
  void Rest(Books& books, int seconds) const {
    auto& own = Own(books);
    std::erase_if(own.quests, [this](auto& quest) { return quest.slot == slot; });
    own.slotEnds[slot] = books.now + seconds;
  }
};

// The pointers lead into the list of quests and hold only until a quest is added or removed.
std::vector<RegularTask*> TasksOf(Books& books) {
  std::vector<RegularTask*> tasks;
  for (auto& quest : Own(books).quests) tasks.push_back(&quest.task);
  return tasks;
}

struct GiveQuest : OfSlot {
  bool speedUp = false;

  template <class Fields>
  void Describe(Fields& f) {
    OfSlot::Describe(f);
    f("speed_up", speedUp, Required);
  }

  Json::Object Do(Books& books) {
    CheckSlot();
    auto& own = WithCard(books);
    if (std::ranges::count(own.quests, slot, &CardQuest::slot)) throw Refusal("the player has a quest there");
    int64_t end = std::exchange(own.slotEnds[slot], 0);
    // Without a speed-up a request may come longestWait early; with one, exactly the seconds that
    // are left are paid for.
    if (!speedUp) books.CheckOver(end - Books::longestWait);
    else if (end > books.now) books.Pay({AwardType::cash, books.tables.SpeedUpCost(SpeedUpCostType::bingo, end - books.now)});
    auto tasks = PossibleTasks(books);
    // Letter and task both depend on how many quests were given before, so the counter is raised
    // only afterwards.
    CardQuest quest{slot, NextLetter(own), tasks[NextTask(tasks, own.given, TasksOf(books))]};
    ++own.given;
    own.quests.push_back(quest);
    return MakeObject({{"quest", WriteQuest(quest)}});
  }

  // The columns take turns, as long as they have room beside the quests that run.
  static BingoLetter NextLetter(const Bingo& own) {
    for (int i = 0; i < rows; ++i) {
      int column = (own.given * 2 + i) % rows;
      auto free = std::ranges::count(own.card[column], false, &Cell::isHit);
      // Each running quest of a letter will need an open cell, so there must be more open cells
      // than such quests.
      if (free > std::ranges::count(own.quests, letters[column], &CardQuest::letter)) return letters[column];
    }
    // No column has room left; the quest still gets a letter, though its win may find no number.
    return letters[own.given % rows];
  }
};

struct CompleteQuest : OfSlot {
  Json::Object Do(Books& books) {
    CheckDone(books, Quest(books).task);
    return Win(books);
  }
};

struct SkipQuest : OfSlot {
  int cash = 0;
  std::optional<int> boosterId;

  template <class Fields>
  void Describe(Fields& f) {
    OfSlot::Describe(f);
    f("skip_cash", cash, Required);
    f("skip_booster_id", boosterId);
  }

  Json::Object Do(Books& books) {
    // Once Skip has gone through, the quest counts like one that was done, with the same number,
    // awards and rest.
    Skip(books, Quest(books).task, cash, boosterId);
    return Win(books);
  }
};

// The game tells all that it counts, not only what is handed in.
struct CollectExercise : CollectMadeTask<OfSlot> {
  void Do(Books& books) {
    // Tasks without an item have nothing to hand in; the request is then accepted and changes
    // nothing.
    if (Task(books).parameters.itemId) CollectMadeTask::Do(books);
  }
};

struct RemoveQuest : OfSlot {
  void Do(Books& books) {
    // Called only for its refusals: without it, a slot with no quest could be sent to rest.
    Quest(books);
    Rest(books, removeTimeout);
  }
};

}  // namespace

// The game asks for the next cards the moment its time is up, and tells of the end only afterwards.
bool IsStallOpen(const Books& books) {
  if (!IsAnyActive(books, {stall})) return false;
  auto end = Member<std::optional<int64_t>>(books.player.promotions.all.at(stall).vars, "endTime");
  // A promotion without an end time stays open as long as it is active.
  return !end || books.now < *end;
}

// Afterwards CompleteCard finds a full line, while a quest won in the meantime finds no open
// number.
void CompleteCardNow(Books& books) {
  for (auto& column : WithCard(books).card) {
    for (auto& cell : column) cell.isHit = true;
  }
}

// Besides the requests, this hands out the running tasks and keeps the stall's promotion waiting
// until five cards are finished.
static const Joins bingo({
    .methods =
        [](Methods& methods) {
          methods.Add<GetBingo>("Bingo\\GetBingo");
          methods.Add<GiveCard>("Bingo\\GiveCard");
          methods.Add<SpeedUpCard>("Bingo\\SpeedUpCard");
          methods.Add<CompleteCard>("Bingo\\CompleteCard");
          methods.Add<GiveQuest>("Bingo\\GiveQuest");
          methods.Add<CompleteQuest>("Bingo\\CompleteQuest");
          methods.Add<SkipQuest>("Bingo\\SkipQuest");
          methods.Add<CollectExercise>("Bingo\\CollectExercise");
          methods.Add<RemoveQuest>("Bingo\\RemoveQuest");
          methods.Add<PriceMadeTask<OfSlot>>("Bingo\\UnitCostExercise");
        },
    .tasks = TasksOf,
    .promotionWaits = [](const Books& books, int id) { return id == stall && books.player.sections.Of<Bingo>().cards < 5; },
});

}  // namespace practice
