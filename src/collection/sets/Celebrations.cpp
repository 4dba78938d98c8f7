#include "collection/sets/Celebrations.h"

namespace game {
Routine Celebrations::Play(std::vector<SetId>, bool) {
  co_return;
}
Routine Celebrations::Play(CardPacks::Results packs) {
  std::vector<SetId> sets;
  bool isStageDone = false;
  for (const auto& pack : packs) {
    for (const auto& set : pack.CompletedSets) sets.emplace_back(set.Id);
    isStageDone |= pack.IsAlbumFull;
  }
  if (!sets.empty()) co_await Play(std::move(sets), isStageDone);
}
}  // namespace game
