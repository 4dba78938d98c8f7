/*
 * Answers which bundles an address needs and loads assets out of them. LoadAssetTask keeps one
 * handle for each address, with its owners, and starts Load for a new one. Load checks the cached
 * files, has Mount unpack and register their folders, and then lets the reader fetch the asset.
 * The handle holds the mounted bundles, so their content can be found until the last owner has
 * called ReleaseAsset. Failed loads leave the map, and damaged files are cleared so that a later
 * try can begin anew.
 */
#include "assets/content/AssetManagementService.h"

#include <algorithm>

#include "assets/content/AssetManagementUtils.h"
#include "engine/device/CrashReporter.h"
#include "engine/files/AddedContent.h"
#include "engine/files/Workers.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextParts.h"

namespace game {
using Status = AssetManagementUtils::CachedBundleStatus;

// The content of a downloaded bundle is found as long as somebody holds this.
class MountedBundle {
 public:
  // There may be only one of these for a folder at a time, because the destructor removes every
  // equal entry. Mount sees to that.
  explicit MountedBundle(std::filesystem::path folder) : _folder(std::move(folder)) {
    AddedContent::Instance().Folders.push_back(_folder);
  }
  ~MountedBundle() {
    // Find can give null, so a bundle may outlive the list of folders.
    if (auto* added = AddedContent::Find()) std::erase(added->Folders, _folder);
  }

 private:
  const std::filesystem::path _folder;
};

void AssetManagementService::Destroy() {
  // A worker may still be writing into one of them.
  if (!_unpacking.empty()) Workers::Instance().WaitUntilIdle();  // the next service may want the same folders
}

void AssetManagementService::InitializeCatalog(DLCCatalogType type, std::shared_ptr<const ContentCatalogue> catalogue) {
  _catalogues[type] = std::move(catalogue);
  // Announced after the catalogue is stored, so that listeners can already look things up in it.
  OnCatalogInitialized(type);
}

// The first catalogue that knows the address answers alone, and the results are not merged. Empty
// means that none knows it.
std::vector<BundleLocation> AssetManagementService::GetDependencies(const std::string& address) const {
  for (const auto& [type, catalogue] : _catalogues)
    if (auto found = catalogue->Locate(address); !found.empty()) return found;
  return {};
}
std::vector<BundleLocation> AssetManagementService::GetAllBundles() const {
  std::vector<BundleLocation> all;
  for (const auto& [type, catalogue] : _catalogues) std::ranges::copy(catalogue->Bundles, std::back_inserter(all));
  return all;
}
// Gives 1 if the key of some bundle begins with the group in lower case, and 0 if none does.
int AssetManagementService::GetDownloadErrorReason(std::string_view group) const {
  const std::string beginning = ToLowerCase(group);
  return std::ranges::any_of(GetAllBundles(),
                             [&](const auto& bundle) { return bundle.PrimaryKey.starts_with(beginning); });
}
// An unknown address counts as not downloaded. Asking also clears corrupt bundles, since
// EvaluateCachedBundles does so.
bool AssetManagementService::IsAssetDownloaded(const std::string& address) const {
  const auto bundles = GetDependencies(address);
  return !bundles.empty() && EvaluateCachedBundles(bundles) == Status::Valid;
}

AssetManagementUtils::CachedBundleStatus AssetManagementService::EvaluateCachedBundles(
    const std::vector<BundleLocation>& bundles) const {
  // std::max compares the statuses by their order in the enum, so they must be declared from best
  // to worst.
  Status worst = Status::Valid;
  for (const BundleLocation& bundle : bundles) {
    if (!bundle.IsRemote()) continue;
    // The download is whole, but could not be unpacked for lack of space. It counts as missing
    // only while space is still short.
    const bool hasNoRoom = _withoutRoom.contains(AssetManagementUtils::GetUnpackedPath(bundle)) &&
                           !AssetManagementUtils::IsThereEnoughMemoryToDownload();
    const Status status = hasNoRoom ? Status::Missing : AssetManagementUtils::GetCachedBundleStatus(bundle);
    worst = std::max(worst, status);
    if (status != Status::Corrupt) continue;
    LogManager::LogError(LogTag::AssetManagement,
                         "Corrupt cached bundle detected (size mismatch), clearing for re-download: {}",
                         bundle.BundleName);
    CrashReporter::Instance().LogEvent("CorruptBundleCleared", {{"bundle", bundle.BundleName}});
    AssetManagementUtils::ClearCachedBundle(bundle);
  }
  return worst;
}

Routine AssetManagementService::LoadAssetTask(std::string owner, std::string address, Reader reader,
                                              StepwiseResult<std::shared_ptr<void>> result) {
  std::shared_ptr<LoadAssetHandle> handle = _loadAssetHandles[address];
  const bool isNew = !handle;
  // The lookup above has already made an empty entry for a new address, which is filled here.
  if (isNew) handle = _loadAssetHandles[address] = std::make_shared<LoadAssetHandle>(reader.Type);
  // Whoever asks for another type is refused before becoming an owner, so the handle of the others
  // isn't affected.
  if (handle->Type != reader.Type) {
    result.StepwiseKilled(address + " was loaded as something else");
    co_return;
  }
  handle->Owners.insert(owner);
  // The load is a task of its own, because others may still wait for it when this owner does not any more.
  if (isNew) ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, Load(address, reader, handle));
  while (!handle->IsDone) co_await NextFrame();
  // Waiting ends for everyone at once, but an owner that was released meanwhile gets an error
  // instead of the asset.
  if (!handle->Asset)
    result.StepwiseKilled(handle->Error);
  else if (!handle->Owners.contains(owner))
    result.StepwiseKilled(address + " was released while it was loaded");
  else
    result.SetResult(handle->Asset);
}

