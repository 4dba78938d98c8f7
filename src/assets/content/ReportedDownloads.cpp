#include "assets/content/ReportedDownloads.h"

#include "assets/content/AssetBundleMapperService.h"
#include "player/TimeService.h"
#include "system/DeviceUtils.h"

namespace game {
AssetBundleHelper& ReportedDownloads::Group(const std::string& name) const {
  return AssetBundleMapperService::Instance().GetAssetBundleHelper(name, _catalogue);
}
void ReportedDownloads::Download(const std::string& group, std::vector<ServiceScopeType> scenes, Callback<> onReady) {
  const bool isNew = !Group(group).IsAssetBundleDownloaded();
  const auto start = TimeService::Instance().CurrentTimeInSeconds();
  const auto onAnswer = [this, group, isNew, start, onReady = std::move(onReady)](bool isThere) {
    if (!isThere && !NetworkUtils::IsThereConnection()) return;  // which says nothing about the content
    if (!isThere)
      return GameAnalytics::SendDLCErrorEvt(_feature, group,
                                            AssetManagementService::Instance().GetDownloadErrorReason(group));
    if (isNew && _told.insert(group).second) GameAnalytics::SendDLCDownloadEvt(_feature, group, start);
    onReady();
  };
  Group(group).DownloadAssetBundle({&_owner, onAnswer}, {.Boundaries = std::move(scenes)});
}
}  // namespace game
