#include "ads/AdDynamicBidFloorController.h"

#include <algorithm>
#include <cmath>

#include "database/dao/UserPropertiesDao.h"
#include "engine/device/Device.h"

namespace game {
namespace {
constexpr double MinBidFloor = 0.005, MaxBidFloor = 5000;
constexpr int DefaultRetryCount = 5, NoFloorTryCount = 8, NoFloorFixedWaitTryCount = 3;
constexpr int DefaultRetryWaitDurations[] = {3, 5, 8, 10, 10};  // seconds

bool IsPlayerKnown() {
  return ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope);
}
// This network reports other prices than it pays.
bool HidesItsPrice(std::string network) {
  std::ranges::transform(network, network.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return network.find("facebook") != network.npos || network.find("meta") != network.npos;
}
}  // namespace

void AdDynamicBidFloorController::Reset() {
  _stepIndex = 0;
  _stepTryCount = 0;
  _previousEcpm = IsPlayerKnown() ? UserPropertiesDao::Instance().LastLoadedAdEcpm() : 0;
}

double AdDynamicBidFloorController::CalculateBidFloor(double ecpm, double coefficient) {
  return std::min(coefficient * ecpm, MaxBidFloor);
}
bool AdDynamicBidFloorController::IsNoFloorStep() const {
  return _stepIndex >= _config->Steps.size() ||
         CalculateBidFloor(_previousEcpm, _config->Steps[_stepIndex].Coefficient) < MinBidFloor;
}
std::optional<std::string> AdDynamicBidFloorController::GetBidFloor() const {
  if (!_config || IsNoFloorStep()) return {};
  return fmt::format("{:.2f}", CalculateBidFloor(_previousEcpm, _config->Steps[_stepIndex].Coefficient));
}
AdRequestStepData AdDynamicBidFloorController::GetAdRequestStepData() const {
  constexpr double digits = 1e5;
  AdRequestStepData data{.PreviousEcpm = std::nearbyint(_previousEcpm * digits) / digits};
  if (!_config) return data;
  if (IsNoFloorStep()) {
    data.StepIncreaseIndex = AdRequestStepData::NoFloorStepIndex;
  } else {
    data.StepIncreaseIndex = int(_stepIndex);
    data.StepIncreaseCoefficient = _config->Steps[_stepIndex].Coefficient;
  }
  return data;
}

void AdDynamicBidFloorController::OnAdLoaded(const InterstitialAd& ad) {
  _stepIndex = 0;
  _stepTryCount = 0;
  double ecpm = ad.Ecpm();
  if (ecpm <= 0) return;
  if (HidesItsPrice(ad.Adapter))
    ecpm = ad.StepData.StepIncreaseCoefficient > 0
               ? CalculateBidFloor(ad.StepData.PreviousEcpm, ad.StepData.StepIncreaseCoefficient)
               : std::max(_previousEcpm, ecpm);
  _previousEcpm = ecpm;
  if (_config && IsPlayerKnown()) UserPropertiesDao::Instance().LastLoadedAdEcpm.Set(ecpm);
}

int AdDynamicBidFloorController::GetCurrentStepTryAmount() const {
  return IsNoFloorStep() ? NoFloorTryCount : _config->Steps[_stepIndex].TryAmount;
}
std::string AdDynamicBidFloorController::DescribeStep() const {
  if (!_config) return "none";
  return IsNoFloorStep() ? "No-floor" : fmt::format("{} / {}", _stepIndex + 1, _config->Steps.size());
}
std::string AdDynamicBidFloorController::DescribeTry() const {
  return _config ? fmt::format("{} / {}", _stepTryCount + 1, GetCurrentStepTryAmount()) : "none";
}
std::string AdDynamicBidFloorController::DescribeBidFloor() const {
  if (!_config) return "none (no ad request config)";
  return _previousEcpm <= 0 ? "none (no previous eCPM)" : GetBidFloor().value_or("none (no-floor step)");
}

bool AdDynamicBidFloorController::TryRegisterLoadFailure() {
  if (!_config || Device::Instance().Network() == Reachability::None) return false;
  const bool isLastStep = IsNoFloorStep();
  if (++_stepTryCount < GetCurrentStepTryAmount()) return false;
  _stepTryCount = 0;
  _stepIndex = isLastStep ? 0 : _stepIndex + 1;
  return isLastStep;
}

int AdDynamicBidFloorController::GetStepRetryWaitDuration(int retryCount) const {
  int wait = retryCount;
  if (_config) wait = IsNoFloorStep() ? std::max(0, _stepTryCount - (NoFloorFixedWaitTryCount - 1)) : 0;
  return DefaultRetryWaitDurations[std::min(wait, int(std::size(DefaultRetryWaitDurations)) - 1)];
}
int AdDynamicBidFloorController::GetMaxRetryCount() const {
  if (!_config) return DefaultRetryCount;
  int count = NoFloorTryCount;
  for (const auto& step : _config->Steps) count += step.TryAmount;
  return count;
}
}  // namespace game
