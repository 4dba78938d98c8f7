#include "shop/offers/SingleOffer.h"

#include <algorithm>

#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/Constants.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "player/InventoryTypeUtil.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/frenzy/CoinFrenzyService.h"

namespace game {
SingleOffer::SingleOffer(Kind kind, std::shared_ptr<OfferEntity> entity, Callback<> onReady)
    : _kind(kind), _entity(std::move(entity)) {
  // One bad offer stops none of the others.
  Guarded("an offer", [this] { ReadData(); });
  _views.Load(_entity->DlcKey, {IconKey, DialogKey, BannerKey, ShopKey}, std::move(onReady));
}

void SingleOffer::ReadData() {
  const auto json = ServerJson::Parse(_entity->Data.Text().value_or(""));
  CanBeShownAsDisplayIcon = json["show_on_main_screen"].Flag();
  CanBeShownInShop = json["show_on_shop"].Flag();
  CanBeShownInEgoBanner = json["show_on_ego"].Flag();
  CanBeShownInOutOfLivesBanner = json["show_on_lives"].Flag();
  SegmentName = json["user_segment_name"].Text();
  _forceOpenTryCount = json["force_open_try"].Integer();

  const auto sale = json["segment_data"];
  const std::string productId = sale["product_id"].Text();
  const auto product = OnDemandOfferSaleData::Read(productId);
  if (!product || product->Type != ShopPackageType::SpecialOffer)
    return LogManager::ReportError(LogTag::Shop,
                                   "Offer product id is not valid {0}! Trying to query sale data for it. Offer: {1}",
                                   productId, _entity->Id);
  OnDemandOfferSaleData::Instance().PerformQuery(productId);

  auto package = std::make_shared<OfferPackage>();
  package->Type = _kind == Kind::Starter ? ShopPackageType::StarterOffer : ShopPackageType::SpecialOffer;
  package->ProductId = productId;
  package->DefaultPrice = product->DefaultPrice;
  package->AppsflyerEventName = product->Name;
  package->InventoryChangeReason = "SingleOfferPurchase";
  package->OfferId = _entity->Id;
  for (const ServerJson& item : sale["offer_content"].Elements()) {
    const RewardData reward{InventoryType(item["inventory_type"].Integer()), item["amount"].Integer()};
    if (reward.IsNothing() || !InventoryTypeUtil::IsReward(reward.RewardType)) {
      LogManager::ReportError(LogTag::Shop, "Offer {} lacks a thing that cannot be sold: {}", _entity->Id,
                              reward.ToString());
      continue;
    }
    if (reward.RewardType == InventoryType::Coin)
      package->Coins += reward.Amount;
    else
      package->Items.push_back(reward);
  }
  if (package->AllRewards().empty())
    return LogManager::ReportError(LogTag::Shop, "Offer {} holds nothing, and is not shown", _entity->Id);
  std::string language(NamesOf(Constants::DeviceLanguage()).Name);
  std::ranges::transform(language, language.begin(), [](char c) { return char(std::tolower(c)); });
  package->Title = json["offer_title_localization"][language].Text();
  if (package->Title.empty()) package->Title = FastLocalize::Get("special_offer");
  LabelType = sale["label_type"].Integer();
  LabelAmount = sale["label_amount"].Integer();
  package->BadgeText = BadgeUtils::GetBadgeText(BadgeLabel(LabelType), LabelAmount);
  package->EndTime = _entity->FinishTime;
  const ShopPriorities usual;
  package->Priorities = {json["shop_entry_priority"].Integer(usual.ShopEntry),
                         json["life_refill_banner_priority"].Integer(usual.LifeRefillBanner),
                         json["space_ego_banner_priority"].Integer(usual.SpaceEgoBanner),
                         json["time_ego_banner_priority"].Integer(usual.TimeEgoBanner)};
  _package = std::move(package);
}

OfferState SingleOffer::GetState() const {
  if (!_package || _package->RemainingTime() < 1 || CoinFrenzyService::Instance().IsSpecialOfferBlocked())
    return OfferState::NotAvailable;
  auto& properties = UserPropertiesDao::Instance();
  const bool isBought = _kind == Kind::Starter
                            ? properties.IsStarterOfferPurchased()
                            : std::ranges::count(properties.PurchasedSpecialOffersList(), OfferId()) > 0;
  if (isBought) return OfferState::Purchased;
  return _views.AreReady() ? OfferState::Available : OfferState::WaitingForDlcDownload;
}

// The stored row, which counts what the player has seen. The server may have sent a newer version of it since this
// offer was chosen, and storing `_entity` would undo that.
std::shared_ptr<OfferEntity> SingleOffer::Row() const {
  const auto row = _kind == Kind::Starter ? StarterOfferDao::Instance().FindByPrimaryKey(OfferId())
                                          : SpecialOfferDao::Instance().FindByPrimaryKey(OfferId());
  return row ? row : _entity;
}
bool SingleOffer::ShouldOpenByItself() const {
  const auto row = Row();
  return _forceOpenTryCount >= 0 && !row->HasSeenDialog && row->TryCountWithoutShown >= _forceOpenTryCount &&
         IsAvailable();
}
void SingleOffer::IncreaseTryCountWithoutShown() {
  const auto row = Row();
  ++row->TryCountWithoutShown;
  Store(row);
}
void SingleOffer::OnInfoDialogShown() {
  const auto row = Row();
  row->HasSeenDialog = true;
  row->TryCountWithoutShown = 0;
  Store(row);
}
void SingleOffer::Store(const std::shared_ptr<OfferEntity>& row) {
  _kind == Kind::Starter ? StarterOfferDao::Instance().UpdateEntity(row)
                         : SpecialOfferDao::Instance().UpdateEntity(row);
}
}  // namespace game
