#include "Trial.h"

#include <algorithm>
#include <limits>

#include "foundation/helpers/TarvoXorShiftRandom.h"

namespace game {
Trial Tester::Play(const LevelPair& level, double duration, const Player& player, int attempts) const {
  constexpr int layouts = 10;
  if (duration == 0) duration = std::numeric_limits<double>::infinity();
  Trial trial{};
  for (int layout = 0; layout < layouts; ++layout) {
    const int seed = (layout + 1) % layouts * 963 + 963;
    TarvoXorShiftRandom random(seed);
    const auto resolved = _tags.ResolveItemTags(level.Base, level.Variant, random);
    if (!resolved) return {};
    const Heap heap(resolved->Variant, _items, seed);
    for (int attempt = layout; attempt < attempts; attempt += layouts) {
      const Attempt played = game::Play(heap, duration, player, 1000 + attempt);
      trial.TrayFull += played.How == Attempt::End::TrayFull;
      trial.Taps += played.Taps;
      if (played.How == Attempt::End::Won) trial.Seconds.push_back(played.Seconds);
    }
  }
  std::ranges::sort(trial.Seconds);
  trial.Won = double(trial.Seconds.size()) / attempts;
  trial.TrayFull /= attempts;
  trial.Taps /= attempts;
  return trial;
}
}  // namespace game
