#pragma once
#include <string>
#include <string_view>

// Fingerprints of bytes, and their forms as text.
struct Digest {
  static std::string HmacMd5(std::string_view key, std::string_view bytes);  // as lower-case hexadecimal text
  static std::string Sha1(std::string_view bytes);                           // 20 raw bytes
  static std::string Hex(std::string_view bytes);                            // lower case
  static std::string Base64(std::string_view bytes);
};
