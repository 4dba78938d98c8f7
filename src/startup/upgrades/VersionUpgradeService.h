#pragma once

namespace game {
struct Version;

// After an update of the game, what an earlier version has stored may have to be moved or made anew. The steps stand in
// VersionUpgradeService.cpp, each with the first version that needs it.
class VersionUpgradeService {
 public:
  // Once for each new version; nothing on a fresh device. A step that fails is logged, and the next ones run.
  static void TryResolveVersionUpgrades(const Version& current);
};
}  // namespace game
