#pragma once
#include "database/dao/SuperBallMetaDao.h"
#include "player/ControllerInjectorBase.h"

namespace card::protobuf::messages {
class SuperBallState;
}

namespace game {
namespace pb = card::protobuf::messages;

// In the order in which a player comes through them.
enum class SuperBallState {
  NotAvailable,
  WaitingForJoin,  // the server has not told how far the player is
  WaitingForLevelRequirement,
  WaitingForInactiveTutorial,  // the home screen has yet to explain it
  NotActive,                   // won levels lead to it
  WaitingForActiveTutorial,    // the next level explains it
  Active
};

// A reward for winning on: after ten won levels the player has a super ball, and each further level has a charger that
// throws such balls onto the board. It stays until he loses a level.
class SuperBallService final : public ControllerInjectorBase<SuperBallService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int LevelCountToActivate = 10;

  void Initialize() override;

  SuperBallState GetState() const;
  bool IsSuperBallActive() const { return GetState() >= SuperBallState::WaitingForActiveTutorial; }
  bool ShouldShowEgoWarning() const { return GetState() == SuperBallState::Active; }
  bool ShouldShowGameplayTutorial() const { return GetState() == SuperBallState::WaitingForActiveTutorial; }
  bool ShouldShowMainSceneTutorial() const { return GetState() == SuperBallState::WaitingForInactiveTutorial; }
  bool IsLevelRequirementHasPassed() const { return GetState() > SuperBallState::WaitingForLevelRequirement; }
  bool IsOpenAndAvailable() const { return GetState() > SuperBallState::WaitingForJoin; }
  bool ShouldShowLockedDisplay() const;
  int UnlockLevel() const;
  // The charger of a level comes in with an animation once after each activation.
  bool ShouldShowGameplayActivationAnimation() const { return IsSuperBallActive() && !_run.HasChargerBeenSeen; }
  void OnShowActivationAnimation();
  bool ShouldShowPlayButtonAnimation() const;

  // Of the ten.
  int CurrentProgress() const { return _run.Progress; }
  // Wins in a row with the ball, less what it has cost to go on.
  int DynamicStreak() const { return _run.DynamicStreak; }
  // What the tile has shown of it.
  int LastSeenProgress() const { return _lastSeenProgress; }
  void OnDisplaySeen() { _lastSeenProgress = _run.Progress; }

  // How the level's charger and balls work.
  float MatchCount() const;      // matches that fill it
  float TimeReductions() const;  // seconds in which a full charge is lost; none is without these
  int SuperPowerRocket() const;  // threes that one ball strikes

  // The same tile and dialogs may be told anew.
  Event<> OnCurrentDataChanged;

  // The first level with the ball explains it.
  bool IsOnGameplayTutorial() const { return _isOnGameplayTutorial; }
  void OnGameplayTutorialStarted();
  void OnGameplayTutorialFinished() { _isOnGameplayTutorial = false; }
  void SetFingerTutorialAsShown();

  // The player touches the tile, or the tag in the dialog before a level.
  void OnDisplayClick() const;
  void OnPreLevelButtonClicked(Callback<> play) const;
  // While the ball flies to the play button.
  void SetClaimAnimationPlaying(bool isPlaying) { _isClaimAnimationPlaying = isPlaying; }
  bool IsSuperBallClaimAnimationPlaying() const { return _isClaimAnimationPlaying; }

  // A present for a player who comes back.
  void ForceActivate();

  void OnAbTestReceived();
  void OnAbTestTerminated() { OnAbTestReceived(); }

  // What the server says.
  int GetMostRecentSyncId() const;
  void OnJoinSuccessReceived(const pb::SuperBallState& state, int syncId);
  void OnMetaReceived(int syncId);                                     // it agrees
  void OnMetaSyncNeeded(const pb::SuperBallState& state, int syncId);  // it knows better

  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override;
  void OnLevelEnd() override { _isLevelRunning = false; }
  void OnFullSync() override { AskServer(); }
  void OnTimeHack() override;
  void OnGameStateLoaded() override;

 private:
  using Row = SuperBallMetaDao::Row;
  // What a level counts with. While one with an active ball runs, the stored row says that all is lost; only a win
  // writes these values back.
  struct Run {
    int Progress = 0, ActiveStreak = 0, DynamicStreak = 0;
    bool HasChargerBeenSeen = false;
  };
  static Row FindMeta();
  // From what is stored. The level that runs is forgotten.
  void LoadState();
  void TakeServerState(const pb::SuperBallState& state, int syncId);
  // Writes what the level counts with into the row.
  void KeepRun();
  void Store() const;
  void StoreAndSend() const;
  void TryJoin() const;
  static void AskServer();
  void CalculateLevelValues() const;

  Row _meta;  // none before the player has joined
  Run _run;
  int _lastSeenProgress = 0;
  bool _isLevelRunning = false, _isClaimAnimationPlaying = false, _isOnGameplayTutorial = false;
  bool _didLoseInCurrentGameplayScope = false;
};
}  // namespace game

template <>
struct engine::EnumNames<game::SuperBallState> {
  static constexpr std::string_view Names[] = {"NotAvailable",
                                               "WaitingForJoin",
                                               "WaitingForLevelRequirement",
                                               "WaitingForInactiveTutorial",
                                               "NotActive",
                                               "WaitingForActiveTutorial",
                                               "Active"};
};
