#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "analytics/Payload.h"
#include "foundation/helpers/EnumName.h"
#include "player/RewardData.h"
#include "ui/ShopService.h"

namespace game {
// The server and the players' files use these numbers.
enum class ShopPackageType { Bundle, Coin, RivetPass, SpecialOffer, FlashOffer, CoinFrenzy, NoAds, StarterOffer };

// How early a package stands in the shop's list and in rows of offers: higher ones first.
struct ShopPriorities {
  int ShopEntry = 300, LifeRefillBanner = 300, SpaceEgoBanner = 550, TimeEgoBanner = 550;
  // The priority of the banner in the dialog that opens for this reason.
  int Banner(ShopTrigger trigger) const;
};

// What is sold for money, as the player saw it: he gets exactly this, whatever the server says meanwhile. A package
// never changes, so all its views share it. Each kind derives a record with what only its own views need.
struct ShopPackageBase {
  virtual ~ShopPackageBase() = default;
  ShopPackageType Type{};
  std::string ProductId;           // its name in the store
  std::string DefaultPrice;        // "4.99", in dollars, if the store tells no price
  std::string AppsflyerEventName;  // of its purchase, for the attribution kit
  std::string InventoryChangeReason = "ShopPurchase";
  int Coins = 0;
  std::vector<RewardData> Items;  // beside the coins
  ShopPriorities Priorities;
  int64_t OfferId = -1;      // of the offer or event that sells it
  bool FreeContent = false;  // it also pays for what the dialog around its banner sells

  // As the player reads it; may be empty.
  virtual std::string LocalizedName() const { return {}; }
  // Everything that is granted: the items, then the coins.
  std::vector<RewardData> AllRewards() const;
  // {"coin": 500, "time_booster": 1}; none for a package that opens something, like the season pass.
  std::optional<Payload> ContentsForAnalytics() const;
};
using ShopPackage = std::shared_ptr<const ShopPackageBase>;

struct CoinPackage : ShopPackageBase {
  CoinPackage(std::string productId, int coins, std::string defaultPrice, int iconIndex, std::string name);
  int IconIndex;     // of its picture
  std::string Name;  // "Coin Package 3"
  std::string LocalizedName() const override;
};

struct BundlePackage : ShopPackageBase {
  enum class Badge { None, LimitedOffer, MostPopular, BestPrice };
  // The same as Items, in two groups: the boosters for levels, and all else.
  std::vector<RewardData> BundlePackageItemGroup1, BundlePackageItemGroup2;
  std::string BundleName;  // "Mega Bundle"
  Badge CurrentBadge = Badge::None;
  int IconIndex = 0;  // of its picture
  bool OnlyAvailableForNonPaidUser = false;
  std::string LocalizedName() const override;
};

// An offer that is sold for a limited time.
struct OfferPackage : ShopPackageBase {
  std::string Title;      // as the player reads it
  std::string BadgeText;  // "+50%"; may be empty
  int64_t EndTime = 0;    // in seconds, by the server's clock
  std::string Picture;    // of an extra beside the coins and items, like time to go on; may be empty
  std::string LocalizedName() const override { return Title; }
  int64_t RemainingTime() const;
};

// The season pass. Its event makes a new package with the current priorities whenever one is needed.
struct RivetPassPackage : ShopPackageBase {
  static constexpr std::string_view Product = "net.tarvogames.morvik.rivetpass";
  RivetPassPackage() {
    Type = ShopPackageType::RivetPass;
    ProductId = Product;
    DefaultPrice = "9.99";
    AppsflyerEventName = "purchase_pass";
  }
};
}  // namespace game

template <>
struct engine::EnumNames<game::ShopTrigger> {
  static constexpr std::string_view Names[] = {"Shop",
                                               "RefillPrelevel",
                                               "RefillLevelRetry",
                                               "RefillLifePanel",
                                               "TimeBoosterPurchase",
                                               "LightningBoosterPurchase",
                                               "MagnetBoosterPurchase",
                                               "UndoBoosterPurchase",
                                               "ShuffleBoosterPurchase",
                                               "FreezeBoosterPurchase",
                                               "TimeEGO",
                                               "SpaceEGO",
                                               "TeamCreate",
                                               "NicknameChange",
                                               "Inbox",
                                               "OfferDisplay",
                                               "OfferAutoShow"};
};