// Files of an unpacked bundle may have been lost while its download is whole. Without its folder, the next try unpacks
// it anew.
static void DeleteUnpacked(const std::vector<BundleLocation>& bundles) {
  // Folders in this list are mounted for other assets, so they are not deleted.
  const auto& used = AddedContent::Instance().Folders;
  for (const BundleLocation& bundle : bundles) {
    const std::filesystem::path folder = AssetManagementUtils::GetUnpackedPath(bundle);
    std::error_code ignored;
    if (bundle.IsRemote() && std::ranges::find(used, folder) == used.end())
      std::filesystem::remove_all(folder, ignored);
  }
}

Routine AssetManagementService::Load(std::string address, Reader reader, std::shared_ptr<LoadAssetHandle> handle) {
  const auto bundles = GetDependencies(address);
  const Status status = EvaluateCachedBundles(bundles);
  if (status == Status::Corrupt)
    handle->Error = "Aborting load of '" + address + "': backing bundle was corrupt and cleared.";
  else if (bundles.empty() || status == Status::Missing)
    handle->Error = "Loading asset failed. Error: " + address + " is not downloaded";
  for (const BundleLocation& bundle : bundles) {
    // Shipped bundles need no mounting. After the first error the rest are skipped.
    if (!bundle.IsRemote() || !handle->Error.empty()) continue;
    StepwiseResult<std::shared_ptr<MountedBundle>> mounted;
    co_await Mount(bundle, mounted);
    if (mounted.Result())
      handle->Bundles.push_back(mounted.Result());
    else
      handle->Error = "Loading asset failed. Error: " + bundle.BundleName + " cannot be unpacked";
  }
  // Read only after all bundles are mounted, because the asset may need content from several of
  // them.
  if (handle->Error.empty()) handle->Asset = reader.Read();
  if (!handle->Asset) {
    if (handle->Error.empty()) {
      handle->Error = "Loading asset failed. Error: nothing at " + address;
      // Must come before DeleteUnpacked: letting go of the bundles takes their folders off the
      // list of used ones, unless another asset holds them.
      handle->Bundles.clear();
      DeleteUnpacked(bundles);
    }
    LogManager::LogError(LogTag::AssetManagement, "{}", handle->Error);
    CrashReporter::Instance().LogEvent("AssetLoadFail", {{"error", handle->Error}});
    // The address may have been released and requested again during this load. Then the map holds
    // a newer handle, which must stay.
    if (const auto found = _loadAssetHandles.find(address); found != _loadAssetHandles.end() && found->second == handle)
      _loadAssetHandles.erase(found);  // so that the next load tries again
  }
  // Set last, because the waiting tasks read the asset and the error as soon as they see it.
  handle->IsDone = true;
}

Routine AssetManagementService::Mount(BundleLocation bundle, StepwiseResult<std::shared_ptr<MountedBundle>> result) {
  const std::filesystem::path folder = AssetManagementUtils::GetUnpackedPath(bundle);
  while (_unpacking.contains(folder)) co_await NextFrame();
  // The wait above comes first, since a folder that is still being unpacked exists already but
  // isn't complete. The map holds weak pointers, so it doesn't keep a bundle mounted by itself.
  if (auto known = _mountedBundles[folder].lock()) {
    result.SetResult(known);
    co_return;
  }
  // A folder that was unpacked earlier is used again as it is.
  if (!std::filesystem::exists(folder)) {
    _unpacking.insert(folder);
    co_await OnWorker(
        [file = AssetManagementUtils::GetCachePath(bundle), folder] { AssetManagementUtils::Unpack(file, folder); });
    _unpacking.erase(folder);
  }
  // Whether the folder exists is the only sign of success that is looked at here.
  if (std::filesystem::exists(folder)) {
    const auto mounted = std::make_shared<MountedBundle>(folder);
    _mountedBundles[folder] = mounted;
    result.SetResult(mounted);
  } else if (!AssetManagementUtils::IsThereEnoughMemoryToDownload()) {
    // The download itself is kept. EvaluateCachedBundles reads this mark and reports the bundle as
    // missing while space is short.
    _withoutRoom.insert(folder);
  } else {
    AssetManagementUtils::ClearCachedBundle(bundle);  // it has the right size, but cannot be unpacked
  }
}

// One release is enough for an owner that has loaded the address several times. Releasing an
// unknown address does nothing.
void AssetManagementService::ReleaseAsset(const std::string& owner, const std::string& address) {
  const auto found = _loadAssetHandles.find(address);
  if (found == _loadAssetHandles.end()) return;
  found->second->Owners.erase(owner);
  // A load that is still running holds the handle too, so it can finish. The next request starts a
  // new one.
  if (found->second->Owners.empty()) _loadAssetHandles.erase(found);
}
}  // namespace game
