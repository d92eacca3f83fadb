#include "engine/files/Bundle.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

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

std::unique_ptr<const Bundle> Bundle::Open(const std::filesystem::path& path) {
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) throw std::runtime_error("can't read " + path.string());
  struct stat about {};
  size_t size = fstat(file, &about) == 0 ? size_t(about.st_size) : 0;
  void* start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
  close(file);
  if (start == MAP_FAILED) throw std::runtime_error("can't read " + path.string());

  std::unique_ptr<Bundle> bundle(new Bundle);
  bundle->holder = std::shared_ptr<const void>(start, [start, size](const void*) { munmap(start, size); });
  bundle->bytes = {static_cast<const char*>(start), size};
  bundle->isInFile = true;
  bundle->ReadList();
  return bundle;
}

Bundle::Bundle(std::string file) {
  auto kept = std::make_shared<const std::string>(std::move(file));
  bytes = *kept;
  holder = std::move(kept);
  ReadList();
}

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
  ++at;
  for (size_t i = 0; i < names.size(); ++i) {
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
  if (!isInFile) return;
  static const auto page = uintptr_t(sysconf(_SC_PAGESIZE));
  std::string_view asset = Find(name);
  auto start = reinterpret_cast<uintptr_t>(asset.data());
  uintptr_t first = (start + page - 1) / page * page, end = (start + asset.size()) / page * page;
  if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_DONTNEED);
}
