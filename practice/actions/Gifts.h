#pragma once
#include "practice/actions/Actions.h"

namespace practice {

// A gift that lies in the mailbox until the player takes it. The kind says why he gets it: SimpleGiftOrigin::TitleKey.
void SendGift(Books& books, int kind, const std::vector<Resource>& things);

}  // namespace practice
