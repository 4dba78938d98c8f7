#pragma once
#include <optional>
#include <string>

#include "ads/AdConfigData.h"
#include "ads/InterstitialAd.h"

namespace game {
// What the next ad shall bring at least. It follows from what the last one has brought: the first step asks for more,
// each later one for less, and in the end any price will do. Without steps in the configuration, any price does.
class AdDynamicBidFloorController {
 public:
  AdDynamicBidFloorController() { Reset(); }
  // The configuration may change at any time.
  void SetConfig(const std::optional<AdRequestConfig>& config) { _config = config; }
  // Called after a login, because another player has another last ad.
  void Reset();

  // With two decimals, as the library wants it.
  std::optional<std::string> GetBidFloor() const;
  AdRequestStepData GetAdRequestStepData() const;

  void OnAdLoaded(const InterstitialAd& ad);
  // True if all steps have failed. The next request begins with the first one again.
  bool TryRegisterLoadFailure();
  // In seconds. `retryCount` is the number of waits before this one.
  int GetStepRetryWaitDuration(int retryCount) const;
  int GetMaxRetryCount() const;

  double PreviousEcpm() const { return _previousEcpm; }
  // "2 / 3", counted from 1; "No-floor" if any price will do.
  std::string DescribeStep() const;
  std::string DescribeTry() const;
  // The next least price, or why there is none.
  std::string DescribeBidFloor() const;

 private:
  bool IsNoFloorStep() const;
  int GetCurrentStepTryAmount() const;
  static double CalculateBidFloor(double ecpm, double coefficient);

  std::optional<AdRequestConfig> _config;
  size_t _stepIndex = 0;
  int _stepTryCount = 0;
  double _previousEcpm = 0;
};
}  // namespace game
