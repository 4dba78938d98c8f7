/*
 * Downloads the item hunt's asset bundle, and raises OnReady when it can be used. Request marks
 * the content as wanted, a good answer makes it ready, and Release clears both marks. RequestEarly
 * downloads without wanting, so its answer alone does not raise OnReady.
 */
#include "events/itemhunt/ItemHuntContent.h"

#include "analytics/DownloadRecords.h"
#include "assets/content/AssetBundleMapperService.h"
#include "player/TimeService.h"

namespace game {
static const std::string Key = "ItemHunt";

AssetBundleHelper& ItemHuntContent::Group() {
  return AssetBundleMapperService::Instance().GetAssetBundleHelper(Key, DLCCatalogType::Feature);
}
void ItemHuntContent::Request() {
  // The first request goes on to Download even if an early one is running. A repeated one does so
  // only if the content is neither ready nor on its way, as after a failure.
  if (std::exchange(_isWanted, true) && (_isReady || Group().AreAssetsDownloading())) return;
  Download({ServiceScopeType::MainSceneScope, ServiceScopeType::GameplayScope, ServiceScopeType::RescueGameplayScope});
}
void ItemHuntContent::RequestEarly() {
  if (!_isWanted && !Group().AreAssetsDownloading() && !Group().IsAssetBundleDownloaded())
    Download({ServiceScopeType::MainSceneScope});
}
void ItemHuntContent::Download(std::vector<ServiceScopeType> scenes) {
  const bool isNew = !Group().IsAssetBundleDownloaded();
  const auto onAnswer = [this, isNew, start = TimeService::Instance().CurrentTimeInSeconds()](bool isThere) {
    if (!isThere)
      return GameAnalytics::SendDLCErrorEvt(DownloadedFeature::ItemHunt, Key,
                                            AssetManagementService::Instance().GetDownloadErrorReason(Key));
    if (isNew && !std::exchange(_wasDownloadTold, true))
      GameAnalytics::SendDLCDownloadEvt(DownloadedFeature::ItemHunt, Key, start);
    // Drops an answer that comes after Release, and a second one when two downloads overlap.
    if (!_isWanted || std::exchange(_isReady, true)) return;
    OnReady();
  };
  Group().DownloadAssetBundle({this, onAnswer}, {.Boundaries = std::move(scenes)});
}
void ItemHuntContent::Release() {
  if (!std::exchange(_isWanted, false)) return;
  _isReady = false;
  AssetBundleMapperService::Instance().ReleaseAssetBundleHelper(Key);
}
}  // namespace game
