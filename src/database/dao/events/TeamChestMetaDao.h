#pragma once
#include "database/MetaDao.h"
#include "foundation/helpers/MathUtils.h"

namespace card::protobuf::messages {
class TeamChestInfoMeta;
}

namespace game {
enum class TeamChestEventState { Playing, WaitingForFirstContribution, Restrained, Completed = 9 };

struct TeamChestMetaEntity {
  int Id = 0;  // of the event
  int PlayerProgress = 0;
  int TeamProgress = 0;
  int ClaimState = 0;  // one bit for each target
  int64_t ContributedTeamId = 0;
  TeamChestEventState State{};
  game::SyncState SyncState{};
  int LastSeenTeamProgress = 0;
  int Segment = 0;
  bool ShouldShowDialogAutomatically = false;
  int DidSawClaimForRewardTarget = 0;  // one bit for each target
  bool HasSeenInfoDialog = false;
  bool IsWaitingForTutorial = false;
  int EventDisplayIndicatorState = 0;

  // Takes over what the server says of the chest; `info` may be null. The player's progress is 0 if he has left the
  // team that he contributed to. A completed chest stays as it is.
  void UpdateDataWithInfoMeta(TeamChestEventState state, const card::protobuf::messages::TeamChestInfoMeta* info,
                              int claimState, int64_t teamId, bool isWaitingForTutorial, bool isEventOver,
                              int64_t userId, int64_t userTeamId);
  bool DoesRewardClaimed(int index) const { return BitwiseUtils::IsBitSet(ClaimState, index); }
  void SetRewardAsClaimed(int index) { BitwiseUtils::ChangeBit(ClaimState, index, true); }
  static const TableOf<TeamChestMetaEntity> Table;
};

class TeamChestMetaDao final : public InUserData<TeamChestMetaDao, MetaDao<TeamChestMetaEntity>> {
 public:
  // The newest chest that is still being filled.
  Row GetLatestJoinedEntry() { return SelectFirst("WHERE state=0 ORDER BY id DESC LIMIT 1"); }
};
}  // namespace game
