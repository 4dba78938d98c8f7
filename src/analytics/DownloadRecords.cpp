/*
 * Builds the analytics events about downloaded content and sends them through the common Send. For
 * content of a feature, both the event's name and the name of its key are put together from the
 * feature.
 */
#include "analytics/DownloadRecords.h"

#include <fmt/chrono.h>

#include "analytics/GameAnalytics.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/scopes/ScopeManager.h"
#include "player/TimeService.h"

namespace game {
namespace {
// Gives UTC, whatever the phone's time zone: 0 becomes "1970-01-01 00:00:00".
std::string TextOfTime(int64_t seconds) {
  return fmt::format("{:%Y-%m-%d %H:%M:%S}", fmt::gmtime(time_t(seconds)));
}
// The end is the moment of this call, so the events must be sent as soon as the download is over.
Payload WithTimes(Payload record, int64_t startTime) {
  return std::move(record)
      .Add("start_time", TextOfTime(startTime))
      .Add("end_time", TextOfTime(TimeService::Instance().CurrentTimeInSeconds()));
}
// The keys contain "_collection" for all features but rescue levels, which came later.
std::string KeyName(std::string_view beginning, DownloadedFeature feature) {
  // For "downloaded", Merge gives "downloaded_collection_key" and RescueLevel gives
  // "downloaded_key".
  return fmt::format("{}{}_key", beginning, feature == DownloadedFeature::RescueLevel ? "" : "_collection");
}
}  // namespace

// Without open player data the event is dropped, not kept for later.
void GameAnalytics::SendDLCData(int state) {
  if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope))
    Send({.Name = "DLCTest", .Text1 = state, .Data = Payload().Add("text", "").Add("failed_operation_count", -1)});
}
void GameAnalytics::SendDLCItemPackDownloadEvt(int packIndex, int64_t startTime,
                                               const std::vector<int>& downloadedPacks) {
  Send({.Name = "DLCItemPackDownload",
        .Data = WithTimes(JsonBaseData().Add("itempack_id", packIndex), startTime)
                    .Add("downloaded_itempacks", downloadedPacks)});
}
// Merge is sent as "DLCMergeDownload", so renaming an entry in EnumNames renames the event.
void GameAnalytics::SendDLCDownloadEvt(DownloadedFeature feature, const std::string& key, int64_t startTime) {
  Send({.Name = fmt::format("DLC{}Download", EnumName(feature)),
        .Data = WithTimes(JsonBaseData().Add(KeyName("downloaded", feature), key), startTime)});
}
// Takes no start time, and so the record has neither of the two times.
void GameAnalytics::SendDLCErrorEvt(DownloadedFeature feature, const std::string& key, int reason) {
  Send({.Name = fmt::format("DLC{}Error", EnumName(feature)),
        .Data = JsonBaseData().Add(KeyName("effected", feature), key).Add("error_reason", reason)});
}
}  // namespace game
