#pragma once
#include "tools/live/GameServer.h"

// The game server of "./play --live", with all its answers except those of the file `without`:
//   LiveServer server;
//   HeadlessGame game({.Level = 45, .Files = server.Settings()});
struct LiveServer : GameServer {
  explicit LiveServer(const std::string& without = {}) {
    ReadAnswers(std::filesystem::path(CONTENT_SOURCES).parent_path() / "tools/live/answers", without);
  }
};
