/*
 * Plays a level many times and sums up how it went. Each layout gets its own random numbers, which
 * resolve the groups and then build the heap, and the attempts are dealt out over the layouts in
 * turn. They run by the rules alone or, if there is a RealGame, in that.
 */
#include "Trial.h"

#include <LevelData.pb.h>

#include <algorithm>

#include "RealGame.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "levels/data/LevelSeedRuleResolver.h"

namespace game {
std::vector<int> Tester::LayoutsOf(const LevelData& variant) {
  constexpr int inTurn = 10;
  std::vector<int> layouts;
  for (const auto& rule : variant.seedrules()) layouts.insert(layouts.end(), rule.seeds().begin(), rule.seeds().end());
  for (int tryNo = 1; variant.seedrules().empty() && tryNo <= inTurn; ++tryNo)
    layouts.push_back(LevelSeedRuleResolver::CalculateSeedBySeedRule(variant, tryNo, 0, 0));
  return layouts;
}

Trial Tester::Play(const LevelPair& level, double duration, const Player& player, int attempts) const {
  constexpr double endless = 1e6;
  if (duration == 0) duration = endless;
  Trial trial{};
  const auto layouts = LayoutsOf(level.Variant);
  const int count = int(layouts.size());
  for (int layout = 0; layout < std::min(count, attempts); ++layout) {
    TarvoXorShiftRandom random(layouts[size_t(layout)]);
    const auto resolved = _tags.ResolveItemTags(level.Base, level.Variant, random);
    if (!resolved) return {};
    const Heap heap(*resolved, _items, random);
    // With 10 layouts and 25 attempts, layout 3 gets attempts 3, 13 and 23. The seed depends on
    // the attempt alone, so a repeated trial has the same players.
    for (int attempt = layout; attempt < attempts; attempt += count) {
      const int seed = 1000 + attempt;
      const Attempt played = _game ? _game->Play(level, _tags, duration, player, layouts[size_t(layout)], seed)
                                   : game::Play(heap, duration, player, seed);
      trial.TrayFull += played.How == Attempt::End::TrayFull;
      trial.Taps += played.Taps;
      if (played.How == Attempt::End::Won) trial.Seconds.push_back(played.Seconds);
    }
  }
  // MedianSeconds takes the middle element, so the times must be in order.
  std::ranges::sort(trial.Seconds);
  trial.Won = double(trial.Seconds.size()) / attempts;
  trial.TrayFull /= attempts;
  trial.Taps /= attempts;
  return trial;
}
}  // namespace game
