#pragma once
#include "database/MetaDao.h"

namespace card::protobuf::messages {
class PassStateMetaData;
}

namespace game {
enum class PassActivationAnimationState { NotRequired, ShouldShow, Gameplay };
// The three rows of rewards. The extra one follows the last target.
enum class PassPathType { Free, Premium, Extra };

struct RivetPassMetaEntity {
  int Id = 0;  // of the event
  bool IsPremium = false;
  int TotalProgress = 0;
  int64_t FreeClaimStates = 0;     // one bit for each reward
  int64_t PremiumClaimStates = 0;  // the same; those of the extra path from bit 50 on
  int SyncId = 0;
  game::SyncState SyncState{};
  bool IsWaitingForTutorial = false;
  bool IsFinishedDialogShown = false;
  int LastSeenProgress = 0;
  int AutoShownDialogCount = 0;
  int LastDialogSeenLevel = 0;  // the player's level when he last saw the dialog
  int LastSeenTargetExtraRewardIndex = 0;
  game::PassActivationAnimationState PassActivationAnimationState{};

  static constexpr int ExtraPathTypeIndexStart = 50;
  // A reward with an impossible index counts as claimed.
  bool GetClaimState(PassPathType path, int index) const;
  void SetClaimState(PassPathType path, int index, bool claimed);
  // Takes over what the server knows, and keeps what only the device knows.
  void UpdateWithMetaEntity(const RivetPassMetaEntity& fromServer);
  static RivetPassMetaEntity GetMetaEntity(int passId, const card::protobuf::messages::PassStateMetaData& state,
                                           bool isWaitingForTutorial, game::PassActivationAnimationState activation,
                                           int currentLevel);
  static const TableOf<RivetPassMetaEntity> Table;
};

class RivetPassMetaDao final : public InUserData<RivetPassMetaDao, MetaDao<RivetPassMetaEntity>> {};
}  // namespace game
