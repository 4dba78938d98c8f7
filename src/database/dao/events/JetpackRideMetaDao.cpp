/*
 * Binds the state of a jetpack ride to jetpack_meta. The claims are stored as one integer whose
 * bits stand for checkpoints, so its value must not be read as a count of claims.
 */
#include "database/dao/events/JetpackRideMetaDao.h"

namespace game {
using E = JetpackRideMetaEntity;
const TableOf<E> E::Table{"jetpack_meta",
                          {{"id", &E::Id, GivenKey},
                           {"segment", &E::Segment},
                           {"progress", &E::Progress},
                           {"last_seen_progress", &E::LastSeenProgress},
                           {"did_lose", &E::DidLoseSinceLastSeen},
                           {"claim_states", &E::ClaimStates},
                           {"sync_state", &E::SyncState},
                           {"last_shown_checkpoint", &E::LastShownCheckpoint, AddedLater}}};
}  // namespace game
