#pragma once
#include <span>

#include "analytics/FeatureVariantData.h"
#include "database/dao/events/RivetPassMetaDao.h"
#include "player/RewardData.h"

namespace game {
// The state of the pass when an event is reported.
struct RivetPassInfo {
  int PassId = -1;
  FeatureVariantData Variant{};
  int LastStep = -1;  // the last one that is reached
  int Progress = 0;   // all stars
  bool IsPremium = false;
};
RivetPassInfo GetRivetPassInfo();

namespace GameAnalytics {
// `from`: the place where it was bought.
void SendRivetPassActivateData(const RivetPassInfo& pass, const std::string& from);
void SendRivetPassDialogOpenData(const RivetPassInfo& pass);
void SendRivetPassStepClaimData(const RivetPassInfo& pass, int step, PassPathType path,
                                std::span<const RewardData> rewards);
// A teammate's gift, which came with his premium pass.
void SendRivetPassGiftClaimData(const RivetPassInfo& pass, int64_t teamId, int64_t giftOwnerId,
                                std::span<const RewardData> rewards);
}  // namespace GameAnalytics
}  // namespace game
