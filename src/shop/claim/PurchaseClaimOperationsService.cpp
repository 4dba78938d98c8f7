#include "shop/claim/PurchaseClaimOperationsService.h"

#include <cmath>

#include "abtest/UserSegmentationService.h"
#include "abtest/services/PostPurchaseModificationAbService.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/PurchaseHistoryDaos.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "player/InboxService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/PlayerChange.h"
#include "player/RewardUtils.h"
#include "player/ServerClaim.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "shop/billing/PurchaseRecords.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/PurchaseRetryClaimFlowTask.h"
#include "shop/claim/PurchaseStoreSelectionDialog.h"

namespace game {
namespace {
// The player for whom the store has delivered the purchase.
KeyPreference<std::string> PlayerOf(const std::string& transactionId) {
  return {"PurchaseOf_" + transactionId, "", KeyPreference<std::string>::Write::AtOnce};
}
// Whether that player's account was deleted, or he was a guest whom the game server did not know yet. What he has paid
// for then goes to whoever plays on.
bool IsGone(const std::string& player) {
  const int64_t id = ParseNumber<int64_t>(player).value_or(0);
  return id == 0 || !DatabaseHelperService::Instance().IsUserDatabaseExist(id);
}
std::string PresentPlayer() {
  return std::to_string(UserService::Instance().UserId());
}
// Who has ordered the product in the phone's store on this device, and waits for it: one for each order, the latest
// first. The player's own data knows what he has ordered.
KeyPreference<std::vector<std::string>> BuyersOf(const std::string& productId) {
  return {"BuyersOf_" + productId, {}, KeyPreference<std::vector<std::string>>::Write::AtOnce};
}
// Takes the latest of them off. Empty if there is none.
std::string TakeBuyer(const std::string& productId) {
  auto buyers = BuyersOf(productId)();
  if (buyers.empty()) return {};
  const std::string latest = buyers.front();
  buyers.erase(buyers.begin());
  BuyersOf(productId).Set(buyers);
  return latest;
}
ServerClaim ClaimOf(const std::string& transactionId) {
  return {"purchase_" + transactionId, 0, 0};
}

// The player's open orders of a product in the phone's store: a line for each, the latest first. The store does not say
// which of them it has sold.
std::string OrdersKey(const std::string& productId) {
  return "goods_" + productId;
}
std::string OrdersOf(const std::string& productId) {
  return UserPropertiesDao::Instance().GetValue<std::string>(OrdersKey(productId));
}
// Takes the latest of them off.
std::string TakeOrder(UserPropertiesDao& player, const std::string& productId) {
  const auto orders = player.GetValue<std::string>(OrdersKey(productId));
  const size_t end = std::min(orders.find('\n'), orders.size() - 1) + 1;  // 0 if there is none
  player.SetValue(OrdersKey(productId), orders.substr(end));
  return orders.substr(0, end);
}
// Whoever was a guest when he ordered, and has signed in since, hardly plays as that guest again. True if the present
// player has taken the order over.
bool TakeOver(const std::string& buyer, const std::string& productId) {
  const int64_t guest = ParseNumber<int64_t>(buyer).value_or(0);
  return !IsGone(buyer) && PlayerChange::IsFormerGuest(guest) &&
         DatabaseHelperService::Instance().ChangeProperties(guest, [&](UserPropertiesDao& his) {
    UserPropertiesDao::Instance().SetValue(OrdersKey(productId), TakeOrder(his, productId) + OrdersOf(productId));
  });
}
PurchaseGoods ToGoods(const std::string& text) {
  const auto json = ServerJson::Parse(text);
  return {ShopPackageType(json["type"].Integer()), json["offer"].Long(), json["reason"].Text(),
          RewardUtils::DeserializeRewardsData(json["rewards"])};
}

// What the player gets for an offer that has ended before it was granted: what its price usually brings.
PurchaseGoods UsualGoodsOf(const std::string& productId) {
  const ShopPackage package = OnDemandOfferSaleData::TryGetOnDemandOfferFallbackPackage(productId);
  return package ? ToGoods(PurchaseClaimOperationsService::NoteOf(*package)) : PurchaseGoods();
}

// The coins that come with a purchase in the web store.
void AddPresent(int coins, const std::string& productId) {
  if (coins < 1) return;
  LogManager::LogInfo(LogTag::Purchase, "Granting {0} web store bonus coins for {1}.", coins, productId);
  ClaimService::Instance().ClaimReward({InventoryType::Coin, coins}, [] {},
                                       {.Reason = ClaimReason{"PurchaseBonus"},
                                        .Forced = true,
                                        .IsSeenArriving = PurchaseClaimOperationsService::IsHomeOpen(),
                                        .IsGivenOnce = true});
}

PurchaseHistoryEntity HistoryOf(const BillingProduct& product, bool isRetry) {
  // Rounded to whole units, halves to the even neighbour.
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

std::string PurchaseClaimOperationsService::NoteOf(const ShopPackageBase& package) {
  return Payload()
      .Add("type", int(package.Type))
      .Add("offer", package.OfferId)
      .Add("reason", package.InventoryChangeReason)
      .Add("rewards", RewardsByNumber(package.AllRewards()))
      .Text();
}
bool PurchaseClaimOperationsService::RecordStart(const PurchaseRequest& request, StoreType store) {
  const ShopPackageBase& package = *request.Package;
  auto& properties = UserPropertiesDao::Instance();
  const bool isStored = properties.Write([&] {
    if (store == StoreType::Native)
      properties.SetValue(OrdersKey(package.ProductId), NoteOf(package) + "\n" + OrdersOf(package.ProductId));
    UncompletedPurchaseHistoryDao::Instance().Record(package.ProductId, request.From,
                                                     GetEvtShowReasonWithEgoCount(request.Reason));
  });
  if (store == StoreType::Web) return isStored;
  if (!isStored) {
    DropOrder(package.ProductId);
    return false;
  }
  auto buyers = BuyersOf(package.ProductId)();
  buyers.insert(buyers.begin(), PresentPlayer());
  BuyersOf(package.ProductId).Set(buyers);
  return true;
}
void PurchaseClaimOperationsService::EndOrder(const std::string& productId, bool isCancelled) {
  // Another player's data is closed.
  const std::string buyer = TakeBuyer(productId);
  if (buyer != PresentPlayer() && !IsGone(buyer)) return;
  isCancelled ? DropOrder(productId) : PostponeOrder(productId);
  // Otherwise a loss of power could bring the order back, and the next delivery would pass for it.
  DatabaseHelperService::SecureUserDatabase();
}
void PurchaseClaimOperationsService::DropOrder(const std::string& productId) {
  TakeOrder(UserPropertiesDao::Instance(), productId);
}
void PurchaseClaimOperationsService::PostponeOrder(const std::string& productId) {
  std::string orders = OrdersOf(productId);
  if (orders.empty()) return;
  if (!orders.ends_with('\n')) orders += '\n';  // the only one that an earlier version has noted
  const std::string refused = orders.substr(0, orders.find('\n') + 1);
  orders.erase(0, refused.size());
  // Who has ordered the same before may have that one still to come, and who tries again and again has ordered it once.
  if (orders.find(refused) == orders.npos) orders += refused;
  UserPropertiesDao::Instance().SetValue(OrdersKey(productId), orders);
}
std::string PurchaseClaimOperationsService::EarlierNoteOf(const std::string& productId) {
  const std::string orders = OrdersOf(productId);
  return orders.substr(orders.rfind('\n') + 1);
}

auto PurchaseClaimOperationsService::Receive(const std::string& transactionId, const std::string& productId,
                                             bool isAwaited) -> Standing {
  const ServerClaim claim = ClaimOf(transactionId);
  if (claim.IsPaid() || _granted.contains(transactionId))
    LogManager::LogInfo(LogTag::Purchase, "Purchase {} was granted before", transactionId);
  // An empty write succeeds only if everything before it lies on the disk.
  if (claim.IsPaid()) return UserPropertiesDao::Instance().Write([] {}) ? Standing::Granted : Standing::NotNow;
  const std::string player = PresentPlayer();
  const auto known = PlayerOf(transactionId);
  if (known().empty()) {
    const std::string buyer = TakeBuyer(productId);
    known.Set(isAwaited || TakeOver(buyer, productId) ? player : buyer);
  }
  if (IsGone(known())) known.Set(player);
  if (known() != player) {
    LogManager::LogWarning(LogTag::Purchase, "Purchase {0} waits for its player, {1}", transactionId, known());
    return Standing::NotNow;
  }
  if (_granted.contains(transactionId)) return Standing::NotNow;
  claim.Note();
  return Standing::Open;
}

PurchaseGoods PurchaseClaimOperationsService::GoodsOf(const PurchaseReport& report) {
  const std::string& product = report.Product.Identifier;
  const std::string noted = report.Web ? report.Web->Goods : OrdersOf(product);
  if (!noted.empty()) return ToGoods(noted.substr(0, noted.find('\n')));
  // There is no note if another device or another player has ordered the product.
  const ShopPackage package = ShopDataService::GetPackageToClaim(product);
  return package ? ToGoods(NoteOf(*package)) : PurchaseGoods();
}

std::optional<bool> PurchaseClaimOperationsService::Approve(PurchaseReport report) {
  report.Before.emplace();
  const bool isFirst = !InventoryUserTypeHelper::Instance().UserTypePaid();
  const auto grant = TryGrant(report);
  if (!grant) return {};
  if (isFirst) AppsFlyerService::Instance().SendEvent({.Name = "first_purchase", .IsOnce = true, .IsS2S = true});
  UserSegmentationService::Instance().ResetFetchCooldown();
  DynamicLevelService::OnSuccessfulPurchase();
  const std::string& product = report.Product.Identifier;
  // Neither an offer nor a late delivery makes the next levels easier.
  if (!report.IsRetry && !OnDemandOfferSaleData::Read(product))
    PostPurchaseModificationAbService::Instance().OnSuccessFullPurchase(
        float(ParseNumber<double>(ShopDataService::GetDefaultPrice(product)).value_or(0)));
  Guarded("the statistics of a purchase", [&] {
    StoreAnalytics::Send(report);
    StoreAnalytics::TrySendExcess(grant->Goods.Rewards, *report.Before);
  });
  if (report.IsRetry || grant->IsSubstitute)
    std::make_shared<PurchaseRetryClaimFlowTask>(report.TransactionId, grant->Goods.Rewards)->Register();
  return grant->IsStored;
}
auto PurchaseClaimOperationsService::TryGrant(const PurchaseReport& report) -> std::optional<Grant> {
  const std::string &transaction = report.TransactionId, &product = report.Product.Identifier;
  if (_granted.contains(transaction)) return {};
  Grant grant{.Goods = GoodsOf(report)};
  PurchaseGoods& goods = grant.Goods;
  const auto& kinds = Listed<PurchaseKind>::All();
  const auto kind = std::ranges::find(kinds, goods.Type, &PurchaseKind::At);
  const auto markAsPaid = [&] { return kind == kinds.end() || kind->MarkAsPaid(goods.OfferId); };
  bool isGranted = false;
  auto& properties = UserPropertiesDao::Instance();
  grant.IsStored = properties.Write([&] {
    grant.IsSubstitute = !goods.Reason.empty() && !markAsPaid();
    if (grant.IsSubstitute) goods = UsualGoodsOf(product);
    if (goods.Reason.empty()) return;
    const auto mark = [&] {
      InboxService::Instance().AddSpareLives(goods.Rewards, InboxSourceType::CoinFrenzy);
      if (report.Web) AddPresent(report.Web->BonusCoins, product);
      auto& player = InventoryUserTypeHelper::Instance();
      player.SetUserTypePaid(true);
      if (report.Web) player.SetUserWebPurchased(true);
      PurchaseHistoryDao::Instance().Record(HistoryOf(report.Product, report.IsRetry));
      // The report of a late purchase still reads where it was begun.
      if (!report.IsRetry) UncompletedPurchaseHistoryDao::Instance().RemoveByBundleId(product);
      if (!report.Web) DropOrder(product);
    };
    isGranted = ClaimOf(transaction)
                    .TryGrant(goods.Rewards, mark,
                              {.Reason = ClaimReason{goods.Reason}, .Forced = true, .IsSeenArriving = IsHomeOpen()});
  });
  if (!isGranted) {
    LogManager::ReportError(LogTag::Purchase, "The player has nothing that {} could be for", product);
    return {};
  }
  _granted.insert(transaction);
  if (report.Web && report.Web->BonusCoins > 0) goods.Rewards.push_back({InventoryType::Coin, report.Web->BonusCoins});
  return grant;
}

void PurchaseClaimOperationsService::Refuse(const std::string& transactionId) {
  ClaimOf(transactionId).Forget();
}
void PurchaseClaimOperationsService::Forget(const std::string& transactionId) {
  PlayerOf(transactionId).Delete();
}
}  // namespace game
