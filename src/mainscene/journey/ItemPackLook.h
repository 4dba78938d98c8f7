#pragma once
#include <string>

namespace game {
// The look of a pack's row on the pack journey page.
struct ItemPackLook {
  std::string Template, InfoText;
  bool operator==(const ItemPackLook&) const = default;

  struct Facts {
    int PackIndex = 0, UnlockLevel = 0, CurrentLevel = 0;
    bool IsUnlocked = false, IsDownloaded = true;
    float DownloadProgress = 0;  // from 0 to 1
    bool IsEntryLoaded = true;   // whether the row that comes with the pack is loaded
    bool HasConnection = true, HasSpace = true;
  };
  static ItemPackLook Of(const Facts& pack);
  // The template of the row that comes with the pack, and the one that is shown until that is loaded.
  static std::string OwnEntry(int packIndex);
  static constexpr const char* LoadingEntry = "UI/MainScene/Page/PackJourneyPage/ItemPackLoading";
};
}  // namespace game
