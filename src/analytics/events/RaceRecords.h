#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "player/RewardData.h"

namespace game {
// The state of the star race or the duck race when analytics are told of it.
struct RaceInfo {
  int EventId = 0;
  FeatureVariantData Variant{};
  int Stage = 0, TryCount = 0;
  int Score = 0;  // stars, or won levels
  int Rank = 0;   // 0 while nobody races
  struct Opponent {
    int64_t Id = 0;
    int Score = 0;
  };
  std::optional<std::vector<Opponent>> Opponents{};  // in the order of the race; empty while there are none
  int64_t WinnerId = -1;                             // of an opponent; -1 for the player
  int64_t DurationInSeconds = 0;                     // of the star race's stage
};

namespace GameAnalytics {
// The server has let the player into a stage.
void SendRiriDudaEnterData(const RaceInfo& race);
// A stage is finished; a lost one gives no rewards.
void SendRiriDudaClaimData(const RaceInfo& race, std::span<const RewardData> rewards);
// The info or result dialog is shown. `race` has opponents only while a stage runs or has just ended.
void SendRiriDudaDialogOpenData(const RaceInfo& race);

void SendDiviVoriEnterData(const RaceInfo& race);
void SendDiviVoriClaimData(const RaceInfo& race, std::span<const RewardData> rewards);
void SendDiviVoriDialogOpenData(const RaceInfo& race);
}  // namespace GameAnalytics
}  // namespace game
