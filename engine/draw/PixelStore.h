#pragma once
#include <cstdint>
#include <vector>

// The room of pictures that have gone to the graphics card serves the next ones: fetching and clearing as much anew would take longer
// than unpacking a picture. From any thread.
class PixelStore {
 public:
  static std::vector<uint8_t> Take(size_t size);  // whatever was in there before
  static void GiveBack(std::vector<uint8_t> pixels);
  static void Clear();  // when nothing more is to come for a while
};
