/*
 * Deals, loads and plays a bingo card. The default constructor draws random numbers, while the
 * other one reads the card from Json. CompleteNumber marks a cell and, through CheckIsBingo and
 * FindLine, raises OnComplete if a line is full. Cells are stored by column, with the letter as
 * index, so a row has to be gathered across the columns.
 */
#include "game/features/bingo/BingoTable.h"

#include <charconv>

#include "engine/base/Chance.h"
#include "engine/base/JsonMembers.h"

namespace {

// The letters lie 15 apart, but a column draws from only LETTER_DELTA of them: a letter of value 2
// starts at 1 + 15 * 2 = 31 and gets 31 to 44.
constexpr int numbersOfALetter = 15;

bool IsFreeMiddle(BingoLetter letter, int row) { return letter == BingoLetter::N && row == BingoTable::VERT_COUNT / 2; }

}  // namespace

BingoTable::BingoTable() {
  for (auto letter : letters) {
    std::vector<int> candidates;
    for (int i = 0; i < LETTER_DELTA; ++i) candidates.push_back(1 + numbersOfALetter * int(letter) + i);
    for (int row = 0; row < VERT_COUNT; ++row) {
      // The free middle gets 0, which the constructor of BingoCell turns into a complete cell.
      int number = IsFreeMiddle(letter, row) ? 0 : candidates[size_t(Chance::Below(int(candidates.size())))];
      // Taking out the drawn number keeps the numbers of a column distinct; CompleteNumber relies
      // on that when it takes the first match.
      std::erase(candidates, number);
      table[size_t(letter)].emplace_back(letter, number, BingoCellStatus::free);
    }
  }
}

// The order of the members is that of the rows.
BingoTable::BingoTable(const Json::Object& data) {
  for (auto letter : letters) {
    Path path{nullptr, NameOf(letter)};
    auto* column = ObjectIn(data, NameOf(letter));
    if (!column || column->size() != VERT_COUNT) path.Refuse("expected five numbers");
    for (auto& [name, isComplete] : *column) {
      int number = 0;
      // The whole name must be digits: with "12a" the parsing stops at the "a", short of the end,
      // and the card is refused.
      if (std::from_chars(name.data(), name.data() + name.size(), number).ptr != name.data() + name.size())
        path.Refuse("\"" + name + "\" is no number");
      bool complete = isComplete.AsBool() && *isComplete.AsBool();
      table[size_t(letter)].emplace_back(letter, number, complete ? BingoCellStatus::complete : BingoCellStatus::free);
    }
  }
}

Json::Object BingoTable::ToJson() const {
  Json::Object card;
  for (auto letter : letters) {
    Json::Array numbers;
    // Only the numbers are written, not which cells are complete, and as an array, whereas the
    // constructor reads an object of number and state.
    for (auto& cell : GetCellsByLetter(letter)) numbers.push_back(cell.Number);
    card[std::string(NameOf(letter))] = numbers;
  }
  return card;
}

std::vector<BingoCell> BingoTable::FindLine() const {
  auto line = [this](auto rowOf) {
    std::vector<BingoCell> cells;
    for (int i = 0; i < VERT_COUNT; ++i) cells.push_back(table[i][rowOf(i)]);
    return cells;
  };
  std::vector<std::vector<BingoCell>> lines;
  for (int row = 0; row < VERT_COUNT; ++row) lines.push_back(line([row](int) { return row; }));
  lines.insert(lines.end(), table.begin(), table.end());
  lines.push_back(line([](int column) { return column; }));
  auto rising = line([](int column) { return VERT_COUNT - 1 - column; });
  // Built from the lower left, then reversed, so that this diagonal also runs from the top down,
  // like the columns and the other diagonal.
  lines.emplace_back(rising.rbegin(), rising.rend());
  auto found = std::ranges::find_if(lines, [](auto& cells) { return std::ranges::all_of(cells, &BingoCell::IsComplete); });
  return found == lines.end() ? std::vector<BingoCell>() : *found;
}

void BingoTable::CompleteNumber(BingoLetter letter, int number) {
  std::vector<BingoCell*> fitting;
  for (auto& cell : table[size_t(letter)]) {
    // A positive number also matches a cell that is already complete, so repeating it raises
    // OnComplete again while there is a line.
    if (number > 0 ? cell.Number == number : !cell.IsComplete()) fitting.push_back(&cell);
  }
  if (fitting.empty()) return;
  fitting[number > 0 ? 0 : size_t(Chance::Below(int(fitting.size())))]->Status = BingoCellStatus::complete;
  if (CheckIsBingo()) OnComplete.Raise();
}

void BingoTable::Cheat() {
  for (auto letter : letters) {
    for (int row = 0; row < VERT_COUNT; ++row) {
      // The 0 of the free middle is skipped, since CompleteNumber would take it as a wish for a
      // random cell.
      if (int number = table[size_t(letter)][row].Number) CompleteNumber(letter, number);
    }
  }
}
