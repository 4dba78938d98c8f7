#include "publisher/HelvixAnalyticsService.h"

namespace game {
// PENDING(publisher): everything here, with the publisher's kit. All callers but sign-in, shop and ads stand already.
void HelvixAnalyticsService::TryInitialize() {}
void HelvixAnalyticsService::SetRemoteConfigData(const std::string&) {}
void HelvixAnalyticsService::TryLoadCachedConfigData() {}
void HelvixAnalyticsService::SetHelvixId(int64_t) {}
void HelvixAnalyticsService::SendAuthMethodEvent(SocialAccountType, const std::string&) {}
void HelvixAnalyticsService::SendTermsOfServiceViewEvent() {}
void HelvixAnalyticsService::SendTermsOfServiceAcceptEvent() {}
void HelvixAnalyticsService::SendAppsflyerDeviceTrackingEvent(const std::string&, const std::string&, bool) {}
void HelvixAnalyticsService::SendGameEconomyEvent(const EconomyChange&) {}
void HelvixAnalyticsService::SendPurchaseEvent(const Purchase&) {}
void HelvixAnalyticsService::SendAdImpressionEventAsync(const AdImpression&) {}
}  // namespace game
