#include "tests/support/World.h"

#include <gtest/gtest.h>
#include <stdlib.h>

#include "engine/drawing/Drawing.h"
#include "engine/files/Files.h"
#include "engine/text/TextRenderer.h"
#include "tests/support/Story.h"

namespace {
// Forgets what the test before has said at its end, so that each test begins with an empty story.
struct FreshStory : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { Told(); }
};
[[maybe_unused]] const bool IsFresh = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new FreshStory);
  return true;
}();

// Each text that the game says itself has the numbers and names that belong in it. Players may write what they like.
void CheckTexts() {
  for (const auto& renderer : engine::Drawing::Instance().Renderers.Tidy())
    if (const auto* text = dynamic_cast<const engine::TextRenderer*>(renderer.Get());
        text && text->Style().Markup && text->Alpha() > 0 && text->Text().find("{0}") != std::string::npos)
      ADD_FAILURE() << text->Object().Path() << " says: " << text->Text();
}
}  // namespace

World::World(std::map<std::string, std::string> files, engine::EngineOptions options) {
  std::string folder = std::filesystem::temp_directory_path() / "gearloom-XXXXXX";
  _folder = mkdtemp(folder.data());
  for (const auto& [path, content] : files) engine::WriteFile(_folder / "content" / path, content);
  engine::Log::SetConsole(false);
  _listener = engine::Log::Listen([this](engine::LogKind kind, std::string_view message) {
    if (kind != engine::LogKind::Error) return;
    for (auto expected = _expected.begin(); expected != _expected.end(); ++expected)
      if (message.find(*expected) != message.npos) return void(_expected.erase(expected));
    _errors.emplace_back(message);
  });
  options.Headless = true;
  if (options.Data.empty()) options.Data = _folder / "data";
  options.Content.insert(options.Content.begin(), _folder / "content");
  _engine = std::make_unique<engine::Engine>(std::move(options));
}

World::~World() {
  _engine.reset();
  for (const auto& error : _errors) ADD_FAILURE() << "logged: " << error;
  for (const auto& expected : _expected) ADD_FAILURE() << "was expected, but not logged: " << expected;
  std::error_code ignored;
  std::filesystem::remove_all(_folder, ignored);
}

void World::Frame(double seconds) {
  _engine->Frame(seconds);
  CheckTexts();
}
void World::Run(double seconds) {
  for (int frame = 0, frames = int(seconds * 60 + 0.5); frame < frames; ++frame) Frame();
}
void World::RunUntil(const std::function<bool()>& condition, double atMost) {
  for (int frame = 0; !condition(); ++frame) {
    if (frame > atMost * 60) FAIL() << "did not come to pass within " << atMost << " s";
    Frame();
  }
}
