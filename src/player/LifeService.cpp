#include "player/LifeService.h"

#include "database/UserProperty.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "player/ClaimService.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "player/PremiumPass.h"
#include "player/TimeService.h"

namespace game {
namespace {
int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
int64_t LastLifeUsedTime() {
  return InventoryService::Instance().GetItemLongAmount(InventoryType::LastLifeUsedTime);
}
void SetLastLifeUsedTime(int64_t time) {
  InventoryService::Instance().SetItemAmount(InventoryType::LastLifeUsedTime, time);
}
// Whether the level that was begun last has cost a life. The first level and free times cost none.
constexpr UserProperty<bool> IsLevelPaid{"level_paid"};
// That level has not begun yet. If the game ends before it does, the player has paid for nothing.
constexpr UserProperty<bool> IsLevelAwaited{"level_awaited"};
void StopAwaitingLevel() {
  if (IsLevelAwaited()) IsLevelAwaited.Set(false);
}

int Delayed(InventoryType type) {
  return DelayedRewardService::Instance().GetDelayedRewardAmount(type);
}
}  // namespace

int LifeService::MaxLifeAmount() {
  return PremiumPass::IsActive() ? PremiumMaxLifeAmount : DefaultMaxLifeAmount;
}

void LifeService::Initialize() {
  ResetLivesFromInventory();
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateCurrentLife(); }});
  _delayedRewardsChanged =
      DelayedRewardService::Instance().OnDelayedRewardsChanged.Subscribe({this, [this](InventoryType type, int) {
    if (type == InventoryType::Life || type == InventoryType::UnlimitedLife) UpdateCurrentLifeStates();
  }});
  ControllerInjectorBase::Initialize();
}
// Reads the lives from the inventory only for another player. After a moved clock the player has none here, while the
// inventory still has them.
void LifeService::OnMainSceneInitialize() {
  const bool isNotLost = std::exchange(_isLevelRunning, false) || IsLevelAwaited();
  if (ScopeManager::Instance().GetScopeId(ServiceScopeType::UserDataScope) != _dataScopeId)
    return ResetLivesFromInventory();
  if (!isNotLost || !IsLevelPaid()) return;
  // The player was called home from a level that he has not lost, mostly by a full sync, or the game was killed while it
  // loaded. He gets its life back.
  InventorySync::ChangeUntold(
      [] { ClaimService::Instance().ClaimReward({InventoryType::Life, 1}, [] { IsLevelPaid.Set(false); }); });
  UpdateCurrentLifeStates();
}
void LifeService::OnLevelStart() {
  StopAwaitingLevel();
}
void LifeService::OnLevelEnd() {
  _isLevelRunning = false;
  StopAwaitingLevel();
}
void LifeService::OnFullSync() {
  // The inventory of the other phone has not paid for this level, so there is no life to give back.
  if (InventorySync::Instance().IsOvertaken()) IsLevelPaid.Set(false);
  ResetLivesFromInventory();
}
void LifeService::ResetLivesFromInventory() {
  _dataScopeId = ScopeManager::Instance().GetScopeId(ServiceScopeType::UserDataScope);
  const InventoryItemModel lives = InventoryService::Instance().GetItemData(InventoryType::Life);
  _currentLifeAmount = lives.Amount;
  _currentLifeUnlimitedEndTime = lives.EndTime;
  UpdateCurrentLife();
}

int LifeService::VisualLifeAmount() const {
  return CurrentLifeAmount() - Delayed(InventoryType::Life);
}
int64_t LifeService::RemainingTimeToNextLifeInSeconds() const {
  return _nextRefillTime - Now();
}
int64_t LifeService::RemainingTimeToFullLifeInSeconds() const {
  const int missing = GetLivesNeededToFull();
  return missing <= 0 ? 0 : RefillTimeInSeconds * (missing - 1) + RemainingTimeToNextLifeInSeconds();
}
int64_t LifeService::UnlimitedLivesRemainingTimeInSeconds() const {
  return _currentLifeUnlimitedEndTime - Now();
}

