#pragma once
#include <string>

// The path of an asset. Those written in the code can be named again at any time, so what is cached under them stays for the
// whole run; of the computed ones there is no end, and keeping all their assets would only fill the memory.
class AssetPath {
 public:
  AssetPath(const char* literal) : text(literal), isFixed(true) {}
  AssetPath(std::string computed) : text(std::move(computed)) {}

  const std::string& Text() const { return text; }
  bool IsFixed() const { return isFixed; }

 private:
  std::string text;
  bool isFixed = false;
};
