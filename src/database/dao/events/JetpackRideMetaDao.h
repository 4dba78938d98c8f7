/*
 * Describes how far the player has come in a jetpack ride, with the claims of its checkpoints
 * packed into one integer.
 */
#pragma once
#include "database/MetaDao.h"
#include "foundation/helpers/MathUtils.h"

namespace game {
struct JetpackRideMetaEntity {
  int Id = 0;  // of the event
  int Segment = 0;
  int Progress = 0;  // levels
  int LastSeenProgress = 0;
  bool DidLoseSinceLastSeen = false;
  // An int has 32 bits here, so a checkpoint index must stay between 0 and 31.
  int ClaimStates = 0;  // one bit for each checkpoint
  game::SyncState SyncState{};
  int LastShownCheckpoint = 0;

  bool IsCheckpointClaimed(int index) const { return BitwiseUtils::IsBitSet(ClaimStates, index); }
  // Changes the entity in memory only; the claim lasts once the entity is written through the dao.
  // Claiming twice changes nothing.
  void SetCheckpointAsClaimed(int index) { BitwiseUtils::ChangeBit(ClaimStates, index, true); }
  static const TableOf<JetpackRideMetaEntity> Table;
};

class JetpackRideMetaDao final : public InUserData<JetpackRideMetaDao, MetaDao<JetpackRideMetaEntity>> {};
}  // namespace game