// All lives that are due come at once. Each counts from the one before, so that the countdown keeps its step.
void LifeService::UpdateCurrentLife() {
  // A season pass raises the limit. It may be over, or have come to this phone later than the lives.
  if (const int limit = MaxLifeAmount(); std::exchange(_limit, limit) != limit) OnCurrentLifeChanged();
  if (CurrentLifeAmount() < MaxLifeAmount()) {
    const int64_t now = Now();
    // The last life was used while the clock was ahead. Without this, no life would come back before that time.
    if (LastLifeUsedTime() > now) InventorySync::ChangeUntold([now] { SetLastLifeUsedTime(now); });
    _nextRefillTime = LastLifeUsedTime() + RefillTimeInSeconds;
    while (now >= _nextRefillTime) {
      LogManager::LogInfo(LogTag::Life, "Ready to restore life. Current Time: {0}, Target Refill Time: {1}", now,
                          _nextRefillTime);
      InventorySync::ChangeUntold([this] {
        ClaimService::Instance().ClaimReward({InventoryType::Life, 1}, [&] { SetLastLifeUsedTime(_nextRefillTime); });
      });
      if (CurrentLifeAmount() >= MaxLifeAmount()) break;
      _nextRefillTime += RefillTimeInSeconds;
    }
  }
  UpdateCurrentLifeStates();
}

void LifeService::UpdateCurrentLifeStates() {
  const LifeState before = _state;
  if (CurrentLifeAmount() == MaxLifeAmount()) {
    _state = LifeState::Full;
    _remainingTimeText = FastLocalize::Get("full");
  } else {
    _state = LifeState::Filling;
    const int64_t rest = RemainingTimeToNextLifeInSeconds();
    _remainingTimeText = TimeUtils::ToMinutes(rest == RefillTimeInSeconds ? 0 : rest);
  }
  _visualState = _state;

  if (const int64_t rest = UnlimitedLivesRemainingTimeInSeconds(); rest > 0) {
    constexpr int64_t hour = Constants::OneHourInSeconds;
    _state = LifeState::Unlimited;
    _unlimitedTimeText = rest < hour ? TimeUtils::ToMinutes(rest) : TimeUtils::ToHours(rest);
    if (const int64_t shown = rest - Delayed(InventoryType::UnlimitedLife); shown > 0) {
      _visualState = LifeState::Unlimited;
      _visualUnlimitedTimeText = shown < hour ? TimeUtils::ToMinutes(shown) : TimeUtils::ToHoursForLifePanel(shown);
    }
  }
  if (before != LifeState::Full || _state != LifeState::Full) OnRemainingTimeChanged();
}

void LifeService::OnLifeChanged(int newAmount) {
  _currentLifeAmount = newAmount;
  LogManager::LogInfo(LogTag::Life, "Life amount is changed. Current life amount: {0}.", newAmount);
  OnCurrentLifeChanged();
}
void LifeService::OnUnlimitedLifeChanged() {
  _currentLifeUnlimitedEndTime = InventoryService::Instance().GetItemLongAmount(InventoryType::UnlimitedLife);
  OnCurrentLifeChanged();
}

bool LifeService::TryUseLife() {
  if (IsLevelPaid()) IsLevelPaid.Set(false);
  if (_state == LifeState::Unlimited) {
    LogManager::LogInfo(LogTag::Life, "Unlimited life active, current life amount: {0}, current remaining time: {1}",
                        CurrentLifeAmount(), _remainingTimeText);
    return true;
  }
  if (CurrentLifeAmount() < 1) {
    LogManager::LogInfo(LogTag::Life, "Out of lives!");
    return false;
  }
  UseLife();
  return true;
}
void LifeService::UseLife() {
  if (CurrentLifeAmount() == MaxLifeAmount()) SetLastLifeUsedTime(Now());
  LogManager::LogInfo(LogTag::Life, "Used life. Current life amount: {0}.", CurrentLifeAmount());
  UserPropertiesDao::Instance().Write([] {
    InventoryService::Instance().TrySpendItemAmount(InventoryType::Life, 1);
    IsLevelPaid.Set(true);
    IsLevelAwaited.Set(true);
  });
  _isLevelRunning = true;
  UpdateCurrentLife();  // the countdown begins now, not with the next second
  OnCurrentLifeChanged();
}

void LifeService::IncreaseToMaximumLives(const std::function<void()>& mark) {
  ClaimService::Instance().ClaimReward(
      {InventoryType::Life, GetLivesNeededToFull()}, mark,
      {.IsSeenArriving = ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope)});
}

void LifeService::OnTimeHack() {
  OnLevelEnd();
  _currentLifeAmount = 0;
  InventoryService::Instance().SetItemAmount(InventoryType::UnlimitedLife, 0, {.Forced = true});
  SetLastLifeUsedTime(Now());
  UpdateCurrentLife();
}
}  // namespace game
