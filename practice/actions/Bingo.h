#pragma once
#include "practice/actions/Actions.h"

namespace practice {

constexpr int stall = 813;  // the promotion that sells for what the cards bring
constexpr int clover = 140, ladybird = 141;

bool IsStallOpen(const Books& books);
void CompleteCardNow(Books& books);  // for developers

}  // namespace practice
