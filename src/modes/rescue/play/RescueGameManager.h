#pragma once
#include <memory>

#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"
#include "modes/rescue/play/RescueWinCondition.h"
#include "player/FailCounts.h"
#include "system/FocusService.h"

namespace game {
enum class RescueGameState { Undefined, Playing, Winning, Won, Losing, Lost };

// Runs one try at a rescue level: updates everything that depends on time, and ends the level when the captive is free
// or the time is up.
class RescueGameManager final : public ComponentService<RescueGameManager, ServiceScopeType::RescueLevelSessionScope> {
 public:
  // Builds the pile, which does not move before StartLevel.
  void Initialize(const RescueLevelData& level);
  void Destroy() override;
  void Update() override;
  void LateUpdate() override;

  void StartLevel();
  // While a PauseHold lives, time stands still and nothing on the board can be chosen.
  struct PauseHold {
    LockHold Time, Input;
  };
  [[nodiscard]] PauseHold Pause();
  bool CanPause() const;
  // The player gives up. Nothing happens when the level has ended already.
  void Quit();

  RescueGameState State() const { return _state; }
  bool Paused() const { return _pause.IsLocked(); }
  Event<bool> OnPauseStateUpdated;

 private:
  bool IsRunning() const { return _isEnabled && !Paused(); }
  void PhysicsTick();
  void UpdatePause();
  void BeginWinSequence();
  void WinLevel();
  void BeginLoseSequence();
  void BeforeLevelLost();
  void LoseLevel(LevelEndReason reason);
  void OnDialogShown();
  void OnDialogClosed();

  bool _isEnabled = false;  // from the start to the end of the level
  bool _isPaused = false;   // as OnPauseStateUpdated has last told
  RescueGameState _state = RescueGameState::Undefined;
  std::unique_ptr<IRescueLevelWinCondition> _winCondition;
  LockCounter _pause{"Rescue Pause Counter"};
  std::vector<PauseHold> _dialogs;  // one for each open dialog
  LockHold _endingInput;            // while the level's end is played
  std::vector<Subscription> _subscriptions;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
