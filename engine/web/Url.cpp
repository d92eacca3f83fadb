/*
 * Splits a web address with libcurl and handles percent-encoding in both directions. Parse leaves
 * the target encoded, so Find decodes a value only when it is asked for.
 */
#include "engine/web/Url.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <glib.h>

#include <algorithm>
#include <memory>
#include <sstream>
#include <stdexcept>

Url Url::Parse(const std::string& text) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), &curl_url_cleanup);
  // The flag admits schemes that libcurl itself may not transfer, such as wss.
  if (curl_url_set(parts.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) {
    throw std::invalid_argument("this is no web address");
  }
  auto part = [&parts](CURLUPart wanted) {
    char* found = nullptr;
    if (curl_url_get(parts.get(), wanted, &found, 0) != CURLUE_OK) return std::string();
    std::string copy = found;
    curl_free(found);
    return copy;
  };
  Url url{part(CURLUPART_SCHEME), part(CURLUPART_HOST), part(CURLUPART_PORT), part(CURLUPART_PATH)};
  if (auto query = part(CURLUPART_QUERY); !query.empty()) url.target += "?" + query;
  if (url.port.empty()) url.port = url.IsSecure() ? "443" : "80";
  return url;
}

std::optional<std::string> Url::Find(std::string_view key) const {
  // Without a '?', the minimum is size - 1, so the text starts at size and is empty. "/a?x=1"
  // gives "x=1".
  std::istringstream query(target.substr(std::min(target.find('?'), target.size() - 1) + 1));
  for (std::string pair; std::getline(query, pair, '&');) {
    size_t equals = pair.find('=');
    if (equals == pair.npos || std::string_view(pair).substr(0, equals) != key) continue;
    // This must come before the unescaping, or a '+' sent as "%2B" would become a space too. The
    // length stays, so `equals` still fits.
    std::ranges::replace(pair, '+', ' ');
    int length = 0;
    std::unique_ptr<char, decltype(&curl_free)> value(
        curl_easy_unescape(nullptr, pair.c_str() + equals + 1, int(pair.size() - equals - 1), &length), &curl_free);
    if (!g_utf8_validate(value.get(), length, nullptr)) return {};
    return std::string(value.get(), size_t(length));
  }
  return {};
}

std::string Url::Escape(std::string_view text) {
  constexpr std::string_view plain = "-._~";
  std::string escaped;
  for (unsigned char c : text) {
    // The ASCII test keeps the locale out of it: "é" becomes "%C3%A9", byte by byte.
    bool isPlain = c < 0x80 && (std::isalnum(c) || plain.find(char(c)) != plain.npos);
    if (isPlain) escaped += char(c);
    else escaped += fmt::format("%{:02X}", c);
  }
  return escaped;
}
