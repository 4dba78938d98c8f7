#include "assets/content/FeatureContent.h"

#include "assets/content/AssetBundleMapperService.h"

namespace game {
void FeatureContent::Request(const std::string& group) {
  if (_group != group) Release();
  if (std::exchange(_group, group) == group && (_isReady || _downloads.Group(group).AreAssetsDownloading())) return;
  Download(group,
           {ServiceScopeType::MainSceneScope, ServiceScopeType::GameplayScope, ServiceScopeType::RescueGameplayScope});
}
void FeatureContent::RequestEarly(const std::string& group) {
  const auto& assets = AssetManagementService::Instance();
  if (group.empty() || group == _group || !assets.IsCatalogInitialized(DLCCatalogType::Feature) ||
      assets.IsAssetDownloaded(group))
    return;
  if (!_downloads.Group(group).AreAssetsDownloading()) Download(group, {ServiceScopeType::MainSceneScope});
}
void FeatureContent::Download(const std::string& group, std::vector<ServiceScopeType> scenes) {
  const auto onReady = [this, group] {
    // It has come early. Nobody loads its assets yet, so the next scene need not make it ready.
    if (_group != group) return AssetBundleMapperService::Instance().ReleaseAssetBundleHelper(group);
    if (!std::exchange(_isReady, true)) OnReady();
  };
  _downloads.Download(group, std::move(scenes), {&_owner, onReady});
}
void FeatureContent::Release() {
  const std::string group = std::exchange(_group, {});
  _isReady = false;
  if (!group.empty()) AssetBundleMapperService::Instance().ReleaseAssetBundleHelper(group);
}
}  // namespace game
