#include "backend/commands/SendLogsCommand.h"

#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "foundation/logging/LogManager.h"

namespace game {
SendLogsCommand::SendLogsCommand(const std::string& fileName, const std::string& description, Callback<> onArrived)
    : CommandOf({.TimeoutInSeconds = 33}), _onArrived(std::move(onArrived)) {
  _request.set_filename(fileName);
  _request.set_description(description);
}
void SendLogsCommand::FillLate(Request& request) const {
  auto packed = ReadFile(Engine::Instance().Options().Data / "logs.zip");
  Assert(packed.has_value(), "the packed logs are gone");
  request.set_data(std::move(*packed));
}
void SendLogsCommand::OnReply(const Answer&) {
  LogManager::LogInfo(LogTag::Backend, "Send logs reply is arrived.");
  _onArrived();
}
}  // namespace game
