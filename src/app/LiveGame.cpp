#include "app/LiveGame.h"

#include <cstdio>

#include "app/Options.h"
#include "engine/files/Files.h"
#include "tools/live/GameServer.h"

LiveGame::LiveGame(bool isSlow, const std::string& without)
    : _server(std::make_unique<GameServer>()), _content(FreshFolder()) {
  if (isSlow) _server->SetBytesPerSecond(20'000);
  _server->ReadAnswers(LIVE_ANSWERS, without);
  _server->ShowFolder("/content", std::filesystem::path(CONTENT_ONLINE) / "server");
  const auto shipped = engine::ReadFile(std::filesystem::path(CONTENT_SOURCES) / "Settings.json");
  for (const auto& [path, text] : _server->Settings(shipped.value_or("{}"))) engine::WriteFile(_content / path, text);
  std::printf("A second device: ./play --live --join %s --data DIR\n", _content.c_str());
  std::fflush(stdout);
}
LiveGame::~LiveGame() {
  std::error_code ignored;
  std::filesystem::remove_all(_content, ignored);
}
