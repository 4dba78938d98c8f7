#pragma once
#include "tools/live/GameServer.h"

// The game server of "./play --live", with all that it says, or without one file of answers:
//   LiveServer server;
//   HeadlessGame game({.Level = 45, .Files = server.Settings()});
struct LiveServer : GameServer {
  explicit LiveServer(const std::string& without = {}) {
    ReadAnswers(std::filesystem::path(CONTENT_SOURCES).parent_path() / "tools/live/answers", without);
  }
};
