/*
 * Serves packed content through two mirrors that can be made to misbehave. The constructor lists
 * the files once, OuterSite writes the mirrors' addresses for the game, and Answer looks a
 * requested path up in that list. What SetMood sets holds for that mirror's answers until it is
 * set again.
 */
#include "practice/ContentHost.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/DescribeJson.h"
#include "engine/files/Files.h"
#include "game/rules/OuterSite.h"

namespace practice {

ContentHost::ContentHost(std::filesystem::path packed) : content(std::move(packed)) {
  for (const char* folder : {"configs", "bundles"}) {
    for (auto& entry : std::filesystem::recursive_directory_iterator(content / folder)) {
      // The key is the path below the content folder with forward slashes, such as
      // "configs/a.json", because Answer compares it with the end of a URL.
      if (entry.is_regular_file()) files[relative(entry.path(), content).generic_string()] = entry.path();
    }
  }
}

Json ContentHost::OuterSite(const std::string& url) const {
  ::OuterSite site;
  ReadJson(Json::Parse(Files::Read(content / "outerSite.json").value()), site);
  for (size_t mirror = 1; mirror <= moods.size(); ++mirror) {
    site.bundlesData.rootUrls.push_back(fmt::format("{}mirror{}/bundles/", url, mirror));
    site.configsData.rootUrls.push_back(fmt::format("{}mirror{}/configs/", url, mirror));
  }
  return WriteJson(site);
}

WebReply ContentHost::Answer(const std::string& path) const {
  constexpr std::string_view start = "/mirror";
  size_t slash = path.find('/', start.size());
  if (!path.starts_with(start) || slash != start.size() + 1) return {.status = 404};
  // In "/mirror2/configs/a" the slash stands at 8, '2' gives index 1 and "configs/a" is the key. A
  // '0' wraps round to a huge index, which the check of moods.size() turns into a 404.
  size_t mirror = size_t(path[start.size()] - '1');
  auto file = files.find(path.substr(slash + 1));
  if (mirror >= moods.size() || file == files.end()) return {.status = 404};

  if (moods[mirror] == Mood::Fails) return {.status = 503};
  WebReply reply{.file = std::make_shared<const MappedFile>(file->second)};
  if (moods[mirror] == Mood::Stalls) reply.stopsAfter = reply.Bytes().size() / 2;
  if (moods[mirror] == Mood::Garbles) return {.body = std::string(reply.Bytes().rbegin(), reply.Bytes().rend())};
  return reply;
}

void ContentHost::SetMood(int mirror, const std::string& name) {
  if (mirror < 1 || size_t(mirror) > moods.size()) throw std::invalid_argument("the mirrors are 1 and 2");
  moods[size_t(mirror) - 1] = ValueNamed<Mood>(name, Path{nullptr, "mirror"});
}

}  // namespace practice
