#include "shop/offers/OfferAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "shop/billing/PurchaseRecords.h"
#include "shop/offers/SingleOfferService.h"

namespace game {
// The starter offer belongs to no segment.
static std::string SegmentOf(const SingleOffer& offer) {
  return offer.Type() == SingleOffer::Kind::Special ? offer.SegmentName : "";
}

void GameAnalytics::SendSingleOfferShownData(const SingleOffer& offer, OfferShownPlace place) {
  std::vector<Payload> offers;
  for (const SingleOffer* each : SingleOfferService::Instance().ActiveOffers())
    if (const auto& package = each->Package())
      offers.push_back(Payload()
                           .Add("segment_key", SegmentOf(*each))
                           .Add("product_id", package->ProductId)
                           .Add("offer_content", package->ContentsForAnalytics())
                           .Add("offer_key", each->OfferKey())
                           .Add("label_text", each->LabelAmount)
                           .Add("label_type", each->LabelType));
  Send({.Name = "SingleOfferShown",
        .Value = offer.Type() != SingleOffer::Kind::Starter,
        .Text1 = offer.OfferId(),
        .Text2 = int(place),
        .Text3 = offer.OfferKey(),
        .Data = JsonBaseData().Add("active_offers", offers)});
}

static const Listed<ActiveOfferSource> Told{{0, [](std::vector<Payload>& offers) {
  for (const auto* offer : SingleOfferService::Instance().ActiveOffers())
    offers.push_back(Payload()
                         .Add("segment_key", SegmentOf(*offer))
                         .Add("offer_key", offer->OfferKey())
                         .Add("offer_id", offer->OfferId()));
}}};
}  // namespace game
