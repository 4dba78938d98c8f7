/*
 * Turns the data of a shop test into packages and holds them back until the store knows their
 * products. Each change of the test runs Read, which parses the data and asks the store for
 * prices. The product list that follows runs Confirm, which sets the flag that ShopDataService
 * checks before it sells them. The packages can be read earlier than that, because their ids have
 * to be part of the question to the store.
 */
#include "shop/catalogue/ShopAbPackages.h"

#include <algorithm>

#include "abtest/services/ShopAbService.h"
#include "engine/device/CrashReporter.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryTypeUtil.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/LocalSaleData.h"
#include "system/DeviceUtils.h"

namespace game {
namespace {
constexpr auto ProductIdOf = [](const auto& package) -> const std::string& { return package->ProductId; };

// Cuts the suffix off, so "net.tarvogames.morvik.bundle1.b" finds "bundle1" of the shop. An id
// without a suffix loses its last real part instead, and finds nothing. The exception ends up in
// Read, which then drops the whole test.
template <class Package>
Package LocalOf(std::span<const Package> packages, const std::string& productId) {
  const size_t suffix = productId.rfind('.');
  const auto found = std::ranges::find(packages, productId.substr(0, suffix), ProductIdOf);
  if (found == packages.end())
    throw std::runtime_error("Cant find rollback bundle id for restore purchase " + productId);
  return *found;
}
std::vector<RewardData> ItemsOf(const ServerJson& list) {
  std::vector<RewardData> items;
  for (const ServerJson& item : list.Elements()) {
    const RewardData reward{InventoryType(item["inventory_type"].Integer()), item["amount"].Integer()};
    // Entries without an amount, and types that cannot be a reward, are skipped without failing
    // the test.
    if (!reward.IsNothing() && InventoryTypeUtil::IsReward(reward.RewardType)) items.push_back(reward);
  }
  return items;
}
std::shared_ptr<const BundlePackage> ReadBundle(const ServerJson& json) {
  const std::string productId = json["bundle_id"].Text();
  std::vector<std::shared_ptr<const BundlePackage>> known{LocalSaleData::BeginnerBundle()};
  const auto bundles = LocalSaleData::BundlePackages();
  known.insert(known.end(), bundles.begin(), bundles.end());
  // Starts as a copy of the shop's own bundle, so that what the server does not send, such as the
  // name, the type and the event name, stays filled. The template argument is spelled out because
  // a vector does not let the compiler deduce the span.
  auto package = std::make_shared<BundlePackage>(*LocalOf<std::shared_ptr<const BundlePackage>>(known, productId));
  package->ProductId = productId;
  package->Coins = std::max(json["coins"].Integer(), 0);
  package->DefaultPrice = json["default_price"].Text();
  package->BundlePackageItemGroup1 = ItemsOf(json["items_left"]);
  package->BundlePackageItemGroup2 = ItemsOf(json["items_right"]);
  package->Items = package->BundlePackageItemGroup1;
  package->Items.insert(package->Items.end(), package->BundlePackageItemGroup2.begin(),
                        package->BundlePackageItemGroup2.end());
  // Only 1 to 3 are taken as badges, and all other numbers mean none.
  const int badge = json["badge"].Integer();
  package->CurrentBadge = badge >= 1 && badge <= 3 ? BundlePackage::Badge(badge) : BundlePackage::Badge::None;
  package->IconIndex = json["icon_index"].Integer();
  package->OnlyAvailableForNonPaidUser = json["only_available_for_non_paid_users"].Flag();
  return package;
}
std::shared_ptr<const CoinPackage> ReadCoins(const ServerJson& json) {
  const std::string productId = json["bundle_id"].Text();
  const int coins = json["coins"].Integer();
  // A coin package without coins would sell nothing, so it fails the test. A bundle may have none,
  // as it has items.
  if (coins < 1) throw std::runtime_error(productId + " has no coins");
  const auto replaced = LocalOf(LocalSaleData::CoinPackages(), productId);
  return std::make_shared<CoinPackage>(productId, coins, json["default_price"].Text(), replaced->IconIndex,
                                       replaced->Name);
}
}  // namespace

void ShopAbPackages::Initialize() {
  _changed = ShopAbService::Instance().Changed.Subscribe({this, [this] { Read(); }});
}

// A test that cannot be read leaves the shop as it is.
void ShopAbPackages::Read() {
  // The old packages go first, together with the confirmation. From here on the shop sells its own
  // products until Confirm succeeds.
  _coins.clear();
  _bundles.clear();
  _areConfirmed = false;
  const std::string& data = ShopAbService::Instance().Data();
  // Without data there is no test, and both lists stay empty.
  if (!data.empty()) try {
      const ServerJson json = ParseAbData(data);
      for (const ServerJson& bundle : json["bundles"].Elements()) _bundles.push_back(ReadBundle(bundle));
      for (const ServerJson& coins : json["coins"].Elements()) _coins.push_back(ReadCoins(coins));
    } catch (...) {
      // One bad entry throws away those already read, so that a test is never sold in part.
      _coins.clear();
      _bundles.clear();
      LogManager::ReportError(LogTag::AbTest, "Could not parse Shop event json data. Exception: {}", CaughtText());
      CrashReporter::Instance().LogEvent("ShopAbWrongData");
    }
  // The store may still be answering a question from before, which did not name them.
  _pricesReceived.End();
  // Listening starts only inside this callback. The query is made even if the lists are empty.
  BillingAPIService::Instance().PerformQueryInventoryForOnDemandProductIds({this, [this] {
    _pricesReceived = BillingAPIService::Instance().OnProductListReceived.Subscribe({this, [this] { Confirm(); }});
  }});
}
void ShopAbPackages::Confirm() {
  if (_coins.empty() && _bundles.empty()) return;
  // Holds the last id that was not found. One missing product is enough to refuse the test.
  std::string unknown;
  const auto check = [&unknown](const auto& packages) {
    for (const auto& package : packages)
      if (!BillingAPIService::Instance().GetBillingProduct(package->ProductId)) unknown = package->ProductId;
  };
  check(_coins);
  check(_bundles);
  // Without a connection a missing product proves nothing, so the test is accepted then.
  if (!NetworkUtils::IsThereConnection() || unknown.empty()) {
    LogManager::LogInfo(LogTag::AbTest, "ShopAb Initialized after OnProductListReceived");
    _areConfirmed = true;
    return;
  }
  // The subscription is kept, so a later product list can still confirm the packages.
  LogManager::LogError(LogTag::AbTest, "Cant find remote bundleID {}", unknown);
  CrashReporter::Instance().LogEvent("ShopAbWrongData");
}
}  // namespace game
