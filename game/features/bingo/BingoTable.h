#pragma once
#include <array>

#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "game/rules/BingoLetter.h"

enum class BingoCellStatus { free, complete };

struct BingoCell {
  BingoLetter Letter{};
  int Number = 0;  // none in the free middle
  BingoCellStatus Status = BingoCellStatus::free;

  BingoCell() = default;
  BingoCell(BingoLetter letter, int number, BingoCellStatus status)
      : Letter(letter), Number(number), Status(number < 1 ? BingoCellStatus::complete : status) {}

  bool IsComplete() const { return Status == BingoCellStatus::complete; }
};

// A card of five columns with five numbers each. The first complete row, column or diagonal is a bingo.
class BingoTable : public Living {
 public:
  static constexpr int VERT_COUNT = 5;     // cells of a column
  static constexpr int LETTER_DELTA = 14;  // numbers that a column draws from
  static constexpr std::array letters = {BingoLetter::B, BingoLetter::I, BingoLetter::N, BingoLetter::G, BingoLetter::O};
  using Column = std::vector<BingoCell>;  // from the top

  Event<> OnComplete;  // there is a line; once more with each cell that is completed from then on

  BingoTable();                                   // a new card
  explicit BingoTable(const Json::Object& data);  // as the server keeps it

  Json::Object ToJson() const;
  const Column& GetCellsByLetter(BingoLetter letter) const { return table[size_t(letter)]; }
  std::vector<BingoCell> FindLine() const;  // the first one; empty without any
  bool CheckIsBingo() const { return !FindLine().empty(); }
  // A number below 1 stands for any one that is still free. One that the column lacks completes nothing.
  void CompleteNumber(BingoLetter letter, int number);
  void Cheat();

 private:
  std::array<Column, VERT_COUNT> table;
};
