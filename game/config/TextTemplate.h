#pragma once
#include <string>

#include "engine/base/Json.h"

// Fills the places of a text, which stand in square brackets:
//
//   [name]                          a value: a text or a number
//   [name|gen|plural]               a text in that case and number
//   [name|count]                    a text in the form that goes with the member `count`
//   [count|# coin|# coins]          by a number: 1 or any other; # stands for the number itself
//   [count|#монета|#монеты|#монет]  one, few, many; a fifth part serves numbers below 1
//   [\n] [\t] [\r]                  line breaks and tabs; [\(] [\)] [\-] [\=] write the signs [ ] | #
//
// A simple parameter serves every place; otherwise each takes the member of its name. A place without a value becomes empty.
std::string FormatString(const std::string& data, const Json& param, bool isSimpleType);

std::string GroupDigits(int64_t number);  // "12 450"
