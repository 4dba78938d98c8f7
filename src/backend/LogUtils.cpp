#include "backend/LogUtils.h"

#include <fmt/chrono.h>

#include "backend/GameBackendService.h"
#include "backend/commands/SendLogsCommand.h"
#include "engine/core/Clock.h"
#include "foundation/logging/LogManager.h"

namespace game {
void LogUtils::SendLogs(std::string description) {
  if (!LogManager::Compress()) return LogManager::LogWarning(LogTag::Debug, "Compression failed.");
  LogManager::LogInfo(LogTag::Debug, "Compression completed. Sending logs to backend...");
  const auto now = std::chrono::floor<std::chrono::seconds>(Clock::Instance().UtcNow());
  GameBackendService::Instance().Send(
      std::make_shared<SendLogsCommand>(fmt::format("{:%d-%m-%y_%H:%M:%S}.zip", now), description));
}
}  // namespace game
