#pragma once
#include <optional>
#include <set>

#include "levels/data/LevelMessages.h"
#include "modes/rescue/feature/RescueFeatureData.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// Decides whether a rescue level comes before the player's next match level, tells the game around it how it has ended,
// and hands out its reward.
class RescueFeatureService final
    : public ControllerInjectorBase<RescueFeatureService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize() override;
  // The server's answer; an empty text keeps what there is.
  void OnRescueFeatureDataReceived(const std::string& json, int version);

  // Loads the rescue level that is due for the player's current level. One that cannot be played now is given up.
  bool TryLoadRescueLevel();
  // The current level has one that the player has not seen.
  bool HasPendingRescueLevelForCurrentLevel() const;
  // The same, and it is on the device.
  bool WillShowRescueLevelForCurrentLevel() const;
  // The same, and it is loaded.
  bool IsRescueLevelReadyForCurrentLevel() const;
  // A main level offers its rescue level once.
  void MarkRescueLevelAsSeen();
  // The rescue levels of the current level and the `amount` levels after it. Begins one level later if the player has
  // seen the current one.
  std::set<std::string> GetUpcomingRescueLevelNames(int amount) const;
  int DownloadThreshold() const;
  // The layouts of the next rescue levels, as far as their files are on the device.
  struct UpcomingLayouts {
    std::set<RescueLevelLayoutType> Types;
    bool AreAllKnown = true;
  };
  UpcomingLayouts GetUpcomingLayouts() const;

  // The reward for freeing the captive; none if the level has no reward.
  std::optional<RewardData> TryGetCurrentReward() const;
  // How often the player has lost the current rescue level.
  int FailCount() const { return _failCount; }
  void ClearFailCount() { _failCount = 0; }

  void OnRescueStart();
  void OnRescueWon();
  void OnRescueLevelFail();
  // Registers what the home screen has to show, but has held back until the rescue level is over.
  void TryRegisterMainSceneFlowTasks();
  // Home, or for new players straight into the match level that has been waiting.
  void OpenNextSceneAfterRescueLevel();

  void OnFullSync() override { ClearFailCount(); }

 private:
  RescueFeatureData& Data() const;
  std::optional<std::string> LevelNameAt(int level) const;
  std::unique_ptr<RescueLevelData> TryGetLoadableRescueLevelData(const std::string& name) const;

  // What the home screen has offered. It stays as it is, whatever the server sends meanwhile.
  struct Shown {
    int Level = 0;
    std::string LevelName;
    std::optional<RewardData> Reward;
  };
  std::optional<Shown> _shown;
  int _failCount = 0;
  Subscription _conditionsChanged;
};
}  // namespace game
