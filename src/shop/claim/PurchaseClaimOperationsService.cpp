#include "shop/claim/PurchaseClaimOperationsService.h"

#include <cmath>

#include "analytics/InventoryRecords.h"
#include "database/dao/PurchaseHistoryDaos.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "player/RewardUtils.h"
#include "player/ServerClaim.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "shop/billing/PurchaseRecords.h"
#include "shop/catalogue/ShopDataService.h"

namespace game {
namespace {
// The player for whom the store has delivered it; empty for a guest whom the game server does not know.
KeyPreference<std::string> PlayerOf(const std::string& transactionId) {
  return {"PurchaseOf_" + transactionId, "", KeyPreference<std::string>::Write::AtOnce};
}
ServerClaim ClaimOf(const std::string& transactionId) {
  return {"purchase_" + transactionId, 0, 0};
}

std::string GoodsKey(const std::string& productId) {
  return "goods_" + productId;
}
std::string ToText(const ShopPackageBase& package) {
  return Payload()
      .Add("type", int(package.Type))
      .Add("offer", package.OfferId)
      .Add("reason", package.InventoryChangeReason)
      .Add("rewards", RewardsByNumber(package.AllRewards()))
      .Text();
}
PurchaseGoods ToGoods(const std::string& text) {
  const auto json = ServerJson::Parse(text);
  return {ShopPackageType(json["type"].Integer()), json["offer"].Long(), json["reason"].Text(),
          RewardUtils::DeserializeRewardsData(json["rewards"])};
}

PurchaseHistoryEntity HistoryOf(const BillingProduct& product, bool isRetry) {
  // In whole units, and halves to the even neighbour.
  const double value =
      std::nearbyint(ParseNumber<double>(ShopDataService::GetDefaultPrice(product.Identifier)).value_or(0));
  return {.BundleId = product.Identifier,
          .BundleValue = int(value),
          .Currency = product.Currency,
          .Price = product.Price,
          .Timestamp = std::to_string(TimeService::Instance().CurrentTimeInSeconds()),
          .IsRetry = int(isRetry)};
}
}  // namespace

bool PurchaseClaimOperationsService::IsHomeOpen() {
  return ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope);
}

bool PurchaseClaimOperationsService::RecordStart(const PurchaseRequest& request) {
  const ShopPackageBase& package = *request.Package;
  return UserPropertiesDao::Instance().Write([&] {
    UserPropertiesDao::Instance().SetValue(GoodsKey(package.ProductId), ToText(package));
    UncompletedPurchaseHistoryDao::Instance().Record(package.ProductId, request.From,
                                                     GetEvtShowReasonWithEgoCount(EnumName(request.Trigger)));
  });
}

auto PurchaseClaimOperationsService::Receive(const std::string& transactionId) -> Standing {
  const std::string player = std::to_string(UserService::Instance().UserId());
  const auto known = PlayerOf(transactionId);
  if (known().empty() && player != "0") known.Set(player);
  if (!known().empty() && known() != player) return Standing::NotNow;
  const ServerClaim claim = ClaimOf(transactionId);
  if (claim.IsPaid()) return Standing::Granted;
  if (_granted.contains(transactionId)) return Standing::NotNow;
  claim.Note();
  return Standing::Open;
}

PurchaseGoods PurchaseClaimOperationsService::GoodsOf(const std::string& productId) {
  const auto noted = UserPropertiesDao::Instance().GetValue<std::string>(GoodsKey(productId));
  if (!noted.empty()) return ToGoods(noted);
  // Another device has bought it, or another player.
  const ShopPackage package = ShopDataService::GetPackageToClaim(productId);
  return package ? ToGoods(ToText(*package)) : PurchaseGoods();
}

auto PurchaseClaimOperationsService::TryGrant(const BillingPurchase& purchase, const BillingProduct& product,
                                              bool isRetry) -> std::optional<Grant> {
  if (_granted.contains(purchase.TransactionId)) return {};
  Grant grant{GoodsOf(purchase.ProductId), false};
  const PurchaseGoods& goods = grant.Goods;
  const auto& kinds = Listed<PurchaseKind>::All();
  const auto kind = std::ranges::find(kinds, goods.Type, &PurchaseKind::At);
  bool isGranted = false;
  auto& properties = UserPropertiesDao::Instance();
  grant.IsStored = properties.Write([&] {
    if (goods.Reason.empty() || (kind != kinds.end() && !kind->MarkAsPaid(goods.OfferId))) return;
    const auto mark = [&] {
      PurchaseHistoryDao::Instance().Record(HistoryOf(product, isRetry));
      properties.DeleteValue(GoodsKey(purchase.ProductId));
    };
    isGranted = ClaimOf(purchase.TransactionId)
                    .TryGrant(goods.Rewards, mark,
                              {.Reason = ClaimReason{goods.Reason}, .Forced = true, .IsSeenArriving = IsHomeOpen()});
  });
  if (!isGranted) {
    LogManager::ReportError(LogTag::Purchase, "The player has nothing that {} could be for", purchase.ProductId);
    return {};
  }
  _granted.insert(purchase.TransactionId);
  return grant;
}

void PurchaseClaimOperationsService::Refuse(const std::string& transactionId) {
  ClaimOf(transactionId).Forget();
}
void PurchaseClaimOperationsService::Forget(const std::string& transactionId) {
  PlayerOf(transactionId).Delete();
}
}  // namespace game
