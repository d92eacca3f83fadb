#pragma once
#include <string>

typedef struct _PangoContext PangoContext;

// The game's own fonts, and no others: a text looks the same on every machine.
class Fonts {
 public:
  static PangoContext* Context();
  static void Need(const std::string& family);  // reports a missing one once; another stands in for it
  static bool CanShow(char32_t character);      // none of them has emoji, for example
};
