#pragma once
#include "practice/actions/Actions.h"

namespace practice {

// Tasks that the server makes up: things that this player's own buildings can do. Citizens ask for them, and so can orders and cards.
std::vector<RegularTask> PossibleTasks(const Books& books);
std::vector<int> ItemsMadeHere(const Books& books);  // in its shops and workshops, at any season; never none
int CoinsOfATap(int level);  // what a house brings, to measure awards by

void HandIn(Books& books, RegularTask& task, int total);
void Skip(Books& books, RegularTask& task, int cash, std::optional<int> boosterId);

}  // namespace practice
