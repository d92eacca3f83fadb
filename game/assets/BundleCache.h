#pragma once
#include <filesystem>
#include <memory>
#include <string>

#include "engine/files/Bundle.h"

// Downloaded bundles on this device. "entity/building.ubndl" in the version 12ab... lies in building/12ab.../. A version is the
// digest of the file, so that nothing is kept or used that has changed on its way; the asset map alone, which tells the digests,
// is known by the number of its version.
struct BundleCache {
  static std::filesystem::path Folder();
  static std::string HeadOf(const std::string& name);  // "building"

  static std::string HashOfVersion(int version);
  static bool IsDigest(const std::string& hash);

  // These two may run beside the game.
  static std::shared_ptr<const Bundle> Open(const std::string& name, const std::string& hash);  // null if it isn't there whole
  // Takes what was downloaded to its draft, or into memory if the disk refused it. Throws if it isn't that version.
  static std::shared_ptr<const Bundle> Keep(const std::string& name, const std::string& hash, std::string bytes);
  static std::filesystem::path DraftOf(const std::string& name, const std::string& hash);

  static bool Remove(const std::string& name, const std::string& hash);  // false if it wasn't there
};
