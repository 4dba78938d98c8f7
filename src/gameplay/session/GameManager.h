#pragma once
#include "foundation/scopes/Service.h"
#include "foundation/tasks/StepwiseResult.h"
#include "player/FailCounts.h"
#include "system/FocusService.h"

namespace game {
enum class GameState { Undefined, Playing, SpaceOffer, TimeOffer, Won, Lost };

// The course of one level: ticks what runs by time, and decides after each movement in the tray whether the level is
// won or the player needs an offer to go on.
class GameManager final : public ComponentService<GameManager, ServiceScopeType::LevelSessionScope> {
 public:
  void Initialize();
  void Destroy() override;
  void Update() override;

  Routine SetupLevel(bool isResumingFromSaveState, StepwiseResult<bool> result);
  void StartLevel();
  // A level that was left in the middle waits behind the pause dialog, unless a lightning that was paid strikes first.
  void ResumeLevel(bool isLightningComing);

  // Something has finished moving.
  void OnItemRepositionSequenceCompleted();
  // Counts: each true needs its false.
  void Pause(bool pause);
  void Quit() { LoseLevel(LevelEndReason::FailQuit); }
  // After a bought offer.
  void ContinueLevel();

  GameState State() const { return _state; }
  // Play is running: taps count, and time passes unless it is paused.
  bool IsPlaying() const { return _isPlaying; }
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

  bool _isAvailable = false;  // begun, and the scene is still there
  bool _isPlaying = false, _isPaused = false;
  GameState _state = GameState::Undefined;
  std::vector<Subscription> _subscriptions;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
