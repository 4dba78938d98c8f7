/*
 * Runs the bookkeeping of a screenshot batch without taking pictures. A config checks its folders
 * and finds the level files, the proxy steps through them while an entry is added for each, and
 * the manifest is saved and loaded again from the output folder. The entry is added before the
 * step to the next file.
 */
#include "levels/pictures/ScreenshotBatch.h"

#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/World.h"

namespace game {
namespace {
TEST(ScreenshotBatch, ListsWhatBecameOfEachLevel) {
  World world;
  const FreshFolder levels, pictures;
  for (const char* file : {"Level0002_01.lvl", "Level0001_00.lvl", "Level0001_01.lvl", "Level0001_02.lvl", "notes.txt"})
    WriteFile(levels / file, "x");
  const DSBatchConfig config{levels, pictures};
  EXPECT_EQ(config.FindError(), "");
  DSScreenshotProxy batch(config, config.FindLevels());
  // Of five files two are taken, and they come sorted by name: variants 00 and 02 and the text
  // file are left out.
  EXPECT_EQ(batch.GetCurrentLevelFile()->filename(), "Level0001_01.lvl");
  batch.AddEntry(DSScreenshotEntry::Success("Level0001_01.lvl", "1.png", "one"));
  batch.MoveToNext();
  batch.AddEntry(DSScreenshotEntry::Failed("Level0002_01.lvl", "two", "no level"));
  batch.MoveToNext();
  // Past the last file there is no current one, which is how the end is known.
  EXPECT_FALSE(batch.GetCurrentLevelFile());
  EXPECT_TRUE(batch.SaveManifest());

  const auto manifest = DSScreenshotManifest::Load(pictures);
  ASSERT_TRUE(manifest);
  EXPECT_EQ(manifest->TotalFiles, 2);
  EXPECT_EQ(manifest->SuccessCount, 1);
  EXPECT_EQ(manifest->FailureCount, 1);
  EXPECT_EQ(manifest->Entries.at(1).ErrorMessage, "no level");
  EXPECT_THAT(manifest->Timestamp, testing::MatchesRegex("....-..-..T..:..:..\\........Z"));
}

TEST(ScreenshotBatch, SaysWhichFolderIsMissing) {
  const FreshFolder folder;
  EXPECT_EQ(DSBatchConfig().FindError(), "Input folder not specified");
  // The input is checked first, so an output that is missing too goes unmentioned.
  EXPECT_EQ((DSBatchConfig{"/nowhere", ""}.FindError()), "Input folder does not exist: /nowhere");
  EXPECT_EQ((DSBatchConfig{folder, ""}.FindError()), "Output folder not specified");
}
}  // namespace
}  // namespace game
