/*
 * Ties the columns of the collection's progress table to the members of its entity, which the
 * inherited MetaDao uses to load and store rows. The key is the season's id, given from outside,
 * so a new season gets a row of its own and does not overwrite the last one. A new member of the
 * entity is stored only if it is also listed here.
 */
#include "database/dao/CollectionMetaDao.h"

namespace game {
using E = CollectionMetaEntity;
const TableOf<E> E::Table{"collection_meta",
                          {{"id", &E::Id, GivenKey},
                           {"sync_id", &E::SyncId},
                           {"remaining_card_send_limit", &E::RemainingCardSendLimit},
                           {"card_send_limit_window_started_at", &E::CardSendLimitWindowStartedAt},
                           {"pity_pack_counter", &E::PityPackCounter},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"prestige_counter", &E::PrestigeCounter},
                           {"zombie_duck_counter", &E::ZombieDuckCounter},
                           {"is_collection_completed", &E::IsCollectionCompleted},
                           {"is_finished", &E::IsFinished},
                           {"has_seen_start_dialog", &E::HasSeenStartDialog},
                           {"completed_but_not_seen_animation_set_ids", &E::CompletedButNotSeenAnimationSetIds},
                           {"last_seen_duck_chest_duck_count", &E::LastSeenDuckChestDuckCount},
                           {"last_seen_collection_page_duck_count", &E::LastSeenCollectionPageDuckCount}}};
}  // namespace game
