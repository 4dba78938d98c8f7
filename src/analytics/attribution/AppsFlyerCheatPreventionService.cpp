/*
 * Chooses which finished levels and win streaks are sent as attribution events. Each win first
 * updates two running totals, and events leave only while these show that levels advance by about
 * one per win. Losses are checked against the same totals but do not change them.
 */
#include "analytics/attribution/AppsFlyerCheatPreventionService.h"

#include <algorithm>
#include <cstdlib>

#include "analytics/attribution/AppsFlyerService.h"
#include "database/dao/GeneralDao.h"
#include "engine/device/CrashReporter.h"
#include "engine/files/Resources.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
namespace {
bool IsMilestone(int level) {
  struct Interval {
    int Start, Step;
  };
  constexpr Interval intervals[] = {{10, 5}, {150, 10}, {300, 50}, {1000, 50}, {2000, 200}};
  constexpr int lastLevel = 10000;
  if (level > lastLevel) return false;
  // Finds the first interval that starts above the level, so the one before it applies. Level 160
  // falls to {150, 10} and matches, as 10 % 10 is 0, while 155 does not.
  const auto next = std::ranges::upper_bound(intervals, level, {}, &Interval::Start);
  if (next == std::begin(intervals)) return level == 1 || level == 3 || level == 5 || level == 7;
  const auto [start, step] = *std::prev(next);
  return (level - start) % step == 0;
}
// The file names further levels by which campaigns are measured.
bool IsListed(int level) {
  // The file is read at each call, which is why OnLevelWon keeps the answer for both its uses.
  const std::string levels = Resources::Instance().ReadText("Datasets/AppsFlyerLevelEvts").value_or("");
  return std::ranges::any_of(Split(levels, "\n"), [level](std::string_view line) { return ParseInt(line) == level; });
}

void SendFirstDaysLevel(int level, bool isWon) {
  if (level != 25 && level != 50 && level != 100) return;
  if (Clock::Instance().UtcNow() - GeneralDao::Instance().InstallDate() >= std::chrono::days(2)) return;
  AppsFlyerService::Instance().SendEvent({.Name = fmt::format("d1_level{}_end", level), .IsOnce = true});
  if (level == 25 && isWon) CrashReporter::Instance().LogEvent("d1_level25");
}
void SendWinStreak(int streak) {
  // A streak can match several milestones and sends an event for each: 150 matches 50 and 150.
  // Zero is excluded because it is divisible by all of them.
  for (const int milestone : {50, 100, 150, 200, 300, 500, 750, 1000})
    if (streak > 0 && streak % milestone == 0)
      AppsFlyerService::Instance().SendEvent({.Name = fmt::format("consecutive_{}level_win", milestone)});
}
}  // namespace

void AppsFlyerCheatPreventionService::OnLevelWon(int) {
  // The inventory must have moved on to the next level before this runs, so the level just won is
  // one less.
  const int nextLevel = InventoryService::Instance().CurrentLevel(), level = nextLevel - 1;
  const auto& crate = ApplicationStateService::Instance().LastShownCrateData;
  ++_levelWonCount;
  // Normally adds 1: a crate for level 41 with 42 as the next level, or no crate at all.
  _levelIncrementCountSum += std::abs((crate ? crate->LevelIndex : level) - nextLevel);
  if (!CanSendLevelEndEvtForAppsFlyer()) return;
  const auto& user = UserService::Instance();
  auto& attribution = AppsFlyerService::Instance();
  SendWinStreak(user.WinStreak());
  const bool isListed = IsListed(level);
  if (isListed || IsMilestone(level))
    attribution.SendEvent({.Name = fmt::format("level_{}_completed", level), .IsOnce = true, .IsS2S = true});
  if (isListed && user.WonLevelTryCount() == 0)
    attribution.SendEvent({.Name = fmt::format("level_{}_first_try_completed", level), .IsOnce = true, .IsS2S = true});
  SendFirstDaysLevel(level, true);
}
void AppsFlyerCheatPreventionService::OnLevelLost() {
  // After a loss the current level is still the one that was played, so nothing is subtracted.
  if (CanSendLevelEndEvtForAppsFlyer()) SendFirstDaysLevel(InventoryService::Instance().CurrentLevel(), false);
}

bool AppsFlyerCheatPreventionService::CanSendLevelEndEvtForAppsFlyer() const {
  // The division drops the remainder, so the average must stay below 2: a sum of 5 over 3 wins
  // passes, 6 does not. Before the first win the answer is no, which also avoids dividing by zero.
  return _levelWonCount > 0 && _levelIncrementCountSum / _levelWonCount <= 1;
}
}  // namespace game
