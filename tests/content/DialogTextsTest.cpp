#include <gtest/gtest.h>

#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"
#include "foundation/scopes/ScopeManager.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
// A text too long for its place is set smaller. What shrinks a lot wants fewer words or more room.
TEST(DialogTexts, AreReadableInEveryLanguage) {
  constexpr float Smallest = 0.65f;
  HeadlessGame game({.Level = 2});
  SceneObject& parent = ScopeManager::Instance().GetServiceScope(ServiceScopeType::ApplicationScope)->ScopeObject();
  for (int i = 0; i < LanguageCount; ++i) {
    Texts::Instance().SetCurrent(Language(i));
    for (const std::string& path : Resources::Instance().List("Protoforms/Dialogs", ".json")) {
      SceneObject& dialog = Instantiate(path.substr(path.find('/') + 1), &parent);
      game.Run(0.05);
      for (const auto* text : dialog.GetAllInTree<TextRenderer>())
        EXPECT_TRUE(text->Text().empty() || text->Layout().Size >= Smallest * text->Style().Size)
            << path << ": " << NamesOf(Language(i)).Code << ": " << text->Text();
      dialog.DestroyNow();
    }
  }
}
}  // namespace
}  // namespace game
