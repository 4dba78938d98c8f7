// Everything below content/ loads and is well formed. Each test goes through all files of a kind and lists every
// mistake, with file and field; most come from the loaders themselves, whose errors fail the test.
#include <gtest/gtest.h>

#include "engine/drawing/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/scene/Value.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
class Content : public testing::Test {
 protected:
  static std::vector<std::string> Files(std::string_view folder, std::string_view ending) {
    return Resources::Instance().List(folder, ending);
  }
  World _world{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
};

TEST_F(Content, Pictures) {
  for (const std::string& path : Files("", ".svg")) {
    const auto sprite = Resources::Instance().Load<Sprite>(path);
    if (!sprite) {
      ADD_FAILURE() << path << ".svg: cannot be drawn";
      continue;
    }
    const Vec2 fixed(sprite->Cuts.Left + sprite->Cuts.Right, sprite->Cuts.Top + sprite->Cuts.Bottom);
    EXPECT_TRUE(fixed.x <= sprite->Size.x && fixed.y <= sprite->Size.y && fixed != sprite->Size)
        << path << ": Cuts leave nothing to stretch";
  }
  for (const std::string& path : Files("", ".json")) {
    if (!path.ends_with("/Pictures")) continue;
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    if (const auto file = Value::FromFile(path))
      file->ForEach([&](const std::string& name, const Value& details) {
        const auto sprite = Resources::Instance().Load<Sprite>(folder + name);
        if (!sprite)
          ADD_FAILURE() << path << ".json: " << name << ": no such picture";
        else
          EXPECT_EQ(details.Find("Cuts").has_value(), sprite->Cuts.Left > 0) << path << ".json: " << name << ": Cuts";
      });
  }
}

TEST_F(Content, Templates) {
  for (const std::string& path : Files("Protoforms", ".json")) {
    const auto made = Resources::Instance().Load<Template>(path.substr(path.find('/') + 1));
    if (!made) continue;
    for (const std::string& field : made->MissingReferences())
      ADD_FAILURE() << path << ".json: " << field << ": missing";
  }
}

TEST_F(Content, DataFilesCanBeRead) {
  for (const std::string& path : Files("", ".json")) Value::FromFile(path);
}
}  // namespace
