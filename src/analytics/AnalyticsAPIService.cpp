#include "analytics/AnalyticsAPIService.h"

#include <algorithm>

#include "analytics/AnalyticsCommonDataService.h"
#include "analytics/AnalyticsEventSender.h"
#include "engine/core/Guid.h"
#include "foundation/logging/LogManager.h"

namespace game {
void AnalyticsAPIService::Initialize() {
  if (std::exchange(_isInitialized, true)) return;
  StartAnalytics();
}

void AnalyticsAPIService::StartAnalytics() {
  AnalyticsLibrary::Instance().StartSession();
  _isActive = true;
  AnalyticsEventSender::Instance().Start();
  LogManager::LogInfo(LogTag::Analytics, "Analytics started.");
}
void AnalyticsAPIService::StopAnalytics() {
  if (!std::exchange(_isActive, false)) return;
  if (auto* sender = AnalyticsEventSender::Find()) sender->Stop();
  AnalyticsLibrary::Instance().StopSession();
}

void AnalyticsAPIService::SetApplicationUserId(int64_t userId) {
  AnalyticsLibrary::Instance().SetUserId(userId > 0 ? std::optional(userId) : std::nullopt);
}
void AnalyticsAPIService::ClearData() {
  AnalyticsLibrary::Instance().ClearData();
}

AnalyticsAPIService::DeviceIdWithSource AnalyticsAPIService::GetDeviceIdWithSourceInfo() const {
  const auto& known = AnalyticsCommonDataService::Instance();
  if (known.DeviceId()) return {*known.DeviceId(), known.UsingAdvertisingIdAsDeviceId()};
  const auto& library = AnalyticsLibrary::Instance();
  const std::string id = library.DeviceId();
  constexpr std::string_view sharedByMany[] = {"", "0", "00", "00000000", "0000000000000000", "0000000000000202"};
  if (std::ranges::find(sharedByMany, id) == std::end(sharedByMany)) return {id, false};
  if (const auto& advertisingId = known.AdvertisingId(); !advertisingId.value_or("").empty())
    return {*advertisingId, true};
  const std::string userId = library.AnalyticsUserId();
  return {userId.empty() ? NewGuid() : userId, false};
}
}  // namespace game
