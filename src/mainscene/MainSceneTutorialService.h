#pragma once

namespace game {
// What the home screen explains to the player, each thing when it is new.
class MainSceneTutorialService {
 public:
  // After a won level: the booster that the next one unlocks is introduced when the player comes home.
  static void TryRegisterLevelWonTutorials(int currentLevel);
};
}  // namespace game
