/*
 * Keeps a game server beside the game and a folder of settings that lead to it. The constructor
 * passes the shipped settings through the server and writes what comes back, Live moves the teams
 * on once a frame without ever ending by itself, and the destructor removes the folder.
 */
#include "app/LiveGame.h"

#include <cstdio>

#include "app/Options.h"
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "tools/live/GameServer.h"
#include "tools/live/Publisher.h"
#include "tools/live/Team.h"

LiveGame::LiveGame(bool isSlow, const std::string& without)
    : _server(std::make_unique<GameServer>()), _content(FreshFolder()) {
  if (isSlow) _server->SetBytesPerSecond(20'000);
  _server->ReadAnswers(LIVE_ANSWERS, without);
  _server->ShowFolder("/content", std::filesystem::path(CONTENT_ONLINE) / "server");
  std::map<std::string, std::string> settings;
  // A settings file that cannot be read goes to the server as an empty JSON object.
  for (const auto& file : std::filesystem::directory_iterator(std::filesystem::path(CONTENT_SOURCES) / "Settings"))
    settings["Settings/" + file.path().filename().string()] = engine::ReadFile(file).value_or("{}");
  for (const auto& [path, text] : _server->Settings(std::move(settings))) engine::WriteFile(_content / path, text);
  std::printf("A second device: ./play --live --join %s --data DIR\n", _content.c_str());
  std::fflush(stdout);
}
engine::Routine LiveGame::Live() {
  for (;; co_await engine::NextFrame())
    _server->Visit([](LiveWorld& world) { LiveTeam::In(world).Pass(engine::Clock::Instance().FrameTime()); });
}
void LiveGame::PrintTrackedEvents() const {
  _server->Visit([](LiveWorld& world) { world.Records.Of<TrackedEvents>().Print(); });
}
LiveGame::~LiveGame() {
  // With an error code remove_all does not throw on a failure, which would end the program in a
  // destructor.
  std::error_code ignored;
  std::filesystem::remove_all(_content, ignored);
}
