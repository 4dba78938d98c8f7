#pragma once
#include "database/dao/DynamicLevelDao.h"
#include "player/ControllerInjectorBase.h"
#include "player/FailCounts.h"

namespace game {
// Levels that the server has tuned for this player take the place of shipped ones. After each level it is asked which
// he should have; DynamicLevelDownloadService fetches them, and DynamicLevelFileService keeps them. This class decides
// which of them are stored and played.
class DynamicLevelService final : public ControllerInjectorBase<DynamicLevelService, ServiceScopeType::ApplicationScope,
                                                                ListenerPlace::DynamicLevels> {
 public:
  void OnBeforeLevelWon() override;
  void OnLevelWon(int starCount) override;
  // The player has lost, and stays at this level.
  static void OnLevelFailed(LevelEndReason reason);
  // The player has paid for something.
  static void OnSuccessfulPurchase();

  // How far the player is with a pack of things: its number, 0 before the first one, and the number of the level in its
  // introduction. That is 0 just before it begins, and -1 behind its end.
  struct PackProgress {
    int PackId, IntroProgress;
    bool operator==(const PackProgress&) const = default;
  };
  static PackProgress GetPackIdAndIntroProgress(int levelIndex, int nextPackIndex);

  // Whether a level that the server offers shall replace what is stored or shipped.
  struct Decision {
    bool ShouldWrite;
    std::string_view Reason;
  };
  static Decision CheckIfDynamicLevelShouldBeWritten(const DynamicLevelEntity& offered);
  // Whether the stored level of that number is played as the player's level `currentLevel`.
  static bool ShouldLoadDynamicLevelForLevel(int currentLevel, int levelDataNo, bool isIntro);

 private:
  int _nextPackOfWonLevel = 0;
};
}  // namespace game
