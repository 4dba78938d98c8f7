#include "app/LiveGame.h"

#include "app/Options.h"
#include "engine/files/Files.h"
#include "tools/live/GameServer.h"

LiveGame::LiveGame() : _server(std::make_unique<GameServer>()), _content(FreshFolder()) {
  _server->ReadAnswers(LIVE_ANSWERS);
  const auto shipped = engine::ReadFile(std::filesystem::path(CONTENT_SOURCES) / "Settings.json");
  for (const auto& [path, text] : _server->Settings(shipped.value_or("{}"))) engine::WriteFile(_content / path, text);
}
LiveGame::~LiveGame() {
  std::error_code ignored;
  std::filesystem::remove_all(_content, ignored);
}
