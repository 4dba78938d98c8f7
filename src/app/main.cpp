#include "engine/Engine.h"

int main() {
  // PENDING(app): a game::Logger on the player's folder before the engine, and a game::ScopeManager after it
  engine::Engine engine({.Headless = true, .Data = {}, .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  engine.Frame(0);
}
