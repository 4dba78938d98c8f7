#include "foundation/logging/LogUtils.h"

#include "foundation/logging/LogManager.h"

namespace game {
void LogUtils::SendLogs(std::string) {
  if (!LogManager::Compress()) return LogManager::LogWarning(LogTag::Debug, "Compression failed.");
  LogManager::LogInfo(LogTag::Debug, "Compression completed. Sending logs to backend...");
  // PENDING(backend): SendLogsCommand with the name "{:%d-%m-%y_%H:%M:%S}.zip" of the time in UTC, and the description
}
}  // namespace game
