#include "mainscene/journey/ItemPackLook.h"

#include <gtest/gtest.h>

#include "tests/support/GameWorld.h"

namespace game {
TEST(ItemPackLook, TellsWhatThePlayerHasToDoForAPack) {
  const GameWorld world({}, {}, {.Content = {CONTENT_SOURCES}});
  struct Case {
    const char* What;
    ItemPackLook::Facts Pack;
    const char *Template, *Info;
  };
  for (const auto& [what, pack, entry, info] : std::initializer_list<Case>{
           {"there", {.IsUnlocked = true}, "ItemPack0", ""},
           {"its row is on the way", {.IsUnlocked = true, .IsEntryLoaded = false}, "ItemPackLoading", ""},
           {"on the way", {.IsUnlocked = true, .IsDownloaded = false}, "ItemPackWaitingToDownload", "Downloading"},
           {"without a network",
            {.IsUnlocked = true, .IsDownloaded = false, .HasConnection = false, .HasSpace = false},
            "ItemPackWaitingToDownload",
            "Go online to download"},
           {"without space",
            {.IsUnlocked = true, .IsDownloaded = false, .HasSpace = false},
            "ItemPackWaitingToDownload",
            "Free some space to download"},
           {"far away",
            {.UnlockLevel = 120, .CurrentLevel = 105, .IsDownloaded = false},
            "ItemPackLocked",
            "Level 120"},
           {"soon there, and not on the device",
            {.UnlockLevel = 120, .CurrentLevel = 106, .IsDownloaded = false},
            "ItemPackLocked",
            "Downloading"},
           {"soon there", {.UnlockLevel = 120, .CurrentLevel = 119}, "ItemPackLocked", "Level 120"},
           {"reached", {.UnlockLevel = 120, .CurrentLevel = 120}, "ItemPackLocked", "Win one more level"}}) {
    SCOPED_TRACE(what);
    const ItemPackLook look = ItemPackLook::Of(pack);
    EXPECT_EQ(look.Template.substr(look.Template.rfind('/') + 1), entry);
    EXPECT_EQ(look.InfoText, info);
  }
}
}  // namespace game
