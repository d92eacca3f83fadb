#pragma once
#include <pango/pango.h>

class JapaneseLines {
 public:
  // Ends lines of Japanese where it harms least, as long as the text has room for it, and says how much it still does: from 0 to 5. Other
  // texts stay as they are.
  static int KeepPhrases(PangoLayout* layout, float height);
};
