/*
 * Ties the columns of the coin frenzy table to the members of its entity, through which the
 * inherited MetaDao reads and writes rows. The key is the offer's own id and is not counted by the
 * table, so each offer has at most one row and its progress stays apart from another's.
 */
#include "database/dao/CoinFrenzyMetaDao.h"

namespace game {
using E = CoinFrenzyMetaEntity;
const TableOf<E> E::Table{"coin_frenzy_meta",
                          {{"id", &E::Id, GivenKey},
                           {"progress", &E::Progress},
                           {"claim_state", &E::ClaimState},
                           {"sync_id", &E::SyncId},
                           {"is_offer_finished", &E::IsOfferFinished},
                           {"is_purchased", &E::IsPurchased},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"try_count", &E::TryCount},
                           {"has_seen_info_dialog", &E::HasSeenInfoDialog},
                           {"has_seen_result_dialog", &E::HasSeenResultDialog},
                           {"last_seen_progress", &E::LastSeenProgress},
                           {"is_untold", &E::IsUntold, AddedLater}}};
}  // namespace game
