/*
 * Derives from a package's plain fields what views and statistics ask for: the priority of its
 * banner, its full rewards, its contents by name, the time left and the translated name. Both
 * kinds of names use one helper that turns them into text keys.
 */
#include "shop/catalogue/ShopPackages.h"

#include <algorithm>

#include "analytics/InventoryRecords.h"
#include "foundation/texts/FastLocalize.h"
#include "player/TimeService.h"

namespace game {
int ShopPriorities::Banner(ShopTrigger trigger) const {
  if (trigger == ShopTrigger::TimeEGO) return TimeEgoBanner;
  if (trigger == ShopTrigger::SpaceEGO) return SpaceEgoBanner;
  return LifeRefillBanner;
}

std::vector<RewardData> ShopPackageBase::AllRewards() const {
  auto rewards = Items;
  // With 0 coins no entry is added, so a package without items gives an empty list.
  if (Coins > 0) rewards.push_back({InventoryType::Coin, Coins});
  return rewards;
}
std::optional<Payload> ShopPackageBase::ContentsForAnalytics() const {
  if (Type == ShopPackageType::RivetPass || Type == ShopPackageType::CoinFrenzy) return {};
  Payload contents;
  contents.Add("coin", Coins);
  for (const RewardData& item : Items) contents.Add(GetInventoryItemName(item.RewardType), item.Amount);
  return contents;
}

// Zero or less once the offer is over: an EndTime of 100 at clock time 130 gives -30.
int64_t OfferPackage::RemainingTime() const {
  return EndTime - TimeService::Instance().CurrentTimeInSeconds();
}

// "Mega Bundle" is the text "mega_bundle".
static std::string Translated(std::string name) {
  std::ranges::transform(name, name.begin(), [](char c) { return c == ' ' ? '_' : char(std::tolower(c)); });
  return FastLocalize::Get(name);
}

CoinPackage::CoinPackage(std::string productId, int coins, std::string defaultPrice, int iconIndex, std::string name)
    : IconIndex(iconIndex), Name(std::move(name)) {
  Type = ShopPackageType::Coin;
  ProductId = std::move(productId);
  DefaultPrice = std::move(defaultPrice);
  AppsflyerEventName = fmt::format("purchase_coin_{}", coins);
  Coins = coins;
}
std::string CoinPackage::LocalizedName() const {
  // "Coin Package 3" is split at its last blank: "coin_package" is the key, and "3" fills {0}. A
  // text without {0} would lose the number, so Name itself is returned then.
  const size_t blank = Name.rfind(' ');
  if (blank == Name.npos) return Name;
  const std::string text = Translated(Name.substr(0, blank));
  return text.find("{0}") == text.npos ? Name : FillPlaces(text, {Name.substr(blank + 1)});
}

std::string BundlePackage::LocalizedName() const {
  const std::string text = Translated(BundleName);
  return text.empty() ? BundleName : text;
}
}  // namespace game
