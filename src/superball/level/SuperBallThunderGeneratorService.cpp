#include "superball/level/SuperBallThunderGeneratorService.h"

#include <AudioTags.h>

#include <algorithm>
#include <numeric>

#include "foundation/containers/LockCounter.h"
#include "foundation/pools/PoolingServices.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "superball/SuperBallService.h"
#include "superball/level/SuperBallThunder.h"
#include "system/AudioService.h"

namespace game {
namespace {
constexpr float BoltInterval = 0.05f, Aftermath = 0.45f;  // seconds
constexpr Vec3 ShakeStrength{0.05f, 0.05f, 0};
}  // namespace

void SuperBallThunderGeneratorService::CreateThunders(std::vector<Ref<MatchItem>> targets) {
  ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope, Strike(std::move(targets)));
}

Routine SuperBallThunderGeneratorService::Strike(std::vector<Ref<MatchItem>> targets) {
  // Each bolt keeps this hold until it has gone.
  const auto lightning =
      std::make_shared<LockHold>(GameplaySceneStateService::Instance().SuperBallLightningLock.Hold());
  targets = InOrder(std::move(targets));
  const float shakeTime = float(targets.size() - 1) * BoltInterval + Aftermath;
  for (size_t i = 0; i < targets.size(); ++i) {
    if (!targets[i]) continue;  // the target has gone with its board
    const auto onImpact = [isFirst = i == 0, shakeTime] {
      if (isFirst) GameplayBoardService::Instance().ShakeBoard(ShakeStrength, shakeTime);
      GameplayActionService::Instance().OnItemVisuallyCollected(1, ItemCollectType::SuperBall);
    };
    auto& bolt = static_cast<SuperBallThunder&>(GameplayPoolingService::Instance().Spawn(SuperBallThunder::Path));
    bolt.Initialize(*targets[i], {&bolt, onImpact}, lightning, i % 2 == 0);
    co_await Seconds(BoltInterval);
  }
}

// If hardly anything else is left, the order does not matter.
std::vector<Ref<MatchItem>> SuperBallThunderGeneratorService::InOrder(std::vector<Ref<MatchItem>> targets) {
  const int left = MatchService::Instance().GetUsableMatchItemCount() +
                   GameplayBoardService::Instance().GetMatchItemCount() + int(targets.size());
  if (MatchService::MatchSize * SuperBallService::Instance().SuperPowerRocket() >= left) return targets;
  std::erase_if(targets, [](const auto& target) { return !target; });
  std::vector<float> places;
  for (const auto& target : targets) places.push_back(target->Object().Position().x);
  std::vector<Ref<MatchItem>> sorted;
  for (const size_t next : SortByXDistance(places)) sorted.push_back(targets[next]);
  return sorted;
}

std::vector<size_t> SuperBallThunderGeneratorService::SortByXDistance(const std::vector<float>& places) {
  constexpr float neighbourhood = 0.8f;
  constexpr size_t remembered = 4;  // bolts whose neighbours are spared
  const auto distance = [&](size_t a, size_t b) { return std::abs(places[a] - places[b]); };
  const auto areNeighbours = [&](size_t a, size_t b) { return distance(a, b) < neighbourhood; };

  std::vector<size_t> left(places.size()), order;
  std::iota(left.begin(), left.end(), 0);
  const auto take = [&](std::vector<size_t>::iterator next) {
    order.push_back(*next);
    left.erase(next);
  };
  if (left.empty()) return order;
  // The first one has the most neighbours among those behind it.
  take(std::ranges::max_element(left, {}, [&](size_t each) {
    return std::count_if(left.begin() + long(each) + 1, left.end(), [&](size_t i) { return areNeighbours(each, i); });
  }));

  std::vector<std::vector<size_t>> spared;
  while (!left.empty()) {
    const size_t current = order.back();
    std::vector<size_t> near;
    std::ranges::copy_if(left, std::back_inserter(near), [&](size_t i) { return areNeighbours(current, i); });
    if (near.size() == left.size()) near.clear();
    if (order.size() > remembered && order.size() - remembered - 1 < spared.size())
      spared[order.size() - remembered - 1].clear();
    spared.push_back(std::move(near));

    const auto isSpared = [&](size_t i) {
      return std::ranges::any_of(spared, [i](const auto& some) { return std::ranges::find(some, i) != some.end(); });
    };
    auto next = left.end();
    for (auto i = left.begin(); i != left.end(); ++i)
      if (!isSpared(*i) && (next == left.end() || distance(current, *i) > distance(current, *next))) next = i;
    if (next != left.end())
      take(next);
    else
      std::ranges::find_if_not(spared, &std::vector<size_t>::empty)->clear();
  }
  return order;
}
}  // namespace game
