#pragma once
#include <getRiriDudaInfoMessage.pb.h>
#include <getRiriDudaInfoResponseMessage.pb.h>
#include <joinRiriDudaMessage.pb.h>
#include <joinRiriDudaResponseMessage.pb.h>
#include <joinRiriDudaStageMessage.pb.h>
#include <joinRiriDudaStageResponseMessage.pb.h>
#include <setRiriDudaStateMessage.pb.h>
#include <setRiriDudaStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"
#include "database/dao/events/RiriDudaMetaDao.h"

namespace game {
// The state of the current stage, as the server is told.
enum class RaceStatus { Win, Lose, Playing };

// Asks the server how far the player is, on any device.
class GetRiriDudaInfoCommand final
    : public CommandOf<pb::GET_STAR_RACE_INFO_MSG, pb::GetRiriDudaInfoMessage, pb::GetRiriDudaInfoResponseMessage> {
 public:
  explicit GetRiriDudaInfoCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // the device goes on with what it has stored
};

// The player takes part in the event.
class JoinRiriDudaCommand final
    : public StoredCommandOf<PriorityCommandType::JoinRiriDudaCommand, pb::JOIN_STAR_RACE_MSG, pb::JoinRiriDudaMessage,
                             pb::JoinRiriDudaResponseMessage> {
 public:
  JoinRiriDudaCommand() = default;
  explicit JoinRiriDudaCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

// The player begins a stage, or tries it again.
class JoinRiriDudaStageCommand final
    : public StoredCommandOf<PriorityCommandType::JoinRiriDudaStageCommand, pb::JOIN_STAR_RACE_STAGE_MSG,
                             pb::JoinRiriDudaStageMessage, pb::JoinRiriDudaStageResponseMessage> {
 public:
  JoinRiriDudaStageCommand() = default;
  JoinRiriDudaStageCommand(int eventId, int tryCount, int stage, int startLevel, int64_t startTime, int64_t endTime);

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

// Tells the server how far the player is in the current stage, or how it has ended.
class SetRiriDudaStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetRiriDudaStateCommand, pb::SET_STAR_RACE_STATE_MSG,
                             pb::SetRiriDudaStateMessage, pb::SetRiriDudaStateResponseMessage> {
 public:
  SetRiriDudaStateCommand() = default;
  SetRiriDudaStateCommand(const RiriDudaMetaEntity& meta, RaceStatus status);

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason reason) override;
};
}  // namespace game
