#pragma once
#include <string>

namespace game {
// How the row of a pack looks that the player has or will get.
struct ItemPackLook {
  std::string Template, InfoText;

  struct Facts {
    int PackIndex = 0, UnlockLevel = 0, CurrentLevel = 0;
    bool IsUnlocked = false, IsDownloaded = true;
    bool IsEntryLoaded = true;  // the row that comes with the pack
    bool HasConnection = true, HasSpace = true;
  };
  static ItemPackLook Of(const Facts& pack);
  // The row that comes with the pack.
  static std::string OwnEntry(int packIndex);
};
}  // namespace game
