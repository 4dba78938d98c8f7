#pragma once
#include <string>

namespace game {
class LogUtils {
 public:
  // Packs the log files and sends them to the server, which keeps them with this description.
  static void SendLogs(std::string description);
};
}  // namespace game
