// Everything below content/ loads and is well formed. Each test goes through all files of a kind and lists every
// mistake, with file and field; most come from the loaders themselves, whose errors fail the test.
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <sstream>

#include "engine/core/Unicode.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "engine/scene/Value.h"
#include "engine/text/Fonts.h"
#include "engine/text/Markup.h"
#include "engine/texts/Texts.h"
#include "tests/support/World.h"
#include "ui/interactables/ActionButton.h"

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
    for (Component* component : made->Root->GetAllInTree<Component>())
      for (const Field& field : component->Class().Fields()) {
        if (field.Name != "Term" && field.Name != "TermLocalizationKey") continue;
        const auto& term = *reinterpret_cast<std::string*>(reinterpret_cast<char*>(component) + field.Offset);
        EXPECT_TRUE(term.empty() || Texts::Instance().Has(term))
            << path << ".json: " << component->Name() << "." << field.Name << ": no text for " << term;
      }
  }
}

TEST_F(Content, Materials) {
  for (const std::string& path : Files("Materials", ".json"))
    EXPECT_TRUE(Resources::Instance().Load<Material>(path)) << path;
}

TEST_F(Content, ButtonsGetTheirColourBack) {
  for (const std::string& path : Files("Protoforms/Kit", ".json")) {
    SceneObject& object = Instantiate(path.substr(path.find('/') + 1));
    for (auto* button : object.GetAllInTree<game::DeactivatableActionButton>()) {
      const auto sprites = [&] {
        std::vector<std::shared_ptr<Sprite>> all;
        for (auto* renderer : button->Object().GetAllInTree<SpriteRenderer>()) all.push_back(renderer->Sprite());
        return all;
      };
      const auto before = sprites();
      button->SetButtonActiveState(false);
      button->SetButtonActiveState(true);
      EXPECT_EQ(sprites(), before) << path << ".json: " << button->Name() << ": NormalSprite";
    }
  }
}

TEST_F(Content, ThingsOfTheBoard) {
  for (const std::string& path : Files("ItemData", ".json")) {
    const auto record = Value::FromFile(path);
    ASSERT_TRUE(record) << path;
    const auto mesh = Resources::Instance().Load<Mesh>(record->Find("RenderMesh")->Text());
    ASSERT_TRUE(mesh) << path << ": RenderMesh";
    EXPECT_LE(mesh->Indices.size() / 3, 1500) << path << ": 400 things are drawn at once";
    EXPECT_TRUE(mesh->Hull.size() >= 8 && mesh->Hull.size() <= 32) << path << ": " << mesh->Hull.size() << " points";
    EXPECT_TRUE(Resources::Instance().Load<Sprite>(record->Find("GoalSprite")->Text())) << path << ": GoalSprite";
  }

  // Levels ask for things by their tags: each one that is a kind, colour, shape or size needs something to choose from.
  std::set<std::string> names, numbers;
  std::map<std::string, int> tagged;
  std::istringstream table(*Resources::Instance().ReadText("ItemTypes"));
  for (std::string row, cell; std::getline(table, row);) {
    std::vector<std::string> cells;
    for (std::istringstream line(row); std::getline(line, cell, ',');) cells.push_back(cell);
    ASSERT_EQ(cells.size(), 8u) << row;
    EXPECT_TRUE(numbers.insert(cells[0]).second && names.insert(cells[1]).second) << row << ": there twice";
    EXPECT_TRUE(Resources::Instance().FindFile("ItemData/" + cells[1], {".json"})) << row;
    for (const size_t column : {3, 4, 6, 7}) ++tagged[cells[column]];
  }
  for (const auto& [tag, count] : tagged) EXPECT_GE(count, 3) << "only " << count << " things are " << tag;
}

// A text that a language lacks appears in English, so it is listed, but is no failure.
TEST_F(Content, Texts) {
  const auto font = Fonts::Instance().FontOf(*Fonts::Instance().DefaultMaterial());
  const InlineSprites& sprites = Fonts::Instance().Sprites();
  for (const auto& [term, row] : Texts::Instance().Terms())
    for (size_t i = 1; i < row.size(); ++i) {
      const std::string_view code = NamesOf(Language(i)).Code;
      if (row[i].empty()) {
        std::cout << "not translated: " << term << ", " << code << "\n";
        continue;
      }
      const bool isNotification = term.starts_with("notification_");  // drawn by the phone, which has all emoji
      for (const MarkedCharacter& c : ReadMarkup(row[i], true, sprites))
        EXPECT_TRUE(isNotification || c.Sprite || c.Character == '\n' || font->Find(c.Character))
            << term << ": " << code << ": no font has " << ToText({&c.Character, 1});
      for (const char* mark : {"{0}", "{1}", "{2}", "{3}", "<tarvo-link", "<color"})
        EXPECT_EQ(row[i].find(mark) == row[i].npos, row[0].find(mark) == row[0].npos)
            << term << ": " << code << ": " << mark << " stands in one language only";
    }
}

TEST_F(Content, EmojiHaveTheirPictures) {
  std::istringstream table(Resources::Instance().ReadText("Fonts/EmojiUnicodeLib").value());
  for (std::string line; std::getline(table, line);) {
    const InlineSprite* sprite = Fonts::Instance().Sprites().Find(char32_t(std::stoi(line.substr(line.find(':') + 1))));
    EXPECT_TRUE(sprite && sprite->Picture) << line;
  }
}

TEST_F(Content, DataFilesCanBeRead) {
  for (const std::string& path : Files("", ".json")) Value::FromFile(path);
}
}  // namespace
