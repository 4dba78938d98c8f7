#pragma once
#include "engine/Engine.h"
#include "tools/live/HttpServer.h"

// Brings links from the browser back into a game on a desktop, where no app can have a scheme of its own: it listens at
// an address of this machine (RFC 8252).
class BrowserLinks {
 public:
  // Has to be destroyed before the engine.
  explicit BrowserLinks(engine::Engine& engine);

 private:
  HttpServer _server;
};
