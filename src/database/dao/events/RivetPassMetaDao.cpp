#include "database/dao/events/RivetPassMetaDao.h"

#include <passStateMetaData.pb.h>

#include "foundation/helpers/MathUtils.h"
#include "protocol/Messages.h"

namespace game {
using E = RivetPassMetaEntity;
const TableOf<E> E::Table{"rivet_pass_meta",
                          {{"id", &E::Id, GivenKey},
                           {"is_premium", &E::IsPremium},
                           {"total_progress", &E::TotalProgress},
                           {"free_claim_states", &E::FreeClaimStates},
                           {"premium_claim_states", &E::PremiumClaimStates},
                           {"sync_id", &E::SyncId},
                           {"sync_state", &E::SyncState},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"is_finished_dialog_shown", &E::IsFinishedDialogShown},
                           {"last_seen_progress", &E::LastSeenProgress},
                           {"auto_shown_dialog_count", &E::AutoShownDialogCount},
                           {"last_dialog_seen_level", &E::LastDialogSeenLevel},
                           {"last_seen_target_extra_reward_index", &E::LastSeenTargetExtraRewardIndex},
                           {"should_show_pass_activation", &E::PassActivationAnimationState, AddedLater}}};

// The bit of a reward, or -1 if there can be no such reward.
static int BitOf(PassPathType path, int index) {
  constexpr int extra = E::ExtraPathTypeIndexStart, all = 64;
  switch (path) {
    case PassPathType::Free:
      return index >= 0 && index < all ? index : -1;
    case PassPathType::Premium:
      return index >= 0 && index < extra ? index : -1;
    case PassPathType::Extra:
      return index >= 0 && index < all - extra ? index + extra : -1;
  }
  return -1;
}
bool E::GetClaimState(PassPathType path, int index) const {
  const int bit = BitOf(path, index);
  return bit < 0 || BitwiseUtils::IsBitSet(path == PassPathType::Free ? FreeClaimStates : PremiumClaimStates, bit);
}
void E::SetClaimState(PassPathType path, int index, bool claimed) {
  if (const int bit = BitOf(path, index); bit >= 0)
    BitwiseUtils::ChangeBit(path == PassPathType::Free ? FreeClaimStates : PremiumClaimStates, bit, claimed);
}

void E::UpdateWithMetaEntity(const E& fromServer) {
  IsPremium = fromServer.IsPremium;
  TotalProgress = fromServer.TotalProgress;
  FreeClaimStates = fromServer.FreeClaimStates;
  PremiumClaimStates = fromServer.PremiumClaimStates;
  SyncId = fromServer.SyncId;
}
E E::GetMetaEntity(int passId, const pb::PassStateMetaData& state, bool isWaitingForTutorial,
                   game::PassActivationAnimationState activation, int currentLevel) {
  return {.Id = passId,
          .IsPremium = state.passactivated(),
          .TotalProgress = state.progress(),
          .FreeClaimStates = state.freeclaimstate(),
          .PremiumClaimStates = state.passclaimstate(),
          .SyncId = state.syncid(),
          .IsWaitingForTutorial = isWaitingForTutorial,
          .LastSeenProgress = state.progress(),
          .LastDialogSeenLevel = currentLevel,
          .PassActivationAnimationState = activation};
}
}  // namespace game
