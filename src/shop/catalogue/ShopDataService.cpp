/*
 * Answers what the shop sells, what a product id stands for and what it costs. Packages come from
 * the fixed catalogue, from a test that may replace it, from running sales, and last from the id
 * itself. Lookups by id are wider than the list on sale, since a purchase may have to be granted
 * after its offer or test has ended. LoadShopPackageList puts the sales first into a list sorted
 * by priority, then adds the bundles and coins that fit what the player came for.
 */
#include "shop/catalogue/ShopDataService.h"

#include <algorithm>

#include "abtest/services/BeginnerBundleOnOffAbService.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/offers/EgoService.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/Prices.h"
#include "player/UserService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/LocalSaleData.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/catalogue/ShopAbPackages.h"

namespace game {
namespace {
constexpr auto ProductIdOf = [](const auto& package) -> const std::string& { return package->ProductId; };

// A variant that the server tries out in the place of a product adds a suffix to its id.
std::string WithoutVariant(const std::string& productId) {
  // "net.tarvogames.morvik.bundle1.b" becomes "net.tarvogames.morvik.bundle1". A plain id loses
  // its last part and then matches no product, so this is only tried after the exact id has
  // failed.
  return productId.substr(0, productId.rfind('.'));
}

using CoinPackages = std::vector<std::shared_ptr<const CoinPackage>>;
using BundlePackages = std::vector<std::shared_ptr<const BundlePackage>>;
// Null unless the packages of a test have taken the place of the shop's own.
const ShopAbPackages* Tested() {
  const auto* tested = ShopAbPackages::Find();
  return tested && tested->AreConfirmed() ? tested : nullptr;
}
CoinPackages CoinsInForce() {
  // The list of a test replaces the shop's own as a whole, and the two are never mixed.
  if (const auto* tested = Tested()) return tested->Coins();
  const auto coins = LocalSaleData::CoinPackages();
  return {coins.begin(), coins.end()};
}
BundlePackages BundlesInForce() {
  const auto* tested = Tested();
  const auto local = LocalSaleData::BundlePackages();
  BundlePackages bundles = tested ? tested->Bundles() : BundlePackages(local.begin(), local.end());
  // Bundles for players who have never paid are taken out here, as LoadShopPackageList puts one in
  // by itself.
  std::erase_if(bundles, [](const auto& bundle) { return bundle->OnlyAvailableForNonPaidUser; });
  return bundles;
}
std::shared_ptr<const BundlePackage> BeginnerBundleInForce() {
  // The first marked bundle of the test wins. A test without one leaves the shop's own beginner
  // bundle in use.
  if (const auto* tested = Tested())
    for (const auto& bundle : tested->Bundles())
      if (bundle->OnlyAvailableForNonPaidUser) return bundle;
  return LocalSaleData::BeginnerBundle();
}

// Finds a package of a test also before the store has confirmed it.
ShopPackage FindTested(const std::string& productId) {
  const auto* tested = ShopAbPackages::Find();
  if (!tested) return {};
  for (const auto& coins : tested->Coins())
    if (coins->ProductId == productId) return coins;
  for (const auto& bundle : tested->Bundles())
    if (bundle->ProductId == productId) return bundle;
  return {};
}
ShopPackage FindLocal(const std::string& productId) {
  const auto coins = LocalSaleData::CoinPackages();
  if (const auto found = std::ranges::find(coins, productId, ProductIdOf); found != coins.end()) return *found;
  const auto bundles = LocalSaleData::BundlePackages();
  if (const auto found = std::ranges::find(bundles, productId, ProductIdOf); found != bundles.end()) return *found;
  const auto& beginner = LocalSaleData::BeginnerBundle();
  return beginner->ProductId == productId ? beginner : nullptr;
}

// What the player has come for: an item, or the coins that it costs.
struct Need {
  // Zero coins together with no items means no particular need.
  int Coins = 0;
  std::vector<InventoryType> Items{};
};
Need NeedOf(const ShopPlace& place) {
  using enum ShopTrigger;
  using enum InventoryType;
  switch (place.Trigger) {
    case RefillPrelevel:
    case RefillLevelRetry:
    case RefillLifePanel:
      return {Prices::AllLives, {Life, UnlimitedLife}};
    case Inbox:
      // Elsewhere in the inbox the player has no particular need, so each package fits.
      if (place.IsBannerRow()) return {Prices::AllLives, {Life, UnlimitedLife}};
      return {};
    case TimeBoosterPurchase:
    case LightningBoosterPurchase:
    case MagnetBoosterPurchase:
    case UndoBoosterPurchase:
    case ShuffleBoosterPurchase:
    case FreezeBoosterPurchase: {
      // Carries the distance from the first booster trigger over to the inventory types, so
      // TimeBoosterPurchase gives TimeBooster. This holds only while both enums list the six
      // boosters in the same order without gaps.
      const auto booster = InventoryType(int(TimeBooster) + int(place.Trigger) - int(TimeBoosterPurchase));
      return {Prices::Boosters(booster), {booster}};
    }
    case TimeEGO:
      // A price of 0 in the place means that none was given, and the current cost is asked for
      // instead.
      return {place.Price ? place.Price : EgoService::Instance().GetTimeOfferCost()};
    case SpaceEGO:
      return {place.Price ? place.Price : EgoService::Instance().GetSpaceOfferCost()};
    case TeamCreate:
      // Here only coins help, so items in a package do not count.
      return {Prices::FoundTeam};
    case NicknameChange:
      return {UserService::Instance().GetNicknameChangeCost()};
    default:
      return {};
  }
}

bool CanShowBeginnerBundle() {
  return !InventoryUserTypeHelper::Instance().UserTypePaid() &&
         BeginnerBundleOnOffAbService::Instance().IsBeginnerBundleEnabled();
}

// Entries of equal priority stay in the order in which they are added.
void Add(std::vector<ShopEntry>& entries, ShopEntry entry) {
  // Sorted from high to low. With priorities 100, 99 and 98, a new 99 goes between the old 99 and
  // 98.
  entries.insert(std::ranges::upper_bound(entries, entry.Priority, std::greater(), &ShopEntry::Priority), entry);
}
// Keeps the first `count` packages of coins, or the first `count` others.
void KeepFirst(std::vector<ShopEntry>& entries, int count, bool areCoins) {
  std::erase_if(entries, [&](const ShopEntry& entry) {
    // The count goes down only for entries of the wanted kind, because && stops before it for the
    // others. With 2, the first two see 1 and 0 and stay, and the third sees -1 and goes. Entries
    // must be sorted before, so that those of the highest priority stay.
    return (entry.Package->Type == ShopPackageType::Coin) == areCoins && --count < 0;
  });
}
}  // namespace

ShopPackage ShopDataService::GetShopPackageById(const std::string& productId) {
  // Exact matches come first, from the shop, the test and the sales. The last step gives the
  // shop's own package for a variant whose test is over.
  if (ShopPackage local = FindLocal(productId)) return local;
  if (ShopPackage tested = FindTested(productId)) return tested;
  for (const ShopSale& sale : Listed<ShopSale>::All())
    if (ShopPackage package = sale.Find(productId)) return package;
  return FindLocal(WithoutVariant(productId));
}
ShopPackage ShopDataService::GetPackageToClaim(const std::string& productId) {
  if (ShopPackage package = GetShopPackageById(productId)) return package;
  // The pass and the offers from the server are created here anew, so they can be claimed without
  // a running sale.
  if (productId == RivetPassPackage::Product) return std::make_shared<RivetPassPackage>();
  return OnDemandOfferSaleData::TryGetOnDemandOfferFallbackPackage(productId);
}

std::string ShopDataService::GetProductName(const std::string& productId) {
  const ShopPackage package = GetPackageToClaim(productId);
  if (!package) {
    LogManager::LogWarning(LogTag::Purchase, "Product ID {} cant find name ShopDataService.GetProductName.", productId);
    return "";
  }
  // "coin1" gives "coin_500" and "bundle0" gives "Pro Bundle". A package rebuilt from an offer's
  // id is no BundlePackage, so it falls through to its event name, such as "offer_5".
  if (package->Type == ShopPackageType::Coin) return fmt::format("coin_{}", package->Coins);
  if (package->Type == ShopPackageType::RivetPass) return "pass";
  const auto* bundle = dynamic_cast<const BundlePackage*>(package.get());
  return bundle ? bundle->BundleName : package->AppsflyerEventName;
}
std::string ShopDataService::TryGetShopPackageAppsflyerName(const std::string& productId) {
  const ShopPackage package = GetPackageToClaim(productId);
  return package ? package->AppsflyerEventName : "";
}
std::string ShopDataService::GetDefaultPrice(const std::string& productId) {
  // The store asks for these prices before the player's data is open, when no ShopSale can answer.
  if (const ShopPackage package = FindLocal(productId)) return package->DefaultPrice;
  // No suffix is cut off here, so a variant whose test is over has an empty price.
  if (const ShopPackage package = FindTested(productId)) return package->DefaultPrice;
  if (productId == RivetPassPackage::Product) return RivetPassPackage().DefaultPrice;
  const auto product = OnDemandOfferSaleData::Read(productId);
  return product ? product->DefaultPrice : "";
}

std::vector<std::string> ShopDataService::GetQueryInventoryProductIDs() {
  std::vector<std::string> ids;
  // Packages of a test are asked for before they are confirmed. Confirm needs the store's answer
  // about them, so leaving them out would keep the test from ever being sold.
  if (const auto* tested = ShopAbPackages::Find()) {
    for (const auto& package : tested->Coins()) ids.push_back(package->ProductId);
    for (const auto& package : tested->Bundles()) ids.push_back(package->ProductId);
  }
  for (const auto& package : LocalSaleData::CoinPackages()) ids.push_back(package->ProductId);
  for (const auto& package : LocalSaleData::BundlePackages()) ids.push_back(package->ProductId);
  ids.push_back(LocalSaleData::BeginnerBundle()->ProductId);
  ids.emplace_back(RivetPassPackage::Product);
  const auto& offers = OnDemandOfferSaleData::Instance().QueriedProductsIds();
  ids.insert(ids.end(), offers.begin(), offers.end());
  constexpr size_t expected = 50;
  // The report starts at exactly 50 ids. It changes nothing in the result, and the list is
  // returned whole.
  if (ids.size() >= expected)
    LogManager::ReportError(
        LogTag::Purchase, "There is more than 50 product IDs in the shop. This is not expected. Count: {}", ids.size());
  return ids;
}

std::string ShopDataService::GetPriceText(const ShopPackageBase& package) {
  // Until the store has told its price, the default one is shown as US dollars.
  return BillingAPIService::Instance()
      .GetPriceText(package.ProductId)
      .value_or(CreatePriceText(package.DefaultPrice, "USD"));
}
std::string CreatePriceText(const std::string& price, const std::string& currency) {
  // The upper-case copy is only for comparing: "8.99" with "usd" gives "$8.99", and with "eur"
  // "8.99 €". An unknown currency is appended as it was passed in. No amount is converted.
  std::string code = currency;
  std::ranges::transform(code, code.begin(), [](char c) { return char(std::toupper(c)); });
  if (code == "USD" || code == "CAD" || code == "AUD") return "$" + price;
  if (code == "GBP") return "£" + price;
  if (code == "EUR") return price + " €";
  if (code == "TRY") return price + " TL";
  return price + " " + currency;
}

bool ShopDataService::DoesContentSufficient(const ShopPackageBase& package, const ShopPlace& place) {
  const Need need = NeedOf(place);
  if (need.Coins == 0 && need.Items.empty()) return true;
  // With a need of 900 and 600 owned, 300 are missing: a package of 200 coins is too small, and
  // one of 500 will do. If the player already has enough, the number is zero or negative, and the
  // limit of 1 still asks for a package with some coins.
  const int missing = need.Coins - InventoryService::Instance().Coins();
  if (package.Coins >= std::max(missing, 1)) return true;
  // Too few coins are made up for by an item that the player needs, such as unlimited life for a
  // lack of lives.
  return std::ranges::any_of(package.Items, [&](const RewardData& item) {
    return item.Amount > 0 && std::ranges::count(need.Items, item.RewardType);
  });
}

std::vector<ShopEntry> ShopDataService::LoadSales(const ShopPlace& place) {
  std::vector<ShopEntry> found, entries;
  // Sales append in whatever order they like, so they fill a list of their own first, and Add then
  // sorts it.
  for (const ShopSale& sale : Listed<ShopSale>::All()) Guarded("a sale", [&] { sale.Add(place, found); });
  for (ShopEntry& entry : found) Add(entries, std::move(entry));
  return entries;
}
std::vector<ShopEntry> ShopDataService::LoadShopPackageList(const ShopPlace& place) {
  std::vector<ShopEntry> entries = LoadSales(place);
  // Counts down, so bundles and coins keep their order. A sale with priority 100 or more stands
  // before all of them, because it was added earlier.
  int priority = 100;
  BundlePackages shown = BundlesInForce();
  // Players who have paid before see the largest bundles first.
  if (InventoryUserTypeHelper::Instance().UserTypePaid() && place.Type != ShopType::ShopDialogShort)
    std::ranges::reverse(shown);
  for (auto bundle : shown) {
    if (!DoesContentSufficient(*bundle, place)) continue;
    // Only the bundle at the front gives way, and only if it has passed the check above. The list
    // is reversed only for players who have paid, and they get no beginner bundle, so the front is
    // the first bundle in the normal order. The loop works on a copy of the pointer, so the list
    // itself stays unchanged.
    if (bundle == shown.front() && CanShowBeginnerBundle()) bundle = BeginnerBundleInForce();
    const bool isLimited = bundle->CurrentBadge == BundlePackage::Badge::LimitedOffer;
    Add(entries,
        {bundle, isLimited ? "UI/Shop/ShopBundleProtoform_LimitedOffer" : "UI/Shop/ShopBundleProtoform", priority--});
  }
  // Founding a team shows all coin packages, even those that do not cover the price. With six
  // bundles shown, the coins start at priority 94.
  for (const auto& coins : CoinsInForce())
    if (place.Trigger == ShopTrigger::TeamCreate || DoesContentSufficient(*coins, place))
      Add(entries, {coins, "UI/Shop/ShopCoinProtoform", priority--});

  // The short dialog holds two coin packages and two others at most. Sales count among the others,
  // so two of high priority leave no room for bundles.
  if (place.Type == ShopType::ShopDialogShort) {
    KeepFirst(entries, 2, false);
    KeepFirst(entries, 2, true);
  }
  return entries;
}
}  // namespace game
