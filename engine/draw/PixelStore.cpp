/*
 * Keeps a few large pixel buffers for reuse, so that not every picture needs new memory. The lock
 * guards the list, so threads may share it.
 */
#include "engine/draw/PixelStore.h"

#include <mutex>

namespace {

constexpr size_t mostKept = 4;
constexpr size_t usualSize = 640 * 640 * 4;  // most pages are as large or smaller, so that the room of one fits the next

std::mutex lock;
auto& kept = *new std::vector<std::vector<uint8_t>>;

}  // namespace

std::vector<uint8_t> PixelStore::Take(size_t size) {
  std::vector<uint8_t> pixels;
  constexpr size_t leastWorth = 256 << 10;
  if (size < leastWorth) {
    pixels.resize(size);
    return pixels;
  }
  {
    std::lock_guard guard(lock);
    auto fitting = std::ranges::find_if(kept, [size](auto& one) { return one.capacity() >= size; });
    if (fitting != kept.end()) {
      pixels = std::move(*fitting);
      kept.erase(fitting);
    }
  }
  pixels.reserve(std::max(size, usualSize));
  // A reused buffer still has old pixels in it, so the caller must fill all of it.
  pixels.resize(size);
  return pixels;
}

void PixelStore::GiveBack(std::vector<uint8_t> pixels) {
  std::lock_guard guard(lock);
  // Larger buffers are freed instead, so what is kept stays at 4 times 1,638,400 bytes or less.
  if (pixels.capacity() == usualSize && kept.size() < mostKept) kept.push_back(std::move(pixels));
}

void PixelStore::Clear() {
  std::lock_guard guard(lock);
  kept.clear();
}
