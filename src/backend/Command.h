#pragma once
#include <genericMessage.pb.h>

#include "foundation/helpers/EnumName.h"
#include "foundation/scopes/ServiceScopeType.h"
#include "protocol/Messages.h"

namespace game {
// Why a command has failed.
enum class ReplyReason {
  NoConnection,            // the device has no network, or the game has no server
  InternalTimeout,         // no answer within the time of the whole group
  UnsuccessfulReplyError,  // an answer came, but none that this command can use
  HttpError,
  HttpAborted,  // also where the request could not be written
  HttpConnectionTimeout,
  HttpTimeout,
  HttpDefaultError,
  Cancelled,        // all that was on its way was given up
  BoundError,       // the answer came too late for what the command is bound to
  FullSyncRequired  // the server knows another state of this player, and it is fetched first
};

// What sets a command apart from most others.
struct CommandRules {
  int TimeoutInSeconds = 13;
  // The answer counts only where this is still so when it comes: the same player, no sleep of the game in between, the
  // same scope.
  bool UserIdBound = false, FocusCounterBound = false;
  ServiceScopeType ScopeIdBound = ServiceScopeType::None;
};

// One thing that the game asks of its server. Features write theirs with CommandOf (docs/backend.md), and hand them to
// GameBackendService::Send. Each time that it is sent ends in exactly one call: OnSuccess or Fail.
class Command {
 public:
  virtual ~Command() = default;
  Command(const Command&) = delete;
  Command& operator=(const Command&) = delete;

  virtual pb::MessageTypes MessageType() const = 0;
  virtual pb::MessageTypes ReplyType() const = 0;
  int TimeoutInSeconds() const { return _rules.TimeoutInSeconds; }
  // Its place in the request that carried it last, from 1.
  int Id = 0;
  // Of commands that are stored until the server has them: the number of the stored row.
  std::optional<int> UniqueId;
  // Whether both stand for one stored row. Others equal nothing, not even themselves.
  bool Equals(const Command& other) const { return UniqueId && UniqueId == other.UniqueId; }

  // What follows is called by the backend service only, in this order.

  // It was handed over; nobody has looked yet whether it can be sent.
  virtual void OnBeforeSend() {}
  pb::GenericMessage CreateBackendGenericMessage();
  // Keeps what the payload of the answer says. False where it cannot be read.
  [[nodiscard]] virtual bool PopulateReply(const std::string& payload) = 0;
  // Nobody wants the answer any more.
  virtual bool IsCancelled() const { return false; }
  // Whether all that the command is bound to is still there.
  bool CheckBounds() const;
  virtual void OnSuccess();
  void Fail(ReplyReason reason);

 protected:
  explicit Command(CommandRules rules = {});

  // The payload of the request, written when it is sent.
  virtual std::string CreateBackendMessage() = 0;
  // Acts on the answer that PopulateReply has kept.
  virtual void PerformSuccessOperation() = 0;
  virtual void OnFailure(ReplyReason reason) = 0;

 private:
  const CommandRules _rules;
  const int64_t _boundUserId;
  const int _boundFocusCounter, _boundScopeId;
};
}  // namespace game

template <>
struct engine::EnumNames<game::ReplyReason> {
  static constexpr std::string_view Names[] = {"NoConnection", "InternalTimeout",  "UnsuccessfulReplyError",
                                               "HttpError",    "HttpAborted",      "HttpConnectionTimeout",
                                               "HttpTimeout",  "HttpDefaultError", "Cancelled",
                                               "BoundError",   "FullSyncRequired"};
};
