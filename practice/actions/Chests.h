#pragma once
#include "practice/actions/Actions.h"

namespace practice {

void GiveFreeChests(Books& books, int id, int count);  // which cost nothing when they are opened

}  // namespace practice
