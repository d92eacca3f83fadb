#pragma once
#include <array>
#include <filesystem>
#include <map>

#include "engine/base/Describe.h"
#include "practice/Web.h"

namespace practice {

// The hosts of the game's content: two mirrors of the packed "configs" and "bundles". A mirror can be told to fail, to stall
// in the middle of a file, or to send wrong bytes.
class ContentHost {
 public:
  enum class Mood { Well, Fails, Stalls, Garbles };

  explicit ContentHost(std::filesystem::path content);

  // Where the content lies, as the game's profile tells it.
  Json OuterSite(const std::string& url) const;
  WebReply Answer(const std::string& path) const;

  void SetMood(int mirror, const std::string& name);  // mirrors count from 1

 private:
  std::filesystem::path content;
  std::map<std::string, std::filesystem::path, std::less<>> files;  // only these are served, whatever a path says
  std::array<Mood, 2> moods{};
};

constexpr auto NamesOf(ContentHost::Mood) {
  using enum ContentHost::Mood;
  return Names<ContentHost::Mood>({{"well", Well}, {"fail", Fails}, {"stall", Stalls}, {"garble", Garbles}});
}

}  // namespace practice
