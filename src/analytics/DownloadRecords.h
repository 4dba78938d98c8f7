#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// Whose content is downloaded. Its name is a part of the events' names.
enum class DownloadedFeature { Collection, Merge, ItemHunt, RescueLevel };

// Times are Unix seconds of the server's clock.
namespace GameAnalytics {
// `state` is 1 when a download begins to wait for another scene, and 2 when it goes on.
void SendDLCData(int state);
void SendDLCItemPackDownloadEvt(int packIndex, int64_t startTime, const std::vector<int>& downloadedPacks);
// For content that a feature downloads by itself. Send one of these two for each answer of its AssetBundleHelper.
void SendDLCDownloadEvt(DownloadedFeature feature, const std::string& key, int64_t startTime);
void SendDLCErrorEvt(DownloadedFeature feature, const std::string& key, int reason);
}  // namespace GameAnalytics
}  // namespace game

template <>
struct engine::EnumNames<game::DownloadedFeature> {
  static constexpr std::string_view Names[] = {"Collection", "Merge", "ItemHunt", "RescueLevel"};
};
