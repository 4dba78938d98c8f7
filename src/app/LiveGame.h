#pragma once
#include <filesystem>
#include <memory>
#include <string>

#include "engine/core/Routines.h"

class GameServer;

// The stand-in game server beside the game, for ./play --live. It says what the files in tools/live/answers say.
class LiveGame : public engine::RoutineOwner {
 public:
  // `isSlow` gives it a slow line, to watch downloads. `without` names a file of answers that is left out.
  LiveGame(bool isSlow, const std::string& without);
  ~LiveGame() override;

  // A folder of content with settings that lead to the server. It comes before the shipped content.
  const std::filesystem::path& Content() const { return _content; }
  // Starts the life of the server's teams, which follows the game's clock.
  void Begin() { engine::Routines::Instance().Start(Live()); }
  // What the publisher's services were told.
  void PrintTrackedEvents() const;

 private:
  engine::Routine Live();

  std::unique_ptr<GameServer> _server;
  std::filesystem::path _content;
};
