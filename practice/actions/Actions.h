#pragma once
#include "practice/Books.h"
#include "practice/Methods.h"

namespace practice {

// Everything that players can do, by feature.
void AddSession(Methods& methods);
void AddIdentity(Methods& methods);
void AddSettings(Methods& methods);
void AddStatistics(Methods& methods);
void AddTutorial(Methods& methods);

}  // namespace practice
