#pragma once
#include <response.pb.h>

#include "backend/CommandGroup.h"
#include "engine/core/Routine.h"
#include "engine/web/WebClient.h"
#include "foundation/Namespace.h"
#include "protocol/Messages.h"

namespace game {
// One request to the game server: writes the commands of a group, and ends each with its part of the answer. A
// command's id is its place in the group.
class BackendCommandHandler : public std::enable_shared_from_this<BackendCommandHandler> {
 public:
  BackendCommandHandler(CommandGroup group, int requestNo);

  void SendRequest();
  // Whether to wait no longer for the answer. To be asked once in each frame, after the answers were read.
  bool IsLate();
  // Cancels the request. An answer that still arrives is ignored.
  void Cancel();
  void FailCommands(ReplyReason reason);

 private:
  std::string WriteRequest();
  void OnRequestFinished(const WebResult& result);
  void ProcessHTTPResponse(const WebResult& result);
  static Routine FailWhenOffered(std::shared_ptr<BackendCommandHandler> handler);
  void RequestRefused(bool mayBeOurFault);

  void SuccessCommands(const pb::Response& response);
  void SuccessCommand(const pb::Response& response, size_t index);
  void TellStoredCommands() const;
  static Routine SuccessCommandsAsync(std::shared_ptr<BackendCommandHandler> handler, pb::Response response);

  void FullSyncNeeded(int backendSyncId);
  void PlayerDeleted();
  void AuthenticationFailure();
  std::string GetCommandNames() const;

  CommandGroup _commandGroup;
  const int _requestNo;
  int _timeoutInSeconds = 0;
  double _timeoutTime = 0;  // by Clock::RealTime
  bool _isTimeOver = false;
  int64_t _userId = 0;  // the player who sent it
  WebClient::Handle _request = 0;
  bool _cancelled = false;
};
}  // namespace game
