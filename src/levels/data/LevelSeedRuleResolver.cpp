#include "levels/data/LevelSeedRuleResolver.h"

#include <LevelData.pb.h>

#include <algorithm>
#include <limits>

#include "engine/core/Random.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
constexpr int RandomSelection = 0;

// Ten layouts in turn; never seed 0, from which everything would lie in one place.
int SeedOfTry(int tryNo) {
  return tryNo % 10 * 963 + 963;
}

int GetSeedBySeedRule(const LevelSeedRule& rule, int tryNo) {
  if (rule.seedselection() != RandomSelection)
    return rule.seeds(int((long(tryNo) - rule.startfailno()) % rule.seeds_size()));
  const int weighted = std::min(rule.seeds_size(), rule.seedweights_size());
  const auto weightOf = [&](int i) { return long(std::max(0, rule.seedweights(i))); };
  long all = 0;
  for (int i = 0; i < weighted; ++i) all += weightOf(i);
  long drawn = Random::Instance().Int(0, int(std::min<long>(all, std::numeric_limits<int>::max())));
  for (int i = 0; i < weighted; drawn -= weightOf(i++))
    if (weightOf(i) > drawn) return rule.seeds(i);
  return rule.seeds(0);
}
}  // namespace

int LevelSeedRuleResolver::CalculateSeedBySeedRule(const LevelData& variant, int tryNo, int easeStage, int failCount) {
  if (variant.seedrules().empty()) return SeedOfTry(tryNo);
  const LevelSeedRule* latest = nullptr;
  for (const auto& rule : variant.seedrules())
    if (rule.startfailno() <= tryNo && !rule.seeds().empty() && (!latest || rule.startfailno() > latest->startfailno()))
      latest = &rule;
  if (latest) return GetSeedBySeedRule(*latest, tryNo);
  LogManager::LogWarning(
      LogTag::Level,
      "Even though seed rules are given there is no seed rule applicable, and default seed is given in level "
      "{}_{:02} with fail count {}.",
      variant.no(), easeStage, failCount);
  return SeedOfTry(tryNo - 1);
}
}  // namespace game
