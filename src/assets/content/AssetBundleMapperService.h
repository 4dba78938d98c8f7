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
  // Stays until it is released.
  AssetBundleHelper& GetAssetBundleHelper(const std::string& assetBundleInfoKey, DLCCatalogType catalogType);
  void ReleaseAssetBundleHelper(const std::string& assetBundleInfoKey);

  // From the next time on that the home screen opens, the group is downloaded there, before its feature asks for it.
  void TryRegisterAssetBundleHelperForPreDownload(const std::string& dlcKey, DLCCatalogType catalogType);

  // While a scene opens: begins these downloads at home, and loads what the groups on the device have for the scene.
  // Takes a few seconds at most.
  Routine PreloadDLCs(ServiceScopeType scene);
  // Between two scenes. The groups are ready again when the next one has opened.
  void UnloadAllAssetBundles();

 private:
  void PreDownloadAssetBundles();

  std::map<std::string, std::shared_ptr<AssetBundleHelper>> _assetBundleHelpers;
  // Null for groups that need no download.
  std::map<std::string, std::shared_ptr<AssetBundleHelper>> _preDownloadAssetBundleHelpers;
};
}  // namespace game
