#pragma once
#include "backend/Command.h"

namespace game {
// The numbers under which commands are stored. Players' files hold them, so a new one goes to the end.
enum class PriorityCommandType {
  None,
  GetJetpackRideInfoCommand,
  SetJetpackRideStateCommand,
  JoinSpaceTripCommand,
  SetSpaceTripStateCommand,
  JoinPassCommand,
  SetPassStateCommand,
  JoinRiriDudaCommand,
  JoinRiriDudaStageCommand,
  SetRiriDudaStateCommand,
  SetTeamBattleProgressCommand,
  PurchaseSpecialOfferCommand,
  SetStarterOfferStateCommand,
  SetMissionCenterStateCommand,
  SyncTosAcceptedTimeCommand,
  SetTreasureCaveCommand,
  SetSuperBallStateCommand,
  SetCoinFrenzyInfoCommand,
  SetCollectionInfoCommand,
  ClaimProfileItemCommand,
  SetDevicePerformanceCommand,
  SetMergeStateCommand,
  UpdateDeviceMetadataCommand,
  JoinItemHuntChallengeCommand,
  SetItemHuntStateCommand
};

// A command that the server must not miss. It is stored when it is handed over, leads every request until the server
// has accepted it, and survives the end of the game. Features write theirs with StoredCommandOf.
class PriorityCommand : public Command, public std::enable_shared_from_this<PriorityCommand> {
 public:
  virtual PriorityCommandType Type() const = 0;
  // Writes the request as a JSON object, and reads it back. False if the text cannot be read.
  virtual std::string Serialize() const = 0;
  [[nodiscard]] virtual bool Deserialize(const std::string& json) = 0;
  // Whether this command replaces an older stored command of the same type.
  virtual bool CanOverride(const PriorityCommand& older) const = 0;
  // The live event that pays prizes for what this command tells, or 0 if there are none. A command with prizes waits
  // for the end of the frame. While the server has not heard of the whole inventory, the command travels only in
  // requests that tell the inventory: neither the prizes nor their claims may reach the server alone.
  virtual int64_t PayingEvent() const { return 0; }

  void OnBeforeSend() override;
  void OnAccepted() override;

 protected:
  using Command::Command;
};
}  // namespace game
