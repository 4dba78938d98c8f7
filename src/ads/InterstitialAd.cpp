#include "ads/InterstitialAd.h"

#include <cmath>

#include "engine/core/Guid.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"

namespace game {
InterstitialAd::InterstitialAd(const AdMediation::Ad& ad, game::AdUnit unit, int64_t responseTime,
                               AdRequestStepData stepData)
    : Id(fmt::format("{}_{}", UserService::Instance().UserId(), NewGuid())),
      AdUnit(std::move(unit)),
      Adapter(ad.Network),
      Placement(ad.Placement),
      RevenuePrecision(ad.Precision),
      DspName(ad.DspName),
      AdFormat(ad.Format),
      AdInfoCreativeId(ad.Creative),
      Revenue(ad.Revenue),
      Latency(ad.Latency),
      ResponseTime(responseTime),
      StepData(stepData) {}

bool InterstitialAd::IsSameAs(const AdMediation::Ad& ad) const {
  constexpr double smallestDifference = 0.00001;
  const char* const difference = ad.Network != Adapter                                 ? "Adapter name"
                                 : ad.Unit != AdUnit.Id                                ? "Ad unit id"
                                 : std::abs(ad.Revenue - Revenue) > smallestDifference ? "Revenue"
                                 : ad.Precision != RevenuePrecision                    ? "Revenue precision"
                                                                                       : nullptr;
  if (difference)
    LogManager::LogWarning(LogTag::Ads, "Ad info is not equal with shown ad info. {} is not equal.", difference);
  return !difference;
}

std::string InterstitialAd::ToString() const {
  return fmt::format("Id: {}, AdUnit: {}, Adapter: {}, Revenue: {}, RevenuePrecision: {}, Placement: {}, Latency: {}",
                     Id, AdUnit.Name, Adapter, Revenue, RevenuePrecision, Placement, Latency);
}
}  // namespace game
