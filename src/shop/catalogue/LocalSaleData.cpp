/*
 * Builds the fixed catalogue of coin packages and bundles from tables in the code. Each list is
 * made at its first use and then lives as long as the program, so the spans and references handed
 * out stay valid. The shop shows these packages, and variants under test are copied from them or
 * looked up by their ids.
 */
#include "shop/catalogue/LocalSaleData.h"

#include <algorithm>

namespace game {
namespace {
using enum InventoryType;
using Badge = BundlePackage::Badge;

std::string Id(std::string_view key) {
  return std::string(LocalSaleData::ProductIdPrefix).append(key);
}

std::vector<std::shared_ptr<const CoinPackage>> MakeCoins() {
  struct Row {
    int Coins;
    const char* Price;
  };
  constexpr Row rows[] = {{100, "1.99"},   {500, "8.99"},   {1000, "13.99"},
                          {2500, "27.99"}, {5000, "54.99"}, {10000, "99.99"}};
  std::vector<std::shared_ptr<const CoinPackage>> packages;
  for (const Row& row : rows) {
    // The position gives the id, the icon and the name: the second row is "coin1" with icon 1,
    // called "Coin Package 2". A row put in the middle would shift the ids of all rows after it.
    const size_t number = packages.size();
    packages.push_back(std::make_shared<CoinPackage>(Id(fmt::format("coin{}", number)), row.Coins, row.Price,
                                                     int(number), fmt::format("Coin Package {}", number + 1)));
  }
  return packages;
}

struct Bundle {
  const char *Key, *Name, *Price;
  int Coins;
  int Boosters;       // of each kind that is used in levels: all four, or only the last two
  int LevelBoosters;  // of both kinds that are chosen before a level
  int FreeLifeHours = 0;
  Badge Mark = Badge::None;
};
constexpr Bundle Beginner{"bundlefirsttimeoffer", "Beginner Bundle", "4.99", 400, 1, 1, 0, Badge::LimitedOffer};
// The order runs from the smallest to the largest. ShopDataService reverses it for some players,
// and the position also becomes the icon.
constexpr Bundle Bundles[] = {
    {"bundle0", "Pro Bundle", "6.99", 200, 1, 3},
    {"bundle1", "Master Bundle", "9.99", 500, 1, 1},
    {"bundle2", "Mega Bundle", "19.99", 1000, 2, 2, 0, Badge::MostPopular},
    {"bundle3", "Ultra Bundle", "39.99", 2500, 6, 6, 6},
    {"bundle4", "Giant Bundle", "79.99", 5000, 12, 12, 12},
    {"bundle5", "Legendary Bundle", "99.99", 6500, 24, 24, 24, Badge::BestPrice},
};

// The row must be the table's own object and not a copy, since the address of Beginner decides
// whether the package is only for players who have never paid.
std::shared_ptr<const BundlePackage> Make(const Bundle& row, int icon) {
  auto package = std::make_shared<BundlePackage>();
  package->Type = ShopPackageType::Bundle;
  package->ProductId = Id(row.Key);
  package->DefaultPrice = row.Price;
  package->BundleName = row.Name;
  std::string name = row.Name;
  // "Pro Bundle" becomes "probundle", and the event "purchase_probundle". Renaming a bundle
  // therefore renames its event too.
  std::erase(name, ' ');
  std::ranges::transform(name, name.begin(), [](char c) { return char(std::tolower(c)); });
  package->AppsflyerEventName = "purchase_" + name;
  package->Coins = row.Coins;
  package->CurrentBadge = row.Mark;
  package->IconIndex = icon;
  auto& boosters = package->BundlePackageItemGroup1;
  // The smallest bundle has only the last two kinds of level boosters.
  if (std::string_view(row.Key) != "bundle0") boosters = {{MagnetBooster, row.Boosters}, {UndoBooster, row.Boosters}};
  boosters.insert(boosters.end(), {{ShuffleBooster, row.Boosters}, {FreezeBooster, row.Boosters}});
  auto& others = package->BundlePackageItemGroup2;
  others = {{TimeBooster, row.LevelBoosters}, {LightningBooster, row.LevelBoosters}};
  // Unlimited life is counted in seconds, so 6 hours are stored as 21600.
  if (row.FreeLifeHours > 0) others.push_back({UnlimitedLife, row.FreeLifeHours * 3600});
  package->Items = boosters;
  package->Items.insert(package->Items.end(), others.begin(), others.end());
  package->OnlyAvailableForNonPaidUser = &row == &Beginner;
  return package;
}
}  // namespace

std::span<const std::shared_ptr<const CoinPackage>> LocalSaleData::CoinPackages() {
  static const auto packages = MakeCoins();
  return packages;
}
std::span<const std::shared_ptr<const BundlePackage>> LocalSaleData::BundlePackages() {
  static const auto packages = [] {
    std::vector<std::shared_ptr<const BundlePackage>> all;
    for (const Bundle& row : Bundles) all.push_back(Make(row, int(all.size())));
    return all;
  }();
  return packages;
}
const std::shared_ptr<const BundlePackage>& LocalSaleData::BeginnerBundle() {
  // The bundles in the list use the icons 0 to 5, so this one takes the next.
  static const auto package = Make(Beginner, 6);
  return package;
}
}  // namespace game
