/*
 * Checks how a TypesetterTemplate finds its words in the current language, and how
 * FontMaterialUtil finds the material that goes with a name, inside a mask or outside. Language
 * and materials come from singletons that are filled by the World, so each test makes its World
 * first.
 */
#include "foundation/texts/TypesetterTemplate.h"

#include <gmock/gmock.h>

#include "engine/texts/Texts.h"
#include "foundation/texts/FontMaterialUtil.h"
#include "tests/support/World.h"

namespace game {
namespace {
using testing::ElementsAre;

TEST(TypesetterTemplate, SaysItsTermInThePlayersLanguage) {
  World world({{"Texts/Toys.csv", "term,en,tr,de,fr,it,es,pt,ja,ko\nduck,Duck,Ördek,,,,,,,\n"},
               {"Protoforms/Name.json", R"({"name": "Name", "size": [4, 1],
                 "components": {"TypesetterTemplate": {"TermLocalizationKey": "duck"}}})"}});
  Texts::Instance().SetCurrent(Language::Turkish);
  EXPECT_EQ(Instantiate<TypesetterTemplate>("Name").Text(), "Ördek");

  // Under an inactive parent the text is set before its object first becomes active. Becoming
  // active must not put the term "duck" over it.
  SceneObject& closed = SceneObject::Create("closed");
  closed.SetActive(false);
  auto& late = Instantiate<TypesetterTemplate>("Name", &closed);
  late.SetText("Yellow duck");
  closed.SetActive(true);
  EXPECT_EQ(late.Text(), "Yellow duck") << "what was said before it was seen stays";

  late.SetLocalizations({"{0} ducks", "{0} ördek"}, {"3"});
  EXPECT_EQ(late.Text(), "3 ördek");
  // The list holds only English and Turkish, so Korean falls back to the first entry.
  Texts::Instance().SetCurrent(Language::Korean);
  late.SetLocalizations({"{0} ducks", "{0} ördek"}, {"3"});
  EXPECT_EQ(late.Text(), "3 ducks");
}

TEST(FontMaterials, HaveTwinsInsideMasks) {
  const auto names = FontMaterialUtil::BuildCandidates;
  // The mark can stand after the font's name or at the end, so both names are candidates, in this
  // order. A name that has the mark already stays as it is.
  EXPECT_THAT(names("AguBlack_Outline", true), ElementsAre("AguBlack_Masked_Outline", "AguBlack_Outline_Masked"));
  EXPECT_THAT(names("AguBlack_Masked_Outline", true), ElementsAre("AguBlack_Masked_Outline"));
  EXPECT_THAT(names("Masked_AguBlack", false), ElementsAre("AguBlack"));

  World world{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
  const auto load = [](const std::string& name) { return Resources::Instance().Load<Material>("Fonts/" + name); };
  EXPECT_EQ(FontMaterialUtil::Get("AguBlack_Green", true), load("AguBlack_Masked_Green"));
  EXPECT_EQ(FontMaterialUtil::Get("Plain", true), load("Plain_Masked"));
  // A blank name quietly gives the default material, while an unknown one also reports an error.
  EXPECT_EQ(FontMaterialUtil::Get(" ", false), load("AguBlack_Default"));
  world.ExpectError("Font material not found for name 'Mud' (toMasked=False)");
  EXPECT_EQ(FontMaterialUtil::Get("Mud", false), load("AguBlack_Default"));
}
}  // namespace
}  // namespace game
