#include "levels/session/PrelevelBoosterService.h"

#include "abtest/services/TimerFloatingTextAbService.h"
#include "analytics/InventoryRecords.h"
#include "engine/core/Clock.h"
#include "events/crownrush/CrownRushEventService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/LevelService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/timer/GameplayTimer.h"
#include "levels/session/LevelDependencies.h"
#include "player/InventoryService.h"

namespace game {
using enum InventoryType;

namespace {
Routine CreateBoosters(int count) {
  co_await Seconds(0.45);  // the heap has come to rest
  LevelService::Instance().CreateBoosters(count, count);
}
Routine AddTime(float seconds, float duration) {
  const auto step = [duration] { return Clock::Instance().FrameTime() / duration; };
  float added = 0;
  for (float progress = step(); progress < 1; progress += step()) {
    GameTimerService::Instance().AddTime(progress * seconds - added);
    added = progress * seconds;
    co_await NextFrame();
  }
  GameTimerService::Instance().AddTime(seconds - added);
}
}  // namespace

int PrelevelBoosterService::GetUnlockLevel(InventoryType boosterType) {
  return boosterType == TimeBooster ? LevelDependencies::TimeBoosterUnlock : LevelDependencies::LightningBoosterUnlock;
}
bool PrelevelBoosterService::IsPrelevelBoosterAvailable(InventoryType boosterType) {
  return InventoryService::Instance().CurrentLevel() >= GetUnlockLevel(boosterType);
}

void PrelevelBoosterService::SetBoostersForNextSession(bool time, bool lightning) {
  _tryUseTimeBooster = time;
  _tryUseLightningBooster = lightning;
}

bool PrelevelBoosterService::TryUseBooster(InventoryType boosterType, bool isChosen) {
  auto& inventory = InventoryService::Instance();
  if (inventory.GetItemData(boosterType).IsUnlimited()) return true;
  const JsonInventory before;
  if (!isChosen || !inventory.TrySpendItemAmount(boosterType, 1)) return false;
  GameAnalytics::SendBoosterUse(boosterType, before);
  return true;
}
void PrelevelBoosterService::TryUseBoosters() {
  const int level = InventoryService::Instance().CurrentLevel();
  const auto plays = [level](InventoryType type, bool isChosen) {
    return TryUseBooster(type, isChosen) || level == GetUnlockLevel(type);
  };
  const bool lightning = plays(LightningBooster, _tryUseLightningBooster),
             time = plays(TimeBooster, _tryUseTimeBooster);
  ResetBoostersForNextSession();
  if (!lightning && !time) return;
  GameplayPrelevelBoosterService::Instance().PlayPrelevelBoosters(lightning, time);
  auto& analytics = GameplayAnalyticsService::Instance();
  if (lightning) analytics.RegisterBoosterUsage(BoosterUseType::PreLevel, LightningBooster);
  if (time) analytics.RegisterBoosterUsage(BoosterUseType::PreLevel, TimeBooster);
}

void PrelevelBoosterService::TryCreateWinStreakBoosters() {
  _winStreakBoosterCount = CrownRushEventService::Instance().CurrentStage();
  if (_winStreakBoosterCount > 0)
    _winStreakBoosters = ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope,
                                                             CreateBoosters(_winStreakBoosterCount));
}
void PrelevelBoosterService::UseInGameTimeBooster(float seconds, float duration, bool mayBeWritten) {
  if (mayBeWritten && TimerFloatingTextAbService::Instance().IsTimerFloatingTextActive())
    GameplayUIService::Instance().TopPanel().Timer().ShowAddedTime(int(seconds));
  ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope, AddTime(seconds, duration));
}
}  // namespace game
