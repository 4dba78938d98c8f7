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
  WaitingForJoin,  // the server has yet to tell how far the player is
  WaitingForLevelRequirement,
  WaitingForInactiveTutorial,  // the home screen has yet to explain it
  NotActive,                   // won levels lead to the ball
  WaitingForActiveTutorial,    // the next level explains it
  Active
};

// A reward for winning on: after ten won levels the player has a super ball, and each further level has a charger that
// throws such balls onto the board. He keeps it until he loses a level.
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

  // How many of the ten levels are won.
  int CurrentProgress() const { return _run.Progress; }
  // Wins in a row with the ball, less what the offers to go on have cost.
  int DynamicStreak() const { return _run.DynamicStreak; }
  // The progress that the tile has shown.
  int LastSeenProgress() const { return _lastSeenProgress; }
  void OnDisplaySeen() { _lastSeenProgress = _run.Progress; }

  // How the level's charger and balls work.
  float MatchCount() const;      // matches that fill it
  float TimeReductions() const;  // seconds in which a full charge is lost; 0 keeps it
  int SuperPowerRocket() const;  // threes that one ball strikes

  // Raised when the state was loaded or replaced, so that the tile and the play button show it anew.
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

  // Gives the ball as a present to a player who comes back.
  void ForceActivate();

  void OnAbTestReceived();
  void OnAbTestTerminated() { OnAbTestReceived(); }

  // What the server says.
  int GetMostRecentSyncId() const;
  void OnJoinSuccessReceived(const pb::SuperBallState& state, int syncId);
  void OnMetaReceived(int syncId);                                     // the server agrees
  void OnMetaSyncNeeded(const pb::SuperBallState& state, int syncId);  // the server's state replaces ours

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
  // The values that count. While a level with an active ball runs, the stored row says that all is lost. They are
  // written back when the level is won, or when the server has ended it.
  struct Run {
    int Progress = 0, ActiveStreak = 0, DynamicStreak = 0;
    bool HasChargerBeenSeen = false;
  };
  static Row FindMeta();
  // Loads what is stored, and forgets that a level is running.
  void LoadState();
  void TakeServerState(const pb::SuperBallState& state, int syncId);
  // Copies _run into the row.
  void KeepRun();
  void Store();
  void StoreAndSend();
  void LogState();  // if it has changed
  void TryJoin() const;
  static void AskServer();
  void CalculateLevelValues() const;

  Row _meta;  // null before the player has joined
  Run _run;
  SuperBallState _loggedState{};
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
