#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// How many coins a won level gives by its difficulty. Without a test there are none.
class LevelDifficultyCoinAbService final
    : public Service<LevelDifficultyCoinAbService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int DefaultPackLevelReward = 50;
  struct Coins {
    int Amount;
    bool IsFirstTryTestActive;  // only players who win at the first try get them
  };

  void Initialize(const std::string& data);
  void Reset() override { _packLevelReward = DefaultPackLevelReward; }

  // `tryCount` is how often the player has tried the level before. What a level gives stays as it was when it was first
  // asked for, so that the player gets what he has seen; the last few levels are remembered.
  Coins GetDifficultyCoinAmount(int difficulty, int level, int tryCount) const;
  // For a level that introduces new things, if PackLevelAbService has no test.
  int PackLevelReward() const { return _packLevelReward; }

 private:
  int _packLevelReward = DefaultPackLevelReward;
};
}  // namespace game
