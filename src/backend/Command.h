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
  HttpAborted,  // also if the request could not be written
  HttpConnectionTimeout,
  HttpTimeout,
  HttpDefaultError,
  Cancelled,        // all commands were given up, sent or waiting
  BoundError,       // the answer came too late for what the command is bound to
  FullSyncRequired  // the server has another state of this player, which is fetched first
};

// What sets a command apart from most others.
struct CommandRules {
  int TimeoutInSeconds = 13;
  // Conditions for the answer. When it arrives, the player must still be the same, the game must not have slept in
  // between, and the scope must still be the same one. Otherwise the command fails with BoundError.
  bool UserIdBound = false, FocusCounterBound = false;
  ServiceScopeType ScopeIdBound = ServiceScopeType::None;
};

// One thing that the game asks of its server. Features write theirs with CommandOf (docs/backend.md), and hand them to
// GameBackendService::Send. Each time a command is sent, either OnSuccess or Fail is called once, unless the game
// restarts, asks again (BackendService::AskApart), or stops because it is not offered in the player's country.
class Command {
 public:
  virtual ~Command() = default;
  Command(const Command&) = delete;
  Command& operator=(const Command&) = delete;

  virtual pb::MessageTypes MessageType() const = 0;
  virtual pb::MessageTypes ReplyType() const = 0;
  int TimeoutInSeconds() const { return _rules.TimeoutInSeconds; }
  // The place of the command, counted from 1, in the last request that carried it.
  int Id = 0;
  // The number of the database row that holds this command. Only a PriorityCommand has one.
  std::optional<int> UniqueId;
  // Whether both commands belong to the same stored row. A command that is not stored equals no command, not even
  // itself.
  bool Equals(const Command& other) const { return UniqueId && UniqueId == other.UniqueId; }

  // What follows is called by the backend service only, in this order.

  // The command was handed to GameBackendService, which has not checked yet whether it can be sent.
  virtual void OnBeforeSend() {}
  pb::GenericMessage CreateBackendGenericMessage();
  // Keeps what the payload of the answer says. False if it cannot be read.
  [[nodiscard]] virtual bool PopulateReply(const std::string& payload) = 0;
  // True when nobody wants the answer any more.
  virtual bool IsCancelled() const { return false; }
  // Whether the conditions of CommandRules still hold.
  bool CheckBounds() const;
  // The server has done what the command asks, whatever its answer says.
  virtual void OnAccepted() {}
  void OnSuccess();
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
