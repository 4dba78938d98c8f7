/*
 * Finds cached bundle folders that are out of use and deletes them. The cache has a folder for
 * each bundle name, with one folder for each version in it. The slow cleanup compares these with
 * the catalogues, first by version and then by name, and removes what it found on a worker.
 * DeleteGroups goes the other way: it starts from group names and clears their bundles unless
 * something else needs them.
 */
#include "assets/content/AssetCleanupService.h"

#include "assets/content/AssetDownloadService.h"
#include "assets/content/AssetManagementService.h"
#include "engine/files/Workers.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace fs = std::filesystem;
static constexpr LogTag Tag = LogTag::AssetManagement;

// When this version of a bundle has come, in whole or in part.
static fs::file_time_type ArrivalOf(const fs::path& version) {
  // A version without its data file, such as one that is still being downloaded, is dated by its
  // folder. If that fails too, the standard library gives the earliest time, so it counts as the
  // oldest.
  std::error_code error;
  const auto time = fs::last_write_time(version / "__data", error);
  return error ? fs::last_write_time(version, error) : time;
}
static std::vector<fs::path> UnknownFolders() {
  std::set<std::string> known;
  std::vector<fs::path> unknown;
  std::error_code error;
  for (const BundleLocation& bundle : AssetManagementService::Instance().GetAllBundles()) {
    known.insert(bundle.BundleName);
    const fs::path version = AssetManagementUtils::GetCacheDirectory(bundle);
    // Until the current version is here, the others stay.
    if (!fs::exists(AssetManagementUtils::GetCachePath(bundle), error)) continue;
    // A version that came later belongs to a newer catalogue.
    for (const auto& other : fs::directory_iterator(version.parent_path(), error))
      if (other.path() != version && ArrivalOf(other.path()) < ArrivalOf(version)) unknown.push_back(other.path());
  }
  // With no known names, every folder in the cache would count as unknown and be deleted.
  if (known.empty()) {
    LogManager::LogWarning(Tag, "No catalogix locations found.");
    return {};
  }
  for (const auto& entry : fs::directory_iterator(AssetManagementUtils::CacheFolderPath(), error))
    if (!known.contains(entry.path().filename())) unknown.push_back(entry.path());
  return unknown;
}

Routine AssetCleanupService::StartNonExistentCatalogixCleanupOperation() {
  // The list is made once, before the first deletion. The pause after each folder spreads the
  // work.
  for (const fs::path& folder : UnknownFolders()) {
    co_await OnWorker([folder] {
      std::error_code error;
      fs::remove_all(folder, error);
      LogManager::LogInfo(Tag, "Deleted old catalogix directory: {} {}", folder.string(), error.message());
    });
    co_await RealSeconds(0.1);
  }
}

void AssetCleanupService::DeleteGroups(std::string_view family, const std::set<std::string>& groups) {
  const auto& assets = AssetManagementService::Instance();
  if (!assets.AreAllCatalogsInitialized()) return;
  // Bundles that another bundle depends on. The list is complete only with all catalogues, hence
  // the check above.
  std::set<std::string> shared;
  for (const BundleLocation& bundle : assets.GetAllBundles())
    shared.insert(bundle.Dependencies.begin(), bundle.Dependencies.end());
  for (const std::string& group : groups)
    for (const BundleLocation& bundle : assets.GetDependencies(group)) {
      // The dependencies of a group can include bundles of another family, so the beginning of the
      // key is checked for each bundle, not for the group.
      std::error_code error;
      if (!bundle.PrimaryKey.starts_with(family) || shared.contains(bundle.BundleName) ||
          AssetDownloadService::Instance().IsDownloading(bundle) ||
          !fs::exists(AssetManagementUtils::GetCacheDirectory(bundle), error))
        continue;
      LogManager::LogInfo(Tag, "Deleting the dlc of the past: {}", bundle.BundleName);
      AssetManagementUtils::ClearCachedBundle(bundle);
    }
}
}  // namespace game
