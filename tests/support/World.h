#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Engine.h"

// The engine alone, without a window, in one line of a test. Fails the test on any logged error that it did not
// announce, and on a visible text with an unfilled place.
class World {
 public:
  // `files` are found by path as if they were shipped: {"Protoforms/Kit/Button.json", "{...}"}.
  explicit World(std::map<std::string, std::string> files = {}, engine::EngineOptions options = {});
  ~World();

  // Frames of 1/60 s for that long.
  void Run(double seconds);
  // Frames until the condition holds; fails the test when it does not within that many seconds.
  void RunUntil(const std::function<bool()>& condition, double atMost = 60);
  void Frame(double seconds = 1.0 / 60);

  // The test fails unless an error is logged whose text contains `part`: one for each call.
  void ExpectError(std::string part) { _expected.push_back(std::move(part)); }
  // For a test that throws garbage at the game: what is logged from now on does not matter.
  void IgnoreErrors() { _listener.reset(); }

  engine::Engine& Engine() { return *_engine; }
  engine::SceneObject& Root() { return engine::Scene::Instance().Root(); }
  // A folder of its own for each world; gone with it.
  const std::filesystem::path& Folder() const { return _folder; }

 private:
  std::filesystem::path _folder;
  std::vector<std::string> _expected, _errors;
  std::shared_ptr<void> _listener;
  std::unique_ptr<engine::Engine> _engine;
};
