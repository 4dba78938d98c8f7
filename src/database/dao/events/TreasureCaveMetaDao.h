#pragma once
#include <TreasureCave/treasureCaveOpponentData.pb.h>

#include "database/MetaDao.h"
#include "database/StoredMessage.h"

namespace game {
struct TreasureCaveMetaEntity {
  int Id = 0;                    // of the event
  int64_t ChallengeEndTime = 0;  // of the last challenge
  int SegmentIndex = 0;
  int TryCount = 0;
  int LevelWinStreak = 0;  // -1 from the start of a level until it is won: leaving the level loses the challenge
  int CurrentStep = 0;
  std::optional<pb::TreasureCaveOpponentData> OpponentData{};
  int SyncId = 0;
  bool IsWaitingForTutorial = false;
  bool IsOnChallenge = false;
  bool IsEventWon = false;
  bool IsWaitingForFingerTutorial = false;
  bool IsJoinDialogSeen = false;
  bool IsEventBlocked = false;
  int AvatarIdWhenEventStarted = 0;  // 0: not yet known
  int JoinPopupForceShowCounter = 0;
  int JoinPopupShownCounter = 0;

  // How many opponents are left after that step.
  int GetOpponentCount(int stepIndex) const;
  int CurrentOpponentCount() const;
  static const TableOf<TreasureCaveMetaEntity> Table;
};

class TreasureCaveMetaDao final : public InUserData<TreasureCaveMetaDao, MetaDao<TreasureCaveMetaEntity>> {};
}  // namespace game
