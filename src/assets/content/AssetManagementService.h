#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <typeindex>
#include <vector>

#include "assets/content/AssetManagementUtils.h"
#include "assets/content/DLCCatalogType.h"
#include "engine/files/Resources.h"
#include "foundation/scopes/Service.h"

namespace game {
class MountedBundle;

// Assets that may have to be downloaded, by their address. Features meet them through AssetBundleHelper.
class AssetManagementService final : public Service<AssetManagementService, ServiceScopeType::ApplicationScope> {
 public:
  void Destroy() override;

  // From now on the assets of this catalogue can be found.
  void InitializeCatalog(DLCCatalogType type, std::shared_ptr<const ContentCatalogue> catalogue);
  bool IsCatalogInitialized(DLCCatalogType type) const { return _catalogues.contains(type); }
  bool AreAllCatalogsInitialized() const { return _catalogues.size() == 3; }
  Event<DLCCatalogType> OnCatalogInitialized;

  // The bundles that an asset needs; none for an address that no catalogue knows.
  std::vector<BundleLocation> GetDependencies(const std::string& address) const;
  // All bundles of all catalogues.
  std::vector<BundleLocation> GetAllBundles() const;
  // What statistics hear after a failed download: 1 if a catalogue has the group, else 0.
  int GetDownloadErrorReason(std::string_view group) const;
  // Whether the asset can be loaded without a download.
  bool IsAssetDownloaded(const std::string& address) const;

  // Loads an asset for an owner, which chooses a name for itself. The asset stays until the last owner releases it. The
  // result has an error if there is no asset.
  template <class T>
  Routine LoadAssetTask(std::string owner, std::string address, StepwiseResult<std::shared_ptr<T>> result) {
    const auto read = [address] { return std::shared_ptr<void>(Resources::Instance().Load<T>(address)); };
    StepwiseResult<std::shared_ptr<void>> loaded;
    co_await LoadAssetTask(owner, address, {typeid(T), read}, loaded);
    if (loaded.Result())
      result.SetResult(std::static_pointer_cast<T>(loaded.Result()));
    else
      result.StepwiseKilled(loaded.Error());
  }
  void ReleaseAsset(const std::string& owner, const std::string& address);

 private:
  struct Reader {
    std::type_index Type;
    std::function<std::shared_ptr<void>()> Read;
  };
  // An address that is loading or loaded.
  struct LoadAssetHandle {
    std::type_index Type;
    std::vector<std::shared_ptr<MountedBundle>> Bundles = {};  // outlive the asset, which may read more of them later
    std::shared_ptr<void> Asset = {};
    std::string Error = {};
    bool IsDone = false;
    std::set<std::string> Owners = {};
  };

  Routine LoadAssetTask(std::string owner, std::string address, Reader reader,
                        StepwiseResult<std::shared_ptr<void>> result);
  Routine Load(std::string address, Reader reader, std::shared_ptr<LoadAssetHandle> handle);
  // Unpacks the bundle when it is needed for the first time.
  Routine Mount(BundleLocation bundle, StepwiseResult<std::shared_ptr<MountedBundle>> result);
  // The worst status of these bundles. A corrupt one is deleted, so that it can be downloaded again.
  AssetManagementUtils::CachedBundleStatus EvaluateCachedBundles(const std::vector<BundleLocation>& bundles) const;

  std::map<DLCCatalogType, std::shared_ptr<const ContentCatalogue>> _catalogues;
  std::map<std::string, std::shared_ptr<LoadAssetHandle>> _loadAssetHandles;
  std::map<std::filesystem::path, std::weak_ptr<MountedBundle>> _mountedBundles;
  std::set<std::filesystem::path> _unpacking;
  std::set<std::filesystem::path> _withoutRoom;  // could not be unpacked, and count as missing until there is room
};
}  // namespace game
