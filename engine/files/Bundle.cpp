/*
 * Packs assets into one string and finds them again by name without copying their bytes. Both ways
 * to open a bundle set `bytes`, to a mapped file or to the string in `memory`, and then run
 * ReadList. What Find returns points into those bytes, so it is valid only while the bundle lives.
 */
#include "engine/files/Bundle.h"

#include <charconv>
#include <stdexcept>

#include "engine/base/Digest.h"

static constexpr std::string_view Head = "BUNDLE 1\n";

std::string Bundle::Write(const std::vector<Asset>& assets) {
  std::string bytes(Head);
  for (auto& asset : assets) bytes += std::to_string(asset.bytes.size()) + " " + asset.name + "\n";
  bytes += "\n";
  for (auto& asset : assets) bytes += asset.bytes;
  return bytes;
}

std::string Bundle::HashOf(std::string_view file) { return Digest::Hex(Digest::Sha1(file)).substr(0, 32); }

std::string Bundle::Hash() const {
  std::string hash = HashOf(bytes);
  if (file) file->PutAway(bytes);
  return hash;
}

std::unique_ptr<const Bundle> Bundle::Open(const std::filesystem::path& path) {
  std::unique_ptr<Bundle> bundle(new Bundle);
  bundle->file = std::make_unique<const MappedFile>(path);
  bundle->bytes = bundle->file->Bytes();
  bundle->ReadList();
  return bundle;
}

Bundle::Bundle(std::string file) : memory(std::move(file)), bytes(memory) { ReadList(); }

void Bundle::ReadList() {
  std::string_view all = bytes;
  if (!all.starts_with(Head)) throw std::runtime_error("this is no bundle");
  std::vector<size_t> sizes;
  size_t at = Head.size();
  for (;;) {
    size_t end = all.find('\n', at);
    if (end == all.npos) throw std::runtime_error("the list of a bundle has no end");
    if (end == at) break;
    std::string_view line = all.substr(at, end - at);
    size_t size = 0;
    auto [rest, error] = std::from_chars(line.data(), line.data() + line.size(), size);
    if (error != std::errc() || rest == line.data() + line.size() || *rest != ' ')
      throw std::runtime_error("a bundle lists \"" + std::string(line) + "\"");
    sizes.push_back(size);
    names.emplace_back(rest + 1, line.data() + line.size());
    at = end + 1;
  }
  // Past the empty line. After "BUNDLE 1\n3 a\n2 b\n\n" the bytes begin at 18, so a lies at 18 and
  // b at 21.
  ++at;
  // A second loop, because the keys of `places` point into the strings of `names`, which could
  // move while that list still grows. Of two equal names the later one is found.
  for (size_t i = 0; i < names.size(); ++i) {
    // Compared by subtraction, since at + sizes[i] could overflow with a huge listed size.
    if (sizes[i] > all.size() - at) throw std::runtime_error("a bundle ends within " + names[i]);
    places[names[i]] = all.substr(at, sizes[i]);
    at += sizes[i];
  }
}

std::string_view Bundle::Find(std::string_view name) const {
  auto found = places.find(name);
  return found == places.end() ? std::string_view() : found->second;
}

void Bundle::PutAway(std::string_view name) const {
  if (file) file->PutAway(Find(name));
}
