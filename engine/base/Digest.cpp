/*
 * Computes hashes through OpenSSL and turns raw bytes into text. HmacMd5 passes its result through
 * Hex, while Sha1 leaves it raw for the caller to encode. A hash that the library fails to compute
 * ends in an exception.
 */
#include "engine/base/Digest.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

namespace {

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

}  // namespace

std::string Digest::HmacMd5(std::string_view key, std::string_view bytes) {
  std::string code(EVP_MAX_MD_SIZE, '\0');
  unsigned length = 0;
  if (!HMAC(EVP_md5(), key.data(), int(key.size()), Bytes(bytes), bytes.size(), reinterpret_cast<unsigned char*>(code.data()), &length)) {
    throw std::runtime_error("this machine's crypto library offers no HMAC-MD5");
  }
  // MD5 fills only the first 16 bytes of the buffer, so this gives 32 digits.
  return Hex(std::string_view(code).substr(0, length));
}

std::string Digest::Sha1(std::string_view bytes) {
  std::string digest(EVP_MAX_MD_SIZE, '\0');
  unsigned length = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), &length, EVP_sha1(), nullptr)) {
    throw std::runtime_error("this machine's crypto library offers no SHA-1");
  }
  digest.resize(length);
  return digest;
}

std::string Digest::Hex(std::string_view bytes) {
  std::string text;
  for (unsigned char byte : bytes) fmt::format_to(std::back_inserter(text), "{:02x}", byte);
  return text;
}

std::string Digest::Base64(std::string_view bytes) {
  // Each started group of three bytes takes four characters: 4 bytes need (4 + 2) / 3 * 4 = 8.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library adds a zero at the end
  text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Bytes(bytes), int(bytes.size())));
  return text;
}
