#pragma once
#include "engine/base/Describe.h"

// The columns of a bingo card.
enum class BingoLetter { B, I, N, G, O };
constexpr auto NamesOf(BingoLetter) {
  using enum BingoLetter;
  return Names<BingoLetter>({{"B", B}, {"I", I}, {"N", N}, {"G", G}, {"O", O}});
}
