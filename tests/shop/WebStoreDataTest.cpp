// What comes on top of a purchase in the web store, as the server sets it up.
#include <gmock/gmock.h>

#include <climits>

#include "shop/webstore/WebStoreData.h"
#include "tests/support/World.h"

namespace game {
namespace {
struct Present {
  const char* Name;
  std::string Group;  // of the coin packages
  int Least, Step, Coins;
  bool IsFirst;
  int Expected;
};
class WebStorePresent : public testing::TestWithParam<Present> {};
TEST_P(WebStorePresent, IsRoundedUp) {
  const Present& present = GetParam();
  World world;
  const WebStoreData store(
      fmt::format(R"({{"extra_coin_rounding": {{"min_extra_amount": {}, "step": {}}}, "coins": {}}})", present.Least,
                  present.Step, present.Group));
  EXPECT_EQ(store.GetBonusCoins(CoinPackage("bag", present.Coins, "", 0, ""), present.IsFirst), present.Expected);
}
const std::string First = R"("first_time_purchase_extra_enabled": true, "first_time_purchase_extra_ratio": 25)";
INSTANTIATE_TEST_SUITE_P(
    Shop, WebStorePresent,
    testing::Values(Present{"ToTheNextStep", R"({"extra_coin_ratio": 12})", 100, 50, 1000, false, 150},
                    Present{"AtLeastTheSmallest", R"({"extra_coin_ratio": 5})", 100, 50, 1000, false, 100},
                    Present{"NothingStaysNothing", R"({"extra_coin_ratio": 0})", 100, 50, 1000, false, 0},
                    Present{"ToWholeCoins", R"({"extra_coin_ratio": 2.5})", 0, 0, 150, false, 4},
                    Present{"MoreForTheFirstTime", R"({"extra_coin_ratio": 10, )" + First + "}", 0, 10, 500, true, 130},
                    Present{"LaterTheUsual", R"({"extra_coin_ratio": 10, )" + First + "}", 0, 10, 500, false, 50},
                    Present{"AListedProductSaysItself",
                            R"({"extra_coin_ratio": 10, "products": [{"product_id": "bag", "extra_coin_amount": 7}]})",
                            100, 50, 500, false, 7},
                    Present{"NoMoreThanCanBeCounted", R"({"extra_coin_ratio": 1e39})", 0, 0, 500, false, INT_MAX}),
    [](const auto& info) { return info.param.Name; });

TEST(WebStoreData, SellsWhatItLists) {
  World world;
  const WebStoreData store(R"({"coins": {"web_store_enabled": true, "products": [{"product_id": "bag"}]},
                               "bundles": {"web_store_enabled": true, "products": []}})");
  const auto isSold = [&](ShopPackageType type, const char* id) {
    ShopPackageBase package;
    package.Type = type;
    package.ProductId = id;
    return store.IsWebStoreEnabled(package);
  };
  EXPECT_TRUE(isSold(ShopPackageType::Coin, "bag"));
  EXPECT_FALSE(isSold(ShopPackageType::Coin, "chest"));
  EXPECT_TRUE(isSold(ShopPackageType::Bundle, "any")) << "no list means all";
  EXPECT_FALSE(isSold(ShopPackageType::NoAds, "any"));
}
}  // namespace
}  // namespace game
