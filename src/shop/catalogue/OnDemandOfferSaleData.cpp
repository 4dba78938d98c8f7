/*
 * Recognizes products of server offers by their ids alone, and rebuilds a usual package for them
 * when the offer itself is gone. Read takes the id apart into kind and price point, and both the
 * fallback package and PerformQuery rest on it. PerformQuery also remembers the id, so that
 * ShopDataService can name it in the list of products for the store.
 */
#include "shop/catalogue/OnDemandOfferSaleData.h"

#include <algorithm>

#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/LocalSaleData.h"

namespace game {
using enum InventoryType;

namespace {
struct Key {
  std::string_view Text;
  ShopPackageType Type;
};
constexpr Key Keys[] = {{"offer", ShopPackageType::SpecialOffer},
                        {"flashdeal", ShopPackageType::FlashOffer},
                        {"coinfrenzy", ShopPackageType::CoinFrenzy},
                        {"noads", ShopPackageType::NoAds}};

struct Content {
  int UpToPricePoint, Coins, Boosters, FreeLifeHours;
};
// Rows must stay sorted by price point, because ContentOf takes the first row that is high enough.
// Point 5 gets 400 coins, and point 6 already gets 500.
constexpr Content Contents[] = {{5, 400, 1, 0},   {10, 500, 1, 0},    {20, 1000, 2, 0},
                                {40, 2500, 6, 6}, {80, 5000, 12, 12}, {200, 6500, 24, 24}};
const Content& ContentOf(int pricePoint) {
  for (const Content& content : Contents)
    if (pricePoint <= content.UpToPricePoint) return content;
  LogManager::LogWarning(LogTag::Shop,
                         "Can't find a pricer fallback data for price point {0}. Using the last mapable as a fallback "
                         "offer as a default.",
                         pricePoint);
  // Points above 200 get the richest content, so a paid purchase is still worth something.
  return Contents[std::size(Contents) - 1];
}
}  // namespace

// For "net.tarvogames.morvik.offer_5_b" the kind is "offer" and the price point 5, which gives the
// name "offer_5" and the price "4.99". What follows the second underscore is ignored.
std::optional<OnDemandOfferSaleData::Product> OnDemandOfferSaleData::Read(const std::string& productId) {
  if (!productId.starts_with(LocalSaleData::ProductIdPrefix)) return {};
  const std::string name = productId.substr(LocalSaleData::ProductIdPrefix.size());
  const size_t end = name.find('_');
  // The whole text before the underscore must match, so "offers_5" is not an offer. An id without
  // an underscore is refused too, even if it names a kind.
  const auto key = std::ranges::find(Keys, std::string_view(name).substr(0, end), &Key::Text);
  if (key == std::end(Keys) || end == name.npos) return {};
  const std::string price = name.substr(end + 1);
  // Text that is no number becomes 0 and is refused below, together with zero and negative points.
  const int pricePoint = ParseInt(price.substr(0, price.find('_'))).value_or(0);
  if (pricePoint < 1) {
    LogManager::ReportError(LogTag::Shop, "Product ID {} has an invalid price point. Expected a positive integer.",
                            productId);
    return {};
  }
  return Product{key->Type, pricePoint, fmt::format("{}_{}", key->Text, pricePoint),
                 fmt::format("{}.99", pricePoint - 1)};
}

ShopPackage OnDemandOfferSaleData::TryGetOnDemandOfferFallbackPackage(const std::string& productId) {
  const auto product = Read(productId);
  if (!product) {
    LogManager::LogInfo(LogTag::Shop, "Product ID {} is not an on-demand sale product.", productId);
    return {};
  }
  const Content& content = ContentOf(product->PricePoint);
  auto package = std::make_shared<ShopPackageBase>();
  package->Type = product->Type;
  package->ProductId = productId;
  package->DefaultPrice = product->DefaultPrice;
  package->AppsflyerEventName = product->Name;
  // This kind has the same content at each price point.
  if (product->Type == ShopPackageType::NoAds) {
    package->InventoryChangeReason = "NoAdsOfferPurchase";
    package->Coins = 200;
    package->Items = {{FreezeBooster, 1}, {MagnetBooster, 1}, {UndoBooster, 1}, {ShuffleBooster, 1}, {NoAds, 1}};
    return package;
  }
  package->InventoryChangeReason = "SingleOfferPurchase";
  package->Coins = content.Coins;
  // An offer of point 40 holds 2500 coins, six of each of these boosters, and 21600 seconds of
  // unlimited life.
  for (const InventoryType type :
       {MagnetBooster, UndoBooster, ShuffleBooster, FreezeBooster, TimeBooster, LightningBooster})
    package->Items.push_back({type, content.Boosters});
  if (content.FreeLifeHours > 0) package->Items.push_back({UnlimitedLife, content.FreeLifeHours * 3600});
  return package;
}

void OnDemandOfferSaleData::PerformQuery(const std::string& productId) {
  if (!Read(productId))
    return LogManager::LogInfo(LogTag::Shop,
                               "On-demand product null after query ID {} is not an on-demand sale product.", productId);
  // A repeated id is kept once, but the store is asked again all the same. The id has to be in the
  // list before the query, since GetQueryInventoryProductIDs reads it from there.
  if (!std::ranges::count(_queried, productId)) _queried.push_back(productId);
  BillingAPIService::Instance().PerformQueryInventoryForOnDemandProductIds();
}
}  // namespace game
