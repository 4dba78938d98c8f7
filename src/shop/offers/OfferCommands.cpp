#include "shop/offers/OfferCommands.h"

#include <algorithm>

#include "backend/HomeCommands.h"
#include "database/dao/NoAdsOfferDao.h"
#include "database/dao/OfferDaos.h"
#include "database/dao/UserPropertiesDao.h"
#include "shop/offers/NoAdsOfferService.h"
#include "shop/offers/SingleOfferService.h"

namespace game {
STORED_COMMAND(SetStarterOfferStateCommand);
STORED_COMMAND(PurchaseSpecialOfferCommand);

static const Listed<HomeCommands> Offers{{HomeCommands::Place::Offers, [](CommandList& commands) {
                                            commands.push_back(std::make_shared<GetOffersInfoCommand>());
                                          }}};

// PENDING(shop): the versions of the coin frenzy's offers, and what the answer says of them
GetOffersInfoCommand::GetOffersInfoCommand() {
  constexpr int special = 1, progressive = 2;
  for (const int type : {special, progressive}) _request.add_availableoffertypes(type);
  for (const auto& offer : SpecialOfferDao::Instance().GetAllEntries()) {
    auto& version = *_request.add_offerversionsdata();
    version.set_id(offer->Id);
    version.set_version(offer->Version);
  }
  _request.set_noadsversion(NoAdsOfferDao::Instance().Version());
}
void GetOffersInfoCommand::OnReply(const Answer& answer) {
  constexpr int special = 1;
  bool isNew = false;
  for (const auto& offer : answer.offers()) {
    if (offer.offertype() != special) continue;
    SpecialOfferDao::Instance().UpdateEntity(std::make_shared<OfferEntity>(OfferEntity::FromMetaData(offer)));
    isNew = true;
  }
  if (isNew) SingleOfferService::Instance().ProcessOffers();
  if (answer.has_noads())
    NoAdsOfferService::Instance().OnNoAdsInfoReceived(answer.noads().data(), answer.noads().version());
}

// What was bought here a moment ago may not have reached the server: bought stays bought.
void GetSpecialOfferInfoCommand::OnReply(const Answer& answer) {
  auto& properties = UserPropertiesDao::Instance();
  auto bought = properties.PurchasedSpecialOffersList();
  for (const int64_t id : answer.purchasedofferids())
    if (!std::ranges::count(bought, id)) bought.push_back(id);
  properties.SetPurchasedSpecialOffersList(bought);
  _onEnd(true);
}
void GetStarterOfferInfoCommand::OnReply(const Answer& answer) {
  auto& properties = UserPropertiesDao::Instance();
  if (answer.ispurchased()) properties.IsStarterOfferPurchased.Set(true);
  if (answer.finishtime() == 0) return;
  properties.StarterOfferFinishTime.Set(answer.finishtime());
  SingleOfferService::Instance().TrySetupStarterOffer(answer.finishtime());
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
