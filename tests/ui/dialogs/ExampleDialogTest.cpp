// docs/dialogs.md shows this dialog. The code below is the page's own, and template and texts are read from the page.
#include <gmock/gmock.h>

#include <fstream>

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/ClaimService.h"
#include "player/InventoryService.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
// Offers a few coins, which the player may take or leave.
class GiftDialog : public DialogBase {
 public:
  static void Open(int coins);
  void Initialize(int coins);

 private:
  Ref<TypesetterTemplate> _text;
  Ref<ActionButton> _takeButton, _closeButton;
  FIELDS(DialogBase, _text, _takeButton, _closeButton)
};

COMPONENT(GiftDialog);

void GiftDialog::Open(int coins) {
  DialogService::Instance().OpenDialog<GiftDialog>("Dialogs/GiftDialog", coins);
}
void GiftDialog::Initialize(int coins) {
  _text->SetText(FastLocalize::Get("gift_text", coins));
  _closeButton->AssignAction({this, [this] { Close(); }});
  _takeButton->AssignAction({this, [this, coins] {
    ClaimService::Instance().ClaimReward({InventoryType::Coin, coins}, [] {}, {.Reason = ClaimReason{"Gift"}});
    Close();
  }});
}

namespace {
std::string Read(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator<char>(stream), {}};
}
// The text between ```kind and ``` that holds this word.
std::string Block(const std::string& page, const std::string& kind, const std::string& word) {
  const size_t at = page.find(word, page.find("```" + kind));
  const size_t from = page.rfind("```" + kind + "\n", at) + kind.size() + 4;
  return page.substr(from, page.find("```", from) - from);
}

TEST(ExampleDialog, WorksAsThePageShowsIt) {
  const std::filesystem::path project = std::filesystem::path(CONTENT_SOURCES).parent_path();
  const std::string page = Read(project / "docs/dialogs.md"),
                    here = Read(project / "tests/ui/dialogs/ExampleDialogTest.cpp");
  EXPECT_THAT(here, testing::HasSubstr(Block(page, "cpp", "class GiftDialog")));
  EXPECT_THAT(here, testing::HasSubstr(Block(page, "cpp", "COMPONENT(GiftDialog)")));

  HeadlessGame game({.Level = 2,
                     .Files = {{"Protoforms/Dialogs/GiftDialog.json", Block(page, "json", "GiftDialog")},
                               {"Texts/Example.csv", Block(page, "csv", "gift_text")}}});
  const int coins = InventoryService::Instance().Coins();
  GiftDialog::Open(50);
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Text"), "Here are 50 coins for you.");
  game.TapInDialog("Content/Close");
  GiftDialog::Open(50);
  game.TapInDialog("Content/Take");
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 50);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}
}  // namespace
}  // namespace game
