/*
 * Keeps the charge of a level as one running total and lets a shown charge follow it. Collected
 * items raise the total at once; Step then moves the shown charge and tells the listeners.
 * Separate counters hold the charges earned, shown as full and thrown. Initialize has to come
 * before OverrideCurrentCharge, which does not reset the last two.
 */
#include "superball/level/SuperBallGeneratorService.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "player/GameplayCacheService.h"
#include "superball/SuperBallService.h"

namespace game {
namespace {
constexpr float NearlyFull = 0.965f, NearlyEmpty = 0.05f;  // count as full and as empty
}  // namespace

void SuperBallGeneratorService::Initialize() {
  _totalCharge = _currentCharge = 0;
  _filledChargeCount = _shownChargeCount = _thrownCount = 0;
  _itemsCollected = GameplayActionService::Instance().OnItemVisuallyCollected.Subscribe(
      {this, [this](int count, ItemCollectType type) { OnItemVisuallyCollected(count, type); }});
}

void SuperBallGeneratorService::OnItemVisuallyCollected(int itemCount, ItemCollectType collectType) {
  if (collectType == ItemCollectType::Match || collectType == ItemCollectType::Magnet) IncreaseCharge(itemCount);
}
void SuperBallGeneratorService::IncreaseCharge(int itemCount) {
  const float matchCount = SuperBallService::Instance().MatchCount();
  if (matchCount <= 0) return;
  // With a MatchCount of 10 and matches of 3, three items add 0.1.
  _totalCharge += float(itemCount) / matchCount / float(MatchService::MatchSize);
  const float whole = std::floor(_totalCharge), rest = _totalCharge - whole;
  // A total of 0.97 becomes 1 and so earns a ball.
  if (rest >= NearlyFull)
    _totalCharge = whole + 1;
  else if (rest <= NearlyEmpty)
    _totalCharge = whole;
  _filledChargeCount = int(_totalCharge);
  Save();
}

bool SuperBallGeneratorService::HasCaughtUp() const {
  return _currentCharge >= _totalCharge - float(_shownChargeCount);
}
void SuperBallGeneratorService::Step() {
  const float seconds = Clock::Instance().FrameTime();
  if (!HasCaughtUp()) Fill(seconds);
  // Asked again after Fill, so draining waits until the shown charge has reached the total.
  if (!GameplaySceneStateService::Instance().IsSuperBallChargeReduceLocked() && HasCaughtUp()) Drain(seconds);
  OnUpdateCalled();
}
void SuperBallGeneratorService::Fill(float seconds) {
  // From 0.9, a step of 0.2 towards a total of 1.5 gives 1.1: one charge is filled and 0.1
  // remains. The counters are settled before the listeners hear of it.
  const float charge = std::clamp(_currentCharge + seconds, 0.f, _totalCharge - float(_shownChargeCount));
  const int filled = int(charge);
  _shownChargeCount += filled;
  SetCurrentCharge(charge - float(filled));
  for (int i = 0; i < filled; ++i) OnChargeFilled();
}
// Balls that were earned are never taken back. During the lesson nothing is lost, so that slow players get their ball,
// too.
void SuperBallGeneratorService::Drain(float seconds) {
  if (SuperBallService::Instance().IsOnGameplayTutorial()) return;
  // The time for a whole charge: at 20, each second takes 0.05. Only the part above the earned
  // balls shrinks.
  const float secondsForAll = SuperBallService::Instance().TimeReductions(),
              rest = _totalCharge - float(_filledChargeCount);
  if (secondsForAll <= 0 || rest <= 0) return;
  _totalCharge = float(_filledChargeCount) + std::clamp(rest - seconds / secondsForAll, 0.f, 1.f);
  SetCurrentCharge(std::clamp(_totalCharge - float(_shownChargeCount), 0.f, 1.f));
  Save();
}

void SuperBallGeneratorService::SetCurrentCharge(float charge) {
  _currentCharge = charge;
  OnChargeUpdated(charge);
}
void SuperBallGeneratorService::OnBallThrown() {
  ++_thrownCount;
  Save();
}
void SuperBallGeneratorService::Save() const {
  // A total of 3.4 with 2 balls thrown is saved as 1.4: one ball owed and 0.4 of the next.
  GameplayCacheService::Instance().SuperBallCharge = _totalCharge - float(_thrownCount);
}
void SuperBallGeneratorService::OverrideCurrentCharge(float charge) {
  constexpr float most = 50;
  _totalCharge = charge > 0 ? std::min(charge, most) : 0;
  _filledChargeCount = int(_totalCharge);
  // With balls owed, the ring starts empty and Fill runs through them again, which raises
  // OnChargeFilled for each. A mere fraction is shown at once.
  SetCurrentCharge(_filledChargeCount == 0 ? _totalCharge : 0);
  Save();
}
}  // namespace game
