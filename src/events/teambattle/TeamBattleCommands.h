#pragma once
#include <TeamBattle/getTeamBattleInfoMessage.pb.h>
#include <TeamBattle/getTeamBattleInfoResponseMessage.pb.h>
#include <TeamBattle/joinTeamBattleTeamMessage.pb.h>
#include <TeamBattle/joinTeamBattleTeamResponseMessage.pb.h>
#include <TeamBattle/joinTeamBattleUserMessage.pb.h>
#include <TeamBattle/joinTeamBattleUserResponseMessage.pb.h>
#include <TeamBattle/setTeamBattleClaimMessage.pb.h>
#include <TeamBattle/setTeamBattleClaimResponseMessage.pb.h>
#include <TeamBattle/setTeamBattleProgressMessage.pb.h>
#include <TeamBattle/setTeamBattleProgressResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"
#include "events/EventQuestion.h"

namespace game {
// The sync id of the last answer about the event; -1 if there was none.
int GetTeamBattleSyncId(int64_t eventId);
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage>
using TeamBattleQuestion = EventQuestion<Type, RequestMessage, AnswerMessage, GetTeamBattleSyncId>;

// Asks how the player, his team and all other teams stand.
using GetTeamBattleInfoCommand = TeamBattleQuestion<pb::GET_TEAM_BATTLE_INFO_MSG, pb::GetTeamBattleInfoMessage,
                                                    pb::GetTeamBattleInfoResponseMessage>;
// The player has seen the battle, and takes part from now on.
using JoinTeamBattleUserCommand = TeamBattleQuestion<pb::JOIN_TEAM_BATTLE_USER_MSG, pb::JoinTeamBattleUserMessage,
                                                     pb::JoinTeamBattleUserResponseMessage>;
// The player's whole team takes part from now on.
using JoinTeamBattleTeamCommand = TeamBattleQuestion<pb::JOIN_TEAM_BATTLE_TEAM_MSG, pb::JoinTeamBattleTeamMessage,
                                                     pb::JoinTeamBattleTeamResponseMessage>;

struct TeamBattleClaim {
  bool AreRankRewardsClaimed, IsRoadCompleted;
  int ClaimedSteps;
};
// Claims steps of the player's road, or what the ranks pay.
class SetTeamBattleClaimCommand final
    : public TeamBattleQuestion<pb::SET_TEAM_BATTLE_CLAIM_MSG, pb::SetTeamBattleClaimMessage,
                                pb::SetTeamBattleClaimResponseMessage> {
 public:
  SetTeamBattleClaimCommand(int eventId, const TeamBattleClaim& claim, std::vector<ServerClaim> prizes, Reply onReply,
                            Callback<> onFail)
      : EventQuestion(eventId, std::move(onReply), std::move(onFail), std::move(prizes)) {
    _request.set_isrankrewardclaimed(claim.AreRankRewardsClaimed);
    _request.set_ismarathoncompleted(claim.IsRoadCompleted);
    _request.set_lastclaimedmarathonstep(claim.ClaimedSteps);
  }
};

// Tells the server how many pieces of pie the player has won in all. Whether a lesson is due is not stored: a command
// that was sent after a restart says that none is.
class SetTeamBattleProgressCommand final
    : public StoredCommandOf<PriorityCommandType::SetTeamBattleProgressCommand, pb::SET_TEAM_BATTLE_PROGRESS_MSG,
                             pb::SetTeamBattleProgressMessage, pb::SetTeamBattleProgressResponseMessage> {
 public:
  SetTeamBattleProgressCommand() = default;
  SetTeamBattleProgressCommand(int64_t eventId, int progress, bool isWaitingForTutorial);

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override { request.set_syncid(GetTeamBattleSyncId(request.eventid())); }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // the command stays stored, and is sent again
};
}  // namespace game
