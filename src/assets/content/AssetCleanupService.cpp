#include "assets/content/AssetCleanupService.h"

#include <set>

#include "assets/content/AssetManagementService.h"
#include "engine/files/Workers.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace fs = std::filesystem;
static constexpr LogTag Tag = LogTag::AssetManagement;

// Whole folders only: a bundle that is still in use keeps its older version until the new one has come.
static std::vector<fs::path> UnknownFolders() {
  std::set<std::string> known;
  for (const BundleLocation& bundle : AssetManagementService::Instance().GetAllBundles())
    known.insert(bundle.BundleName);
  if (known.empty()) {
    LogManager::LogWarning(Tag, "No catalogix locations found.");
    return {};
  }
  std::vector<fs::path> unknown;
  std::error_code error;
  for (const auto& entry : fs::directory_iterator(AssetManagementUtils::CacheFolderPath(), error))
    if (!known.contains(entry.path().filename())) unknown.push_back(entry.path());
  return unknown;
}

Routine AssetCleanupService::StartNonExistentCatalogixCleanupOperation() {
  for (const fs::path& folder : UnknownFolders()) {
    co_await OnWorker([folder] {
      std::error_code error;
      fs::remove_all(folder, error);
      LogManager::LogInfo(Tag, "Deleted old catalogix directory: {} {}", folder.string(), error.message());
    });
    co_await RealSeconds(0.1);
  }
}
}  // namespace game
