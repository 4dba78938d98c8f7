#pragma once
#include "foundation/scopes/Service.h"
#include "foundation/tasks/StepwiseResult.h"
#include "player/FailCounts.h"
#include "system/FocusService.h"

namespace game {
enum class GameState { Undefined, Playing, SpaceOffer, TimeOffer, Won, Lost };

// Runs one try at a level: updates everything that depends on time, and decides after each movement in the tray whether
// the level is won or the player needs an offer to go on.
class GameManager final : public ComponentService<GameManager, ServiceScopeType::LevelSessionScope> {
 public:
  void Initialize();
  void Destroy() override;
  void Update() override;

  Routine SetupLevel(bool isResumingFromSaveState, StepwiseResult<bool> result);
  void StartLevel();
  // The resumed level waits behind the pause dialog, unless a lightning booster that was already paid for strikes
  // first.
  void ResumeLevel(bool isLightningComing);

  // Call when an item has finished moving.
  void OnItemRepositionSequenceCompleted();
  // Calls are counted: each `true` needs a `false`.
  void Pause(bool pause);
  void Quit();
  // After a bought offer.
  void ContinueLevel();

  GameState State() const { return _state; }
  // Play is running: taps count, and time passes unless it is paused.
  bool IsPlaying() const { return _state == GameState::Playing; }
  Event<bool> OnPauseStateUpdated;
  Event<> OnBoosterUsed;

 private:
  bool ShouldShowTimeOffer() const;
  void ShowTimeOffer();
  void ShowSpaceOffer();
  void WinLevel();
  void LoseLevel(LevelEndReason reason);
  void OnDialogShown();
  void OnDialogClosed();
  void OnFocusChanged(bool focusIn);
  Routine CheckAgainAfterEgoLock();

  bool _isAvailable = false;  // the level has begun, and the scene is still open
  bool _isPaused = false;
  GameState _state = GameState::Undefined;
  std::vector<Subscription> _subscriptions;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
