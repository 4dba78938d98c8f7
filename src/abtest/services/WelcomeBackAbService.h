#pragma once
#include <cstdint>
#include <string>

#include "abtest/services/LevelEase.h"
#include "foundation/scopes/Service.h"
#include "player/RewardData.h"

namespace game {
// What a player gets who has been away for at least MinDurationInHours.
struct WelcomeBackDatum {
  int MinDurationInHours = 0;
  LevelEase Ease{};
  std::vector<game::RewardData> RewardData{};
  bool ActivateSuperBall = false, ActivateChiefsTool = false;
  bool IsAnyRewardAvailable() const { return !RewardData.empty() || ActivateSuperBall || ActivateChiefsTool; }
};

class WelcomeBackAbService final : public Service<WelcomeBackAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _data = Default(); }

  // The entry for the longest absence that the player has reached; null if he was not away for long.
  const WelcomeBackDatum* TryGetEligibleWelcomeBackDatum(int64_t secondsAway) const;
  // The next levels get easier.
  void ConsumeWelcomeBackLevelModificationData(const WelcomeBackDatum& datum) const;

 private:
  static std::vector<WelcomeBackDatum> Default();
  std::vector<WelcomeBackDatum> _data = Default();  // the longest absence first
};
}  // namespace game
