#include "shop/webstore/WebStoreDataService.h"

#include <WebStore/getWebStoreDataMessage.pb.h>
#include <WebStore/getWebStoreDataResponseMessage.pb.h>

#include "abtest/SegmentVariantRelatedDataResolver.h"
#include "backend/CommandOf.h"
#include "backend/GameBackendService.h"
#include "database/dao/FeatureDataDaos.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
class GetWebStoreDataCommand final
    : public CommandOf<pb::GET_WEB_STORE_DATA_MSG, pb::GetWebStoreDataMessage, pb::GetWebStoreDataResponseMessage> {
 public:
  GetWebStoreDataCommand() { _request.set_version(WebStoreDataDao::Instance().RemoteDataVersion()); }

 private:
  void OnReply(const Answer& answer) override {
    WebStoreDataService::Instance().OnWebStoreDataReceived(answer.data(), answer.version());
  }
  void OnFailure(ReplyReason) override {}  // what is stored holds
};
}  // namespace

void WebStoreDataService::Initialize() {
  ControllerInjectorBase::Initialize();
  SegmentVariantRelatedDataResolverService::Instance().Register(*this);
}
void WebStoreDataService::OnMainSceneInitialize() {
  // Another player may have signed in, for whom the data says something else.
  SegmentVariantRelatedDataResolverService::Instance().Refresh(*this);
  GameBackendService::Instance().Send(std::make_shared<GetWebStoreDataCommand>());
}
void WebStoreDataService::AddGetWebStoreDataCommand(CommandList& commands) {
  commands.push_back(std::make_shared<GetWebStoreDataCommand>());
}
void WebStoreDataService::OnWebStoreDataReceived(const std::string& json, int version) {
  if (!json.empty() && WebStoreDataDao::Instance().TryTakeOver(json, version))
    SegmentVariantRelatedDataResolverService::Instance().Refresh(*this);
}

std::string WebStoreDataService::FeatureData() const {
  return WebStoreDataDao::Instance().LocalData().Text().value_or("");
}
void WebStoreDataService::OnDataResolved(const std::optional<std::string>& data) {
  const auto shipped = [] {
    return SegmentVariantRelatedDataResolver::Resolve(WebStoreDataDao::Instance().ShippedData().Text().value_or(""), {},
                                                      {});
  };
  if (!data) LogManager::LogInfo(LogTag::Purchase, "Resolved data is null, using default data.");
  _data.emplace((data ? data : shipped()).value_or("{}"));
  OnChanged();
}

bool WebStoreDataService::IsEnabled() const {
  return _data && _data->IsEnabled() && KeyPrefsUtils::IsWebStoreEnabledByConfig();
}
bool WebStoreDataService::IsWebStoreEnabledFor(const ShopPackageBase& package) const {
  return IsEnabled() && _data->IsWebStoreEnabled(package);
}
bool WebStoreDataService::IsFirstPurchaseEnabled(const ShopPackageBase& package) const {
  return IsEnabled() && _data->IsFirstPurchaseEnabled(package);
}
int WebStoreDataService::GetBonusCoins(const ShopPackageBase& package, bool isFirstPurchase) const {
  return IsEnabled() ? _data->GetBonusCoins(package, isFirstPurchase) : 0;
}
}  // namespace game
