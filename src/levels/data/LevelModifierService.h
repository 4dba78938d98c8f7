#pragma once
#include <functional>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"

namespace game {
// Who wants a level easier or harder. The numbers are stored.
enum class LevelModifierReason { WelcomeBack, PostPurchase, TreasureCave0, TreasureCave1, SuperBall, DynamicSuperBall };

// Changes to single levels that other features ask for: more or less time, more or fewer matches. They are kept until
// the player has passed the level.
class LevelModifierService final : public Service<LevelModifierService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int DefaultMinLevelDuration = 105, DefaultMaxItemCount = 402;

  // Forgets the changes to levels that the player has passed.
  void Initialize();
  // What is asked for twice counts once, at its larger value. Ratios are shares of the level's time and items; a
  // negative `decreaseItemRatio` adds items. The caller has the level loaded again where it may be the current one.
  void ConsumeLevelModificationData(int levelIndex, int extraTimeInSeconds, LevelModifierReason reason,
                                    float extraDurationRatio, float decreaseItemRatio,
                                    int minLevelDuration = DefaultMinLevelDuration,
                                    int maxItemCount = DefaultMaxItemCount);
  bool IsLevelModified(int levelIndex) const;
  // The letters that mark the level's name, one or two for each reason.
  std::string TryGetLevelModifierTags(int levelIndex) const;
  // Changes both in place. Tells whether there was anything to change.
  bool TryModifyLevel(LevelData& variant, LevelBaseData& base, int levelIndex) const;
  // Forgets the changes to a level when nobody but these asked for them.
  bool TryDeleteLevelModification(int levelIndex, const std::vector<LevelModifierReason>& reasons);
};
}  // namespace game
