#pragma once
#include <string>

namespace game {
// How the row of a pack looks that the player has or will get.
struct ItemPackLook {
  std::string Template, InfoText;
  bool operator==(const ItemPackLook&) const = default;

  struct Facts {
    int PackIndex = 0, UnlockLevel = 0, CurrentLevel = 0;
    bool IsUnlocked = false, IsDownloaded = true;
    float DownloadProgress = 0;  // from 0 to 1
    bool IsEntryLoaded = true;   // the row that comes with the pack
    bool HasConnection = true, HasSpace = true;
  };
  static ItemPackLook Of(const Facts& pack);
  // The row that comes with the pack, and what stands there until it is loaded.
  static std::string OwnEntry(int packIndex);
  static constexpr const char* LoadingEntry = "UI/MainScene/Page/PackJourneyPage/ItemPackLoading";
};
}  // namespace game
