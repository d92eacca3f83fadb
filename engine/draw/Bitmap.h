#pragma once
#include <span>

#include "engine/draw/Color.h"

// Pixels in memory: red, green, blue, alpha, the colours multiplied by alpha, the top row first.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  static Bitmap Filled(int width, int height, Color color);
  // PNG or JPEG. Throws std::runtime_error with the reason; can run on any thread.
  static Bitmap Decode(std::span<const uint8_t> file);
  static Bitmap Load(const std::string& path);

  std::vector<uint8_t> EncodePng() const;
  void SavePng(const std::string& path) const;

  Color At(int x, int y) const;  // from the upper left corner
};
