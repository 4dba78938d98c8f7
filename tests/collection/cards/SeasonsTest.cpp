#include <set>

#include "collection/cards/CardCatalogue.h"
#include "engine/drawing/Sprite.h"
#include "engine/texts/Texts.h"
#include "tests/support/World.h"

using namespace game;

// The files of the seasons, and the pictures that the build has drawn for them.
class ASeason : public testing::TestWithParam<const char*> {
 protected:
  World _world{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
};

TEST_P(ASeason, HasAllItsCardsWithPicturesAndNames) {
  const auto season = CardCatalogue::Read(std::string("Collections/") + GetParam());
  ASSERT_TRUE(season && season->IsWhole());

  std::set<std::string> names;
  std::map<std::pair<CardRarity, int>, int> kinds;
  for (const Card& card : season->Cards) {
    EXPECT_TRUE(Resources::Instance().Load<Sprite>(card.Picture)) << card.Id;
    EXPECT_EQ(card.Names.size(), size_t(LanguageCount)) << card.Id;
    EXPECT_TRUE(names.insert(card.Name()).second) << card.Id << " has the name of another one";
    ++kinds[card.Kind()];
  }
  // No pack runs dry: there are as many cards of each kind as sets, at least.
  EXPECT_EQ(kinds.size(), 6u);
  for (const auto& [kind, count] : kinds) EXPECT_GE(count, SetId::Count) << kind.second << " ducks";

  for (const auto& set : season->Sets) {
    EXPECT_TRUE(Resources::Instance().Load<Sprite>(set->Picture)) << set->Name();
    EXPECT_TRUE(set->Colours && set->Names.size() == size_t(LanguageCount)) << set->Name();
  }
  EXPECT_EQ(season->Badges.size(), 2u);
  EXPECT_EQ(season->Illustrations.size(), 5u);
}
INSTANTIATE_TEST_SUITE_P(Each, ASeason, testing::Values("Collection3", "Collection4"));
