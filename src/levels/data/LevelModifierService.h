#pragma once
#include <functional>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"

namespace game {
// Why a level is made easier or harder. The numbers are stored.
enum class LevelModifierReason { WelcomeBack, PostPurchase, TreasureCave0, TreasureCave1, SuperBall, DynamicSuperBall };

// Changes to single levels that other features ask for: more or less time, more or fewer matches. They are kept until
// the player has passed the level.
class LevelModifierService final : public Service<LevelModifierService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int DefaultMinLevelDuration = 105, DefaultMaxItemCount = 402;

  // Forgets the changes to levels that the player has passed.
  void Initialize();
  // Changes to the same level do not add up: the larger value counts. Ratios are shares of the level's time and items;
  // a negative `decreaseItemRatio` adds items. If the level may be the current one, the caller must have it loaded
  // again.
  void ConsumeLevelModificationData(int levelIndex, int extraTimeInSeconds, LevelModifierReason reason,
                                    float extraDurationRatio, float decreaseItemRatio,
                                    int minLevelDuration = DefaultMinLevelDuration,
                                    int maxItemCount = DefaultMaxItemCount);
  bool IsLevelModified(int levelIndex) const;
  // The letters that mark the level's name, one or two for each reason.
  std::string TryGetLevelModifierTags(int levelIndex) const;
  // Changes both in place. Tells whether there was anything to change.
  bool TryModifyLevel(LevelData& variant, LevelBaseData& base, int levelIndex) const;
  // Forgets the changes to a level if they were made for no other reasons than these.
  bool TryDeleteLevelModification(int levelIndex, const std::vector<LevelModifierReason>& reasons);
};
}  // namespace game
