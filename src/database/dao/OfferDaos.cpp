/*
 * Turns the server's offer messages into rows and picks the offers that run at a given moment.
 * FromMetaData builds an entity without storing it; the queries then compare its start and finish
 * with the time from TimeService. Old rows are dropped when a DAO is opened, so the tables stay
 * short.
 */
#include "database/dao/OfferDaos.h"

#include <Offer/offerMetaData.pb.h>

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "protocol/Messages.h"

namespace game {
// SpecialOfferDao and StarterOfferDao share these columns, and each passes a name of its own in
// its constructor.
const TableOf<OfferEntity> OfferEntity::Table{"",
                                              {{"id", &OfferEntity::Id, GivenKey},
                                               {"data", &OfferEntity::Data, "TEXT NOT NULL"},
                                               {"priority", &OfferEntity::Priority},
                                               {"start_time", &OfferEntity::StartTime},
                                               {"finish_time", &OfferEntity::FinishTime},
                                               {"offer_key", &OfferEntity::OfferKey},
                                               {"dlc_key", &OfferEntity::DlcKey},
                                               {"version", &OfferEntity::Version},
                                               {"try_count", &OfferEntity::TryCountWithoutShown},
                                               {"has_seen_dialog", &OfferEntity::HasSeenDialog}}};
const TableOf<CoinFrenzyOfferEntity> CoinFrenzyOfferEntity::Table{"offer_coin_frenzy",
                                                                  {{"id", &CoinFrenzyOfferEntity::Id, GivenKey},
                                                                   {"start_time", &CoinFrenzyOfferEntity::StartTime},
                                                                   {"finish_time", &CoinFrenzyOfferEntity::FinishTime},
                                                                   {"offer_key", &CoinFrenzyOfferEntity::OfferKey},
                                                                   {"dlc_key", &CoinFrenzyOfferEntity::DlcKey},
                                                                   {"version", &CoinFrenzyOfferEntity::Version},
                                                                   {"data", &CoinFrenzyOfferEntity::Data}}};

// The priority is read out of the JSON, the other values straight from the message.
// TryCountWithoutShown and HasSeenDialog start at their defaults, so whoever replaces a stored
// offer with this one must copy them over to keep what the player has seen.
OfferEntity OfferEntity::FromMetaData(const pb::OfferMetaData& offer) {
  return {.Id = offer.id(),
          .Data = StoredJson(offer.data()),
          .Priority = ServerJson::Parse(offer.data())["priority"].Integer(),
          .StartTime = offer.startdate(),
          .FinishTime = offer.enddate(),
          .OfferKey = offer.offerkey(),
          .DlcKey = offer.dlckey(),
          .Version = offer.version()};
}
// All bounds are strict: an offer that starts at this very second does not run yet, one that
// finishes at it is over, and one that began exactly at `minStartTime` is left out.
SpecialOfferDao::Rows SpecialOfferDao::GetActiveOffers(int64_t minStartTime) {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  return Select("WHERE start_time>? AND start_time<? AND finish_time>? ORDER BY priority DESC",
                {minStartTime, now, now});
}

CoinFrenzyOfferEntity CoinFrenzyOfferEntity::FromMetaData(const pb::OfferMetaData& offer) {
  return {.Id = offer.id(),
          .StartTime = offer.startdate(),
          .FinishTime = offer.enddate(),
          .OfferKey = offer.offerkey(),
          .DlcKey = offer.dlckey(),
          .Version = offer.version(),
          .Data = StoredJson(offer.data())};
}
// Compares every column, so a change counts even if the version stays the same. A missing DlcKey
// differs from an empty one, and FromMetaData always sets it.
bool CoinFrenzyOfferEntity::Equals(const CoinFrenzyOfferEntity& other) const {
  return Id == other.Id && StartTime == other.StartTime && FinishTime == other.FinishTime &&
         OfferKey == other.OfferKey && DlcKey == other.DlcKey && Version == other.Version && Data == other.Data;
}
// An offer that the player has joined stays until it is finished, however many are planned after it.
void CoinFrenzyOfferDao::Opened() {
  // The second condition below reads a table of another DAO, and the statement would fail if that
  // did not exist yet.
  if (!Database().TableExists("coin_frenzy_meta")) return DeleteAllButNewest(10);
  // A row goes only if both conditions hold. With ids 1 to 12, of which the player has joined 1
  // and not finished it, only 2 is deleted.
  Delete(
      "id NOT IN (SELECT id FROM offer_coin_frenzy ORDER BY id DESC LIMIT 10) AND "
      "id NOT IN (SELECT id FROM coin_frenzy_meta WHERE NOT is_offer_finished)",
      {});
}
CoinFrenzyOfferDao::Rows CoinFrenzyOfferDao::GetActiveOffersFilterByKeys(const std::vector<std::string>& keys,
                                                                         int64_t minStartTime) {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  // The id settles the order of offers that end at the same second, so the result does not vary
  // between calls.
  Rows offers = Select("WHERE start_time>? AND start_time<? AND finish_time>? ORDER BY finish_time DESC, id DESC",
                       {minStartTime, now, now});
  // The keys are checked here and not in the query. The order of the rest stays, and an empty list
  // of keys leaves no offer.
  std::erase_if(offers, [&](const Row& offer) { return std::ranges::find(keys, offer->OfferKey) == keys.end(); });
  return offers;
}
}  // namespace game
