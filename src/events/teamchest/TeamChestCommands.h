#pragma once
#include <TeamChest/getTeamChestInfoMessage.pb.h>
#include <TeamChest/getTeamChestInfoResponseMessage.pb.h>
#include <TeamChest/syncTeamChestClaimMessage.pb.h>
#include <TeamChest/syncTeamChestClaimResponseMessage.pb.h>
#include <TeamChest/syncTeamChestProgressMessage.pb.h>
#include <TeamChest/syncTeamChestProgressResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
enum class TeamChestCommandStatus { Success, Throttle, Error, AlreadyClaimed };

// Asks how far the team is, what each member has brought, and how the player stands.
class GetTeamChestInfoCommand final
    : public CommandOf<pb::GET_TEAM_CHEST_INFO_MSG, pb::GetTeamChestInfoMessage, pb::GetTeamChestInfoResponseMessage> {
 public:
  using Success = Callback<const Answer&>;
  GetTeamChestInfoCommand(int eventId, Success onSuccess, Callback<> onFail);

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;

  const Success _onSuccess;
  const Callback<> _onFail;
};

// Tells the server how many balls the player has brought in all.
class SyncTeamChestProgressCommand final
    : public CommandOf<pb::SYNC_TEAM_CHEST_PROGRESS_MSG, pb::SyncTeamChestProgressMessage,
                       pb::SyncTeamChestProgressResponseMessage> {
 public:
  // `onSuccess` hears how many the server was told.
  SyncTeamChestProgressCommand(int eventId, int progress, bool isWaitingForTutorial, Callback<int> onSuccess);

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;

  const Callback<int> _onSuccess;
};

// Tells the server what the player has claimed: a bit for each chest, and one for the prize of his rank.
class SyncTeamChestClaimCommand final : public CommandOf<pb::SYNC_TEAM_CHEST_CLAIM_MSG, pb::SyncTeamChestClaimMessage,
                                                         pb::SyncTeamChestClaimResponseMessage> {
 public:
  // `onResult` gets no status if no answer came: then nobody knows whether the server has marked the claim.
  using Result = Callback<std::optional<TeamChestCommandStatus>>;
  SyncTeamChestClaimCommand(int eventId, int claimState, Result onResult);

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;

  const Result _onResult;
};
}  // namespace game
