#include "shop/frenzy/CoinFrenzyOfferData.h"

#include <numeric>

#include "engine/files/Resources.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/RewardUtils.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"

namespace game {
// A line for each product: "coinfrenzy_10,300". Products without a line always get a last chance.
static int LastChanceCoinsOf(const std::string& productName) {
  const std::string table = Resources::Instance().ReadText("Datasets/CoinFrenzyLastChanceRatios").value_or("");
  for (const std::string_view line : Split(table, "\n"))
    if (const auto fields = Split(line, ","); fields.size() == 2 && fields[0] == productName)
      return ParseInt(fields[1]).value_or(0);
  return 0;
}

CoinFrenzyOfferData::CoinFrenzyOfferData(const std::string& text) {
  const auto json = ServerJson::Parse(text);
  Priorities = {json["shop_entry_priority"].Integer(), json["life_refill_banner_priority"].Integer(),
                json["space_ego_banner_priority"].Integer(), json["time_ego_banner_priority"].Integer()};
  ForceOpenTry = json["force_open_try"].Integer();
  BlockSpecialOffer = json["block_special_offer"].Flag();

  const auto sale = json["segment_data"];
  LabelType = sale["label_type"].Integer();
  LabelAmount = sale["label_amount"].Integer();
  Steps = RewardUtils::DeserializeStepRewardData(sale["progressive_offer_content"]);
  constexpr size_t mostSteps = 64;  // the claims are stored as the bits of one number
  if (Steps.empty() || Steps.size() > mostSteps) {
    LogManager::ReportError(LogTag::CoinFrenzy, "A coin frenzy cannot have {} steps", Steps.size());
    Steps.clear();
  }
  const std::string productId = sale["product_id"].Text();
  const auto product = OnDemandOfferSaleData::Read(productId);
  if (!product || product->Type != ShopPackageType::CoinFrenzy) {
    LogManager::ReportError(LogTag::CoinFrenzy, "Product ID {} is not a Coin Frenzy type on-demand sale product.",
                            productId);
    return;
  }
  ProductId = productId;
  DefaultPrice = product->DefaultPrice;
  ProductName = product->Name;
  LastChanceCoins = LastChanceCoinsOf(ProductName);
}
int CoinFrenzyOfferData::CoinsUpTo(int steps) const {
  return std::accumulate(Steps.begin(), Steps.begin() + steps, 0,
                         [](int coins, const StepRewardData& step) { return coins + CoinsOf(step); });
}
}  // namespace game
