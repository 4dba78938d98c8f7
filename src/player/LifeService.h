#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>

#include "player/ControllerInjectorBase.h"
#include "player/InventoryType.h"

namespace game {
enum class LifeState { Filling = 0, Full = 1, Unlimited = 2, None = 3 };

// The lives that levels cost. They come back by themselves, one each half hour, also while the game is closed; for some
// time they can be free. The inventory owns them and says here when they change.
class LifeService final : public ControllerInjectorBase<LifeService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int DefaultMaxLifeAmount = 5, PremiumMaxLifeAmount = 8, RefillTimeInSeconds = 1800;
  static int MaxLifeAmount();

  void Initialize() override;

  int CurrentLifeAmount() const { return std::min(_currentLifeAmount, MaxLifeAmount()); }
  int GetLivesNeededToFull() const { return MaxLifeAmount() - CurrentLifeAmount(); }
  // Spends one life, or none while lives are free. Returns false when there is no life left.
  bool TryUseLife();
  // `mark` as for ClaimService::ClaimRewards.
  void IncreaseToMaximumLives(const std::function<void()>& mark);

  LifeState State() const { return _state; }
  int64_t RemainingTimeToNextLifeInSeconds() const;
  int64_t RemainingTimeToFullLifeInSeconds() const;
  // Negative when the free time is over.
  int64_t UnlimitedLivesRemainingTimeInSeconds() const;
  // The text of the countdown to the next life, or the text that the lives are full.
  const std::string& RemainingTimeText() const { return _remainingTimeText; }
  const std::string& UnlimitedTimeText() const { return _unlimitedTimeText; }

  // The lives as displays show them: without the rewards that still fly towards them on the screen.
  LifeState VisualState() const { return _visualState; }
  int VisualLifeAmount() const;
  const std::string& VisualUnlimitedTimeText() const { return _visualUnlimitedTimeText; }

  Event<> OnRemainingTimeChanged, OnCurrentLifeChanged;

  void UpdateCurrentLifeStates();
  // Called by InventoryService whenever it stores a new number of lives or a new end of the free time.
  void OnLifeChanged(int newAmount);
  void OnUnlimitedLifeChanged();

  // Another player may have signed in since the home screen was last open.
  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelResume() override { _isLevelRunning = true; }
  void OnLevelEnd() override;
  void OnFullSync() override;
  // The clock of the device was moved. The player has no lives until the server has said how many there are.
  void OnTimeHack() override;

 private:
  void ResetLivesFromInventory();
  void UpdateCurrentLife();
  void UseLife();

  int _dataScopeId = 0;                    // whose lives these are
  int _currentLifeAmount = 0, _limit = 0;  // more lives than the limit are kept, but do not count
  bool _isLevelRunning = false;
  int64_t _nextRefillTime = 0, _currentLifeUnlimitedEndTime = 0;  // the server's seconds
  LifeState _state = LifeState::Filling, _visualState = LifeState::Filling;
  std::string _remainingTimeText, _unlimitedTimeText, _visualUnlimitedTimeText;
  Subscription _secondPassed, _delayedRewardsChanged;
};
}  // namespace game
