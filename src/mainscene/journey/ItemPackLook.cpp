/*
 * Decides from plain facts which row template and info text a pack gets. It asks first whether the
 * pack is unlocked, then whether it is downloaded, then whether its own row is loaded. Two results
 * can be compared to see whether a row has to change.
 */
#include "mainscene/journey/ItemPackLook.h"

#include <fmt/format.h>

#include "foundation/texts/FastLocalize.h"

namespace game {
namespace {
constexpr int DownloadingInfoLevelThreshold = 15;  // in levels, before the pack is unlocked

std::string DownloadText(const ItemPackLook::Facts& pack) {
  if (!pack.HasConnection) return FastLocalize::Get("pack_road_no_internet_warning");
  if (!pack.HasSpace) return FastLocalize::Get("pack_road_no_memory_warning");
  const std::string text = FastLocalize::Get("downloading_pack_info");
  // The fraction is cut off, so 0.009 gives 0 and the text stays without a number, while 0.5 gives
  // 50%.
  const int percent = int(pack.DownloadProgress * 100);
  return percent > 0 ? fmt::format("{} {}%", text, percent) : text;
}
std::string LockedText(const ItemPackLook::Facts& pack) {
  // With UnlockLevel 40 the download text appears from level 26 on, as 40 - 15 = 25 must be below
  // the current level. At level 25 the row still names level 40.
  if (!pack.IsDownloaded && pack.UnlockLevel - DownloadingInfoLevelThreshold < pack.CurrentLevel)
    return DownloadText(pack);
  if (pack.CurrentLevel >= pack.UnlockLevel) return FastLocalize::Get("win_1_level");
  return FastLocalize::Get("level") + " " + std::to_string(pack.UnlockLevel);
}
}  // namespace

std::string ItemPackLook::OwnEntry(int packIndex) {
  return "UI/MainScene/Page/PackJourneyPage/ItemPack" + std::to_string(packIndex);
}
ItemPackLook ItemPackLook::Of(const Facts& pack) {
  const std::string folder = "UI/MainScene/Page/PackJourneyPage/";
  if (!pack.IsUnlocked) return {folder + "ItemPackLocked", LockedText(pack)};
  if (!pack.IsDownloaded) return {folder + "ItemPackWaitingToDownload", DownloadText(pack)};
  return {pack.IsEntryLoaded ? OwnEntry(pack.PackIndex) : LoadingEntry, ""};
}
}  // namespace game
