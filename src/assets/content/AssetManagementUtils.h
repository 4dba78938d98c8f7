#pragma once
#include <cstdint>
#include <filesystem>
#include <string>

#include "assets/content/ContentCatalogue.h"

namespace game {
// The folder where downloaded bundles are kept: CacheFolder/<name of the bundle>/<hash>, which holds the file as it
// came ("__data") and, once it was needed, what was in it ("content").
class AssetManagementUtils {
 public:
  enum class CachedBundleStatus { Valid, Missing, Corrupt };  // the worst one last
  static constexpr int64_t MinimumRequiredMemoryMbToDownload = 512;

  static int64_t FreeMegabytes();  // on the disk
  static bool IsThereEnoughMemoryToDownload() { return FreeMegabytes() > MinimumRequiredMemoryMbToDownload; }

  static std::filesystem::path CacheFolderPath();
  static std::filesystem::path GetCacheDirectory(const BundleLocation& bundle);
  static std::filesystem::path GetCachePath(const BundleLocation& bundle) {
    return GetCacheDirectory(bundle) / "__data";
  }
  static std::filesystem::path GetUnpackedPath(const BundleLocation& bundle) {
    return GetCacheDirectory(bundle) / "content";
  }
  static CachedBundleStatus GetCachedBundleStatus(const BundleLocation& bundle);
  static bool IsHere(const BundleLocation& bundle) {
    return !bundle.IsRemote() || GetCachedBundleStatus(bundle) == CachedBundleStatus::Valid;
  }
  // Deletes this version of the bundle.
  static void ClearCachedBundle(const BundleLocation& bundle);

  // Runs on a worker. The folder appears only when all is in it. Returns false, with a line in the log, if that fails.
  static bool Unpack(const std::filesystem::path& bundle, const std::filesystem::path& folder);
};
}  // namespace game
