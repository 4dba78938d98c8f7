#pragma once
#include <map>
#include <memory>
#include <string>

#include "assets/content/AssetBundleHelper.h"

namespace game {
// The groups of downloaded assets, by their names. All who need a group share one helper:
//   auto& hunt = AssetBundleMapperService::Instance().GetAssetBundleHelper(event.DlcKey, DLCCatalogType::Feature);
class AssetBundleMapperService final : public Service<AssetBundleMapperService, ServiceScopeType::ApplicationScope> {
 public:
  // The helper exists until it is released.
  AssetBundleHelper& GetAssetBundleHelper(const std::string& assetBundleInfoKey, DLCCatalogType catalogType);
  void ReleaseAssetBundleHelper(const std::string& assetBundleInfoKey);

  // Registers a group that its feature will need later. The next time that the home screen opens, its download begins.
  void TryRegisterAssetBundleHelperForPreDownload(const std::string& dlcKey, DLCCatalogType catalogType);

  // Called while a scene opens. Loads what the groups on the device have for it, which takes a few seconds at most. For
  // the home screen, also begins the downloads that were registered above.
  Routine PreloadDLCs(ServiceScopeType scene);
  // Called between two scenes. The groups are ready again when the next one has opened.
  void UnloadAllAssetBundles();

 private:
  void PreDownloadAssetBundles();

  std::map<std::string, std::shared_ptr<AssetBundleHelper>> _assetBundleHelpers;
  // Null for groups that need no download.
  std::map<std::string, std::shared_ptr<AssetBundleHelper>> _preDownloadAssetBundleHelpers;
};
}  // namespace game
