/*
 * Stores bundles on disk, one folder per name and hash, and checks their digest before use. Keep
 * takes a new bundle from memory or from a draft file, compares digests and moves a draft to its
 * final name. Open later returns the bundle from there, or null if it is absent or was damaged and
 * removed, so that it can be fetched again.
 */
#include "game/assets/BundleCache.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/files/AppFolders.h"
#include "engine/files/FileName.h"
#include "engine/files/Files.h"

namespace {

std::filesystem::path FileOf(const std::string& name, const std::string& hash) {
  std::string head = BundleCache::HeadOf(name);
  // Both become folders in the path, so each must be a plain name.
  if (!IsPlainFileName(head) || !IsPlainFileName(hash)) throw std::runtime_error("no name for a bundle: " + name);
  return BundleCache::Folder() / head / hash / "data";
}

// Only the asset map needs one: all others have their digest for a name.
std::filesystem::path DigestBeside(const std::filesystem::path& file) { return file.parent_path() / "digest"; }

}  // namespace

std::filesystem::path BundleCache::Folder() { return AppFolders::Cache() / "bundles"; }

std::string BundleCache::HeadOf(const std::string& name) {
  // Without a slash rfind gives npos, and npos + 1 is 0, so the whole name stays.
  // "maps/city.v2.bundle" ends up as "city.v2".
  std::string file = name.substr(name.rfind('/') + 1);
  return file.substr(0, file.rfind('.'));
}

// Version 26 gives 24 zeros and 0000001a; the zeros are how IsDigest tells versions from digests.
std::string BundleCache::HashOfVersion(int version) { return fmt::format("{:024}{:08x}", 0, uint32_t(version)); }
bool BundleCache::IsDigest(const std::string& hash) { return !hash.starts_with(std::string(24, '0')); }

std::shared_ptr<const Bundle> BundleCache::Open(const std::string& name, const std::string& hash) {
  try {
    auto file = FileOf(name, hash);
    if (!exists(file)) return nullptr;
    auto bundle = Bundle::Open(file);
    if (bundle->Hash() == (IsDigest(hash) ? hash : Files::Read(DigestBeside(file)))) return bundle;
  } catch (const std::exception&) {
  }
  Log::Warning("The cached bundle {} is damaged and fetched anew", name);
  Remove(name, hash);
  return nullptr;
}

std::filesystem::path BundleCache::DraftOf(const std::string& name, const std::string& hash) { return FileOf(name, hash) += ".new"; }

std::shared_ptr<const Bundle> BundleCache::Keep(const std::string& name, const std::string& hash, std::string bytes) {
  bool isInFile = bytes.empty();
  auto bundle = isInFile ? Bundle::Open(DraftOf(name, hash)) : std::make_unique<const Bundle>(std::move(bytes));
  std::string digest = bundle->Hash();
  if (IsDigest(hash) && digest != hash) throw std::runtime_error("the bundle has another digest than the asset map says");
  auto file = FileOf(name, hash);
  std::error_code refusal;  // by the disk: then it is fetched again at the next start
  // The digest is written first, so a file does not get its final name without one to check
  // against. If a step fails, the draft stays and the bundle is still returned.
  if (isInFile && (IsDigest(hash) || Files::TryWrite(DigestBeside(file), digest))) rename(DraftOf(name, hash), file, refusal);
  return bundle;
}

bool BundleCache::Remove(const std::string& name, const std::string& hash) {
  std::error_code error;
  // On an error remove_all returns the largest number, so the count alone would look like success.
  return remove_all(FileOf(name, hash).parent_path(), error) > 0 && !error;
}
