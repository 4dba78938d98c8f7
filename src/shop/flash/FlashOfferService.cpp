/*
 * Decides whether an opening dialog gets a flash offer, and builds the package it sells. Events of
 * the ego counters feed Count, which keeps one count in memory for the session and two in stored
 * properties for the cooldown. For a banner row, AddEntry calls TryGetFlashOfferAndSetAsSeen,
 * which checks the rules, the coins, the segment and the product in turn. Only an offer that
 * passes them all is marked as seen, reported and kept in _active, where FindPackage finds it
 * again by its product id.
 */
#include "shop/flash/FlashOfferService.h"

#include <algorithm>

#include "abtest/UserSegmentationService.h"
#include "abtest/services/FlashOfferAbService.h"
#include "analytics/GameAnalytics.h"
#include "database/dao/FeatureDataDaos.h"
#include "database/dao/FlashOfferPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/offers/EgoCountService.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/LifeService.h"
#include "player/TimeService.h"
#include "shop/SetupOffers.h"
#include "shop/billing/PurchaseRecords.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/offers/SingleOfferService.h"

namespace game {
namespace {
// A trigger that is neither of the two ego ones counts as a life refill, so a new ego trigger must
// be added here or it gets the wrong offer.
FlashOfferType TypeOf(ShopTrigger trigger) {
  if (trigger == ShopTrigger::TimeEGO) return FlashOfferType::EgoTime;
  return trigger == ShopTrigger::SpaceEGO ? FlashOfferType::EgoSpace : FlashOfferType::LifeRefill;
}
// Either condition is enough: with unlimited lives the player can have none in the inventory and
// still count as having lives.
bool HasLives() {
  const auto& lives = LifeService::Instance();
  return lives.State() == LifeState::Unlimited || InventoryService::Instance().GetItemAmount(InventoryType::Life) > 0;
}

const Listed<Offer> Flash{{Offer::Place::Flash, InitializeService<FlashOfferService>}};

ShopPackage FindPackage(const std::string& productId) {
  return FlashOfferService::Instance().GetActivePackage(productId);
}
void AddEntry(const ShopPlace& place, std::vector<ShopEntry>& entries) {
  // This must be checked before the offer is asked for. Asking marks it as seen, so a place
  // without a banner row would use up the offer and start the cooldown with nothing shown.
  if (!place.IsBannerRow()) return;
  if (auto offer = FlashOfferService::Instance().TryGetFlashOfferAndSetAsSeen(place.Trigger, place.Price))
    entries.push_back({offer, "UI/FlashOffer/FlashOfferBanner", offer->Priorities.Banner(place.Trigger)});
}
const Listed<ShopSale> Sale{{ShopSale::Place::FlashOffer, FindPackage, AddEntry}};
}  // namespace

void FlashOfferService::Initialize() {
  auto& counts = EgoCountService::Instance();
  // Ties one event to a change of the two counts. The inner function copies `time` and `space`,
  // since they are gone by the time the event fires.
  const auto count = [&](Event<>& event, int time, int space) {
    _subscriptions.push_back(event.Subscribe({this, [this, time, space] { Count(time, space); }}));
  };
  count(counts.OnIncreaseTimeEgoCount, 1, 0);
  count(counts.OnIncreaseSpaceEgoCount, 0, 1);
  count(counts.OnDecreaseTimeEgoCount, -1, 0);
  count(counts.OnDecreaseSpaceEgoCount, 0, -1);
}
// Buying an offer that was counted before the last flash offer must not make a count negative.
void FlashOfferService::Count(int time, int space) {
  // The session count joins both kinds, while the stored counts are kept apart and each stops at
  // zero by itself. With a session count of 2 and stored counts of 0 for time and 2 for space, a
  // time decrease leaves 1, 0 and 2.
  _sessionFailCount = std::max(_sessionFailCount + time + space, 0);
  auto& properties = FlashOfferPropertiesDao::Instance();
  properties.CooldownTimeFailCount.Set(std::max(properties.CooldownTimeFailCount() + time, 0));
  properties.CooldownSpaceFailCount.Set(std::max(properties.CooldownSpaceFailCount() + space, 0));
}
void FlashOfferService::OnFlashOfferDataReceived(const std::string& json, int version) {
  if (!json.empty()) FlashOfferDao::Instance().TryTakeOver(json, version);
}
ShopPackage FlashOfferService::GetActivePackage(const std::string& productId) const {
  return _active && _active->ProductId == productId ? _active : nullptr;
}

// Changes nothing, so it can be called at any time. The checks run in turn and the first that
// fails gives the text, which the caller logs. Reaching a limit exactly is enough: with a
// SessionFailCount of 3, the third unbought offer passes.
std::string FlashOfferService::FindObstacle(const FlashOfferFeatureData& data, FlashOfferType type) const {
  const int level = InventoryService::Instance().CurrentLevel();
  if (level < data.MinLevel)
    return fmt::format("Level requirement not met CurrentLevel: {0}, RequiredLevel: {1}", level, data.MinLevel);
  if (!data.EnableWithSingleOffer && SingleOfferService::Instance().IsAnyAvailable())
    return "There is active single offer";
  if (_sessionFailCount < data.SessionFailCount)
    return fmt::format("Session fail count: {0}, min fail count: {1}", _sessionFailCount, data.SessionFailCount);
  const auto& properties = FlashOfferPropertiesDao::Instance();
  // Time and space are added up whatever the type, so even a life refill offer depends on ego
  // offers left unbought. One for time and two for space meet a limit of 3.
  const int sinceLast = properties.CooldownTimeFailCount() + properties.CooldownSpaceFailCount();
  if (sinceLast < data.CooldownFailCount)
    return fmt::format("Cooldown fail count: {0}, min fail count: {1}", sinceLast, data.CooldownFailCount);
  const auto& counts = EgoCountService::Instance();
  const int inLevel = counts.TimeEgoCount() + counts.SpaceEgoCount();
  if (inLevel < data.LevelFailCount)
    return fmt::format("Level fail count: {0}, min fail count: {1}", inLevel, data.LevelFailCount);
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  // The two ego types share one time stamp: a space offer that was seen also holds back a time
  // offer. Life refill has its own and is not held back by them.
  const int64_t seen =
      type == FlashOfferType::LifeRefill ? properties.LastLifeRefillOfferSeenTime() : properties.LastEgoOfferSeenTime();
  // Seen at 10000 with a duration of 3600, an offer is refused at 12000 with 1600 seconds
  // remaining, and passes from 13600 on.
  if (now - seen < data.CooldownDuration)
    return fmt::format("Waiting for CoolDown last seen in {0}, current time: {1}, remaining time: {2}", seen, now,
                       data.CooldownDuration - (now - seen));
  return "";
}

// A refusal at any step returns before SetAsSeen, so the fail counts, the seen times and the last
// active offer stay as they were.
std::shared_ptr<const OfferPackage> FlashOfferService::TryGetFlashOfferAndSetAsSeen(ShopTrigger trigger, int price) {
  const auto refuse = [](std::string_view why) -> std::shared_ptr<const OfferPackage> {
    LogManager::LogInfo(LogTag::FlashOffer, "{}", why);
    return {};
  };
  const auto& test = FlashOfferAbService::Instance();
  if (test.IsDisabledByAb()) return refuse("Flash offer is disabled by AB");
  // Built anew on each call, so changed rules apply to the next dialog. Data from the AB test goes
  // before the stored data.
  const FlashOfferFeatureData data = test.FeatureData()
                                         ? FlashOfferFeatureData(*test.FeatureData())
                                         : FlashOfferDao::Instance().LocalData().As<FlashOfferFeatureData>();
  const FlashOfferType type = TypeOf(trigger);
  if (const std::string obstacle = FindObstacle(data, type); !obstacle.empty()) return refuse(obstacle);
  // With a price of 900 and 650 coins, 250 are missing. A player with exactly 900 coins gets no
  // offer, as he can pay already.
  const int coins = InventoryService::Instance().Coins(), missing = price - coins;
  if (missing <= 0) return refuse(fmt::format("User have enough coins for ego {0} >= {1}", coins, price));

  // Without a value the segment is empty, and GetSegmentData goes straight to the default segment.
  const std::string segment = UserSegmentationService::Instance().GetPostCalcValue(data.PostCalcKey).value_or("");
  const auto offer = data.GetSegmentData(segment, type, InventoryUserTypeHelper::Instance().UserTypePaid());
  if (!offer || !offer->IsAvailable) return refuse("Offer is not available for user by segment data");
  // The rules name only a product id. The default price and the event name come from the sale
  // data, so an unknown product, or one of another type, can't be offered.
  const auto product = OnDemandOfferSaleData::Read(offer->ProductId);
  if (!product || product->Type != ShopPackageType::FlashOffer) {
    LogManager::LogError(LogTag::FlashOffer, "Product id is null or empty or not valid {}", offer->ProductId);
    return {};
  }
  OnDemandOfferSaleData::Instance().PerformQuery(offer->ProductId);
  // A player who still has lives opens the life panel or the inbox only to look, and not because he cannot play.
  const bool mustHaveNoLives = trigger == ShopTrigger::RefillLifePanel || trigger == ShopTrigger::Inbox;
  if (mustHaveNoLives && HasLives())
    return refuse("Have lives or unlimited life cant show flash deal " + offer->ProductId);

  auto package = std::make_shared<OfferPackage>();
  package->Type = ShopPackageType::FlashOffer;
  package->ProductId = offer->ProductId;
  package->DefaultPrice = product->DefaultPrice;
  package->AppsflyerEventName = product->Name;
  // Indexed by FlashOfferType, like `pictures` below and `names` in Report. A new type needs an
  // entry in each of them, or the index runs past the end.
  constexpr const char* reasons[] = {"SpaceEgoOfferPurchase", "TimeEgoOfferPurchase", "LifeRefillOfferPurchase"};
  package->InventoryChangeReason = reasons[size_t(type)];
  // Coins are summed into one number, even from several rewards, because the check below compares
  // them with what is missing. Other rewards stay separate items.
  for (const RewardData& reward : offer->Content) {
    if (reward.IsNothing()) continue;
    if (reward.RewardType == InventoryType::Coin)
      package->Coins += reward.Amount;
    else
      package->Items.push_back(reward);
  }
  package->FreeContent = offer->FreeContent;
  // The purchase must let the player do what the dialog is about. If 250 coins are missing, an
  // offer with 200 coins is refused and one with 250 passes; with free content even an offer
  // without coins passes.
  if (!offer->FreeContent && package->Coins < missing)
    return refuse(fmt::format("User dont have enough coins even with offer coins for ego and no free ego {0} < {1}",
                              package->Coins, missing));
  // For a life refill the free content becomes a real item, a full set of lives. For the ego types
  // only the FreeContent flag tells of it.
  if (offer->FreeContent && type == FlashOfferType::LifeRefill)
    package->Items.push_back({InventoryType::Life, LifeService::MaxLifeAmount()});
  constexpr const char* pictures[] = {"Kit/BoosterBrush", "Kit/BoosterClock", "Kit/Heart"};
  // Without free content the package keeps its default picture.
  if (offer->FreeContent) package->Picture = pictures[size_t(type)];
  package->Title = FastLocalize::Get("flash_deal");
  package->BadgeText = BadgeUtils::GetBadgeText(BadgeLabel(offer->LabelType), offer->LabelAmount);
  package->EndTime = TimeService::Instance().CurrentTimeInSeconds() + offer->OfferDuration;
  package->Priorities = {0, data.LifeRefillBannerPriority, data.SpaceEgoBannerPriority, data.TimeEgoBannerPriority};
  LogManager::LogInfo(LogTag::FlashOffer, "Marking offer as shown {}", package->ProductId);
  // Comes after the last check that can refuse. Any new condition belongs above this line, or a
  // refused offer would still start the cooldown.
  SetAsSeen(type);
  Report(*package, data, *offer, segment, type, trigger);
  _active = package;
  return package;
}

// Starts the cooldown for this type and clears both stored counts, whichever type was shown, so
// the next offer of either kind needs CooldownFailCount anew. The session count and the count
// within the level are not touched.
void FlashOfferService::SetAsSeen(FlashOfferType type) {
  const auto& properties = FlashOfferPropertiesDao::Instance();
  (type == FlashOfferType::LifeRefill ? properties.LastLifeRefillOfferSeenTime : properties.LastEgoOfferSeenTime)
      .Set(TimeService::Instance().CurrentTimeInSeconds());
  properties.CooldownTimeFailCount.Set(0);
  properties.CooldownSpaceFailCount.Set(0);
}
void FlashOfferService::Report(const OfferPackage& package, const FlashOfferFeatureData& data,
                               const FlashOfferData& offer, const std::string& segment, FlashOfferType type,
                               ShopTrigger trigger) {
  using enum ShopTrigger;
  // Analytics gets a fixed number for the place, independent of the order of ShopTrigger. The
  // triggers not named here, RefillLifePanel among them, share the number 5.
  const int place = trigger == SpaceEGO           ? 0
                    : trigger == TimeEGO          ? 1
                    : trigger == RefillPrelevel   ? 2
                    : trigger == RefillLevelRetry ? 3
                    : trigger == Inbox            ? 4
                                                  : 5;
  constexpr const char* names[] = {"EgoSpace", "EgoTime", "LifeRefill"};
  GameAnalytics::Send({.Name = "FlashDealShown",
                       .Text1 = segment,
                       .Text2 = place,
                       .Text3 = GetEvtShowReasonWithEgoCount(EnumName(trigger)),
                       .Data = JsonBaseData().Add("active_flash_offer",
                                                  Payload()
                                                      .Add("post_calc_key", data.PostCalcKey)
                                                      .Add("product_id", package.ProductId)
                                                      .Add("offer_content", package.ContentsForAnalytics())
                                                      .Add("label_amount", offer.LabelAmount)
                                                      .Add("label_type", offer.LabelType)
                                                      .Add("offer_duration", offer.OfferDuration)
                                                      .Add("life_refill_banner_priority", data.LifeRefillBannerPriority)
                                                      .Add("space_ego_banner_priority", data.SpaceEgoBannerPriority)
                                                      .Add("time_ego_banner_priority", data.TimeEgoBannerPriority)
                                                      .Add("offer_type", names[size_t(type)])
                                                      .Add("free_content", offer.FreeContent))});
}
}  // namespace game
