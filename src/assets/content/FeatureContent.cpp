#include "assets/content/FeatureContent.h"

#include "assets/content/AssetBundleMapperService.h"
#include "player/TimeService.h"

namespace game {
AssetBundleHelper& FeatureContent::Helper(const std::string& group) {
  return AssetBundleMapperService::Instance().GetAssetBundleHelper(group, DLCCatalogType::Feature);
}
void FeatureContent::Request(const std::string& group) {
  if (_group != group) Release();
  if (std::exchange(_group, group) == group && (_isReady || Helper(group).AreAssetsDownloading())) return;
  Download(group,
           {ServiceScopeType::MainSceneScope, ServiceScopeType::GameplayScope, ServiceScopeType::RescueGameplayScope});
}
void FeatureContent::RequestEarly(const std::string& group) {
  if (_group != group && !Helper(group).AreAssetsDownloading() && !Helper(group).IsAssetBundleDownloaded())
    Download(group, {ServiceScopeType::MainSceneScope});
}
void FeatureContent::Download(const std::string& group, std::vector<ServiceScopeType> scenes) {
  const bool isNew = !Helper(group).IsAssetBundleDownloaded();
  const auto onAnswer = [this, group, isNew, start = TimeService::Instance().CurrentTimeInSeconds()](bool isThere) {
    if (!isThere)
      return GameAnalytics::SendDLCErrorEvt(_feature, group,
                                            AssetManagementService::Instance().GetDownloadErrorReason(group));
    if (isNew && _told.insert(group).second) GameAnalytics::SendDLCDownloadEvt(_feature, group, start);
    if (_group != group || std::exchange(_isReady, true)) return;
    OnReady();
  };
  Helper(group).DownloadAssetBundle({&_owner, onAnswer}, {.Boundaries = std::move(scenes)});
}
void FeatureContent::Release() {
  const std::string group = std::exchange(_group, {});
  _isReady = false;
  if (!group.empty()) AssetBundleMapperService::Instance().ReleaseAssetBundleHelper(group);
}
}  // namespace game
