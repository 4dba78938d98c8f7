#pragma once

namespace game {
// A frame for the player's picture, and the level that unlocks it.
struct FrameDatum {
  int Id = 0, UnlockLevel = 0;
};

// The frames that players earn with their levels, by rising levels. Everybody has the first one from the start.
constexpr FrameDatum MilestoneFrames[] = {{1, 0},      {2, 100},    {3, 300},    {4, 500},    {5, 1000},
                                          {6, 2000},   {7, 3000},   {8, 4000},   {9, 5000},   {10, 10000},
                                          {11, 20000}, {12, 30000}, {13, 40000}, {14, 50000}, {15, 100000}};
constexpr int DefaultFrameId = MilestoneFrames[0].Id;

// The last frame that a player of this level has collected.
constexpr int GetLastCollectedFrameId(int level) {
  int last = DefaultFrameId;
  for (const FrameDatum& frame : MilestoneFrames)
    if (frame.UnlockLevel <= level) last = frame.Id;
  return last;
}
}  // namespace game
