#include "practice/ContentHost.h"

#include <fmt/format.h>

#include <fstream>

#include "engine/base/Digest.h"

namespace practice {

namespace {

std::string Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

std::string HashOf(const std::string& bytes) {
  std::string hash = Digest::Base64(Digest::Sha1(bytes));
  return hash.substr(0, hash.find('='));
}

// Another set of bundles is another version.
int VersionOf(const std::string& assetsMap) {
  std::string digest = Digest::Sha1(assetsMap);
  return 1 + (static_cast<unsigned char>(digest[0]) << 16 | static_cast<unsigned char>(digest[1]) << 8 |
              static_cast<unsigned char>(digest[2]));
}

}  // namespace

void ContentHost::Look() {
  files.clear();
  if (!exists(packed)) return;
  for (auto& entry : std::filesystem::recursive_directory_iterator(packed)) {
    if (entry.is_regular_file()) files[relative(entry.path(), packed).generic_string()] = entry.path();
  }
}

Json ContentHost::OuterSite(const std::string& url) {
  Look();
  Json::Array bundleRoots, configRoots, items;
  for (size_t mirror = 1; mirror <= moods.size(); ++mirror) {
    bundleRoots.push_back(fmt::format("{}mirror{}/bundles/", url, mirror));
    configRoots.push_back(fmt::format("{}mirror{}/configs/", url, mirror));
  }
  constexpr std::string_view configs = "configs/";
  for (auto& [name, file] : files) {
    if (!name.starts_with(configs)) continue;
    std::string bytes = Read(file);
    Json::Object item;
    item["name"] = name.substr(configs.size());
    item["hash"] = HashOf(bytes);
    item["size"] = bytes.size();
    items.push_back(std::move(item));
  }
  Json::Object bundlesData, configsData, outerSite;
  auto assetsMap = files.find("bundles/android/boot/assetsmap.ubndl");
  bundlesData["bundlesVersion"] = assetsMap == files.end() ? 0 : VersionOf(Read(assetsMap->second));
  bundlesData["rootUrls"] = std::move(bundleRoots);
  configsData["rootUrls"] = std::move(configRoots);
  configsData["mainName"] = "configs.db";
  configsData["items"] = std::move(items);
  outerSite["bundlesData"] = std::move(bundlesData);
  outerSite["configsData"] = std::move(configsData);
  return outerSite;
}

WebReply ContentHost::Answer(const std::string& path) const {
  constexpr std::string_view start = "/mirror";
  size_t slash = path.find('/', start.size());
  if (!path.starts_with(start) || slash != start.size() + 1) return {.status = 404};
  size_t mirror = size_t(path[start.size()] - '1');
  auto file = files.find(path.substr(slash + 1));
  if (mirror >= moods.size() || file == files.end()) return {.status = 404};

  WebReply reply{.body = Read(file->second)};
  if (moods[mirror] == Mood::Fails) return {.status = 503};
  if (moods[mirror] == Mood::Stalls) reply.stopsAfter = reply.body.size() / 2;
  if (moods[mirror] == Mood::Garbles) std::reverse(reply.body.begin(), reply.body.end());
  return reply;
}

void ContentHost::SetMood(int mirror, const std::string& name) {
  if (mirror < 1 || size_t(mirror) > moods.size()) throw std::invalid_argument("the mirrors are 1 and 2");
  moods[size_t(mirror) - 1] = ValueNamed<Mood>(name, Path{nullptr, "mirror"});
}

}  // namespace practice
