#pragma once
#include <filesystem>
#include <memory>

class GameServer;

// The stand-in game server beside the game, for ./play --live. It says what the files in tools/live/answers say.
class LiveGame {
 public:
  // With a slow line, so that one sees how something is downloaded.
  explicit LiveGame(bool isSlow);
  ~LiveGame();

  // A folder of content with settings that lead to the server. It comes before the shipped content.
  const std::filesystem::path& Content() const { return _content; }

 private:
  std::unique_ptr<GameServer> _server;
  std::filesystem::path _content;
};
