#include "shop/offers/OfferCommands.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "backend/HomeCommands.h"
#include "database/dao/NoAdsOfferDao.h"
#include "database/dao/OfferDaos.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "shop/frenzy/CoinFrenzyService.h"
#include "shop/offers/NoAdsOfferService.h"
#include "shop/offers/SingleOfferService.h"

namespace game {
STORED_COMMAND(SetStarterOfferStateCommand);
STORED_COMMAND(PurchaseSpecialOfferCommand);

static const Listed<HomeCommands> Offers{{HomeCommands::Place::Offers, [](CommandList& commands) {
  commands.push_back(std::make_shared<GetOffersInfoCommand>());
}}};

// The server's numbers for types of offers.
static constexpr int Special = 1, Progressive = 2;

GetOffersInfoCommand::GetOffersInfoCommand() {
  for (const int type : {Special, Progressive}) _request.add_availableoffertypes(type);
  const auto add = [this](const auto& offers) {
    for (const auto& offer : offers) {
      auto& version = *_request.add_offerversionsdata();
      version.set_id(offer->Id);
      version.set_version(offer->Version);
    }
  };
  add(SpecialOfferDao::Instance().GetAllEntries());
  add(CoinFrenzyOfferDao::Instance().GetAllEntries());
  _request.set_noadsversion(NoAdsOfferDao::Instance().Version());
}
void GetOffersInfoCommand::OnReply(const Answer& answer) {
  const auto store = [&](int type, auto& table, auto isUsable) {
    using Entity = typename std::decay_t<decltype(table)>::Entity;
    bool isNew = false;
    for (const auto& offer : answer.offers()) {
      if (offer.offertype() != type) continue;
      const auto entity = std::make_shared<Entity>(Entity::FromMetaData(offer));
      if (!isUsable(*entity)) continue;
      table.UpdateEntity(entity);
      isNew = true;
    }
    return isNew;
  };
  for (const auto& offer : answer.offers())
    if (offer.offertype() != Special && offer.offertype() != Progressive)
      LogManager::LogError(LogTag::Offer, "Unexpected offer type: {0}", offer.offertype());
  // An offer without steps must not replace a stored one, which the player may have bought: its steps would be lost.
  const auto hasSteps = [](const CoinFrenzyOfferEntity& offer) {
    return !offer.Data.As<CoinFrenzyOfferData>().Steps.empty();
  };
  // What the player has seen of an offer counts until another version comes.
  const auto keepSeen = [](OfferEntity& offer) {
    const auto known = SpecialOfferDao::Instance().FindByPrimaryKey(offer.Id);
    if (known && known->Version == offer.Version) {
      offer.TryCountWithoutShown = known->TryCountWithoutShown;
      offer.HasSeenDialog = known->HasSeenDialog;
    }
    return true;
  };
  if (store(Special, SpecialOfferDao::Instance(), keepSeen)) SingleOfferService::Instance().ProcessOffers();
  if (store(Progressive, CoinFrenzyOfferDao::Instance(), hasSteps)) CoinFrenzyService::Instance().OnOffersReceived();
  if (answer.has_noads())
    NoAdsOfferService::Instance().OnNoAdsInfoReceived(answer.noads().data(), answer.noads().version());
}

// What was bought here a moment ago may not have reached the server: bought stays bought.
void GetSpecialOfferInfoCommand::OnReply(const Answer& answer) {
  auto& properties = UserPropertiesDao::Instance();
  auto bought = properties.PurchasedSpecialOffersList();
  LogManager::LogInfo(LogTag::Offer, "Purchased special offers list received. Old: [{}], New: [{}]",
                      fmt::join(bought, ", "), fmt::join(answer.purchasedofferids(), ", "));
  for (const int64_t id : answer.purchasedofferids())
    if (!std::ranges::count(bought, id)) bought.push_back(id);
  properties.SetPurchasedSpecialOffersList(bought);
  _onEnd(true);
}
void GetStarterOfferInfoCommand::OnReply(const Answer& answer) {
  auto& properties = UserPropertiesDao::Instance();
  if (answer.ispurchased()) properties.IsStarterOfferPurchased.Set(true);
  if (answer.finishtime() == 0) return;
  LogManager::LogInfo(LogTag::Offer, "Trying to restore starter offer!");
  // Both in one write: the finish time keeps other offers away, and nothing else would set up the starter offer.
  properties.Write([&] {
    properties.StarterOfferFinishTime.Set(answer.finishtime());
    SingleOfferService::Instance().TrySetupStarterOffer(answer.finishtime());
  });
}

SetStarterOfferStateCommand::SetStarterOfferStateCommand(int64_t finishTime, bool isPurchased) {
  _request.set_finishtime(int32_t(finishTime));
  _request.set_ispurchased(isPurchased);
}
std::span<const StoredField> SetStarterOfferStateCommand::Fields() const {
  static constexpr StoredField fields[] = {{"finish_time", Request::kFinishTimeFieldNumber},
                                           {"is_purchased", Request::kIsPurchasedFieldNumber}};
  return fields;
}
PurchaseSpecialOfferCommand::PurchaseSpecialOfferCommand(int64_t offerId) {
  _request.set_offerid(offerId);
}
std::span<const StoredField> PurchaseSpecialOfferCommand::Fields() const {
  static constexpr StoredField fields[] = {{"offer_id", Request::kOfferIdFieldNumber, StoredField::Identity}};
  return fields;
}
}  // namespace game
