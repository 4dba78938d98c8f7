#include <gmock/gmock.h>

#include "engine/texts/Texts.h"
#include "foundation/data/NotificationTemplates.h"
#include "foundation/data/SpriteDictionary.h"
#include "foundation/data/TeamData.h"
#include "tests/support/World.h"

namespace game {
namespace {
TEST(Notifications, SpeakThePlayersLanguage) {
  World world{{}, {.Content = {CONTENT_SOURCES}}};
  const auto all =
      Resources::Instance().Load<NotificationTemplateDictionary>("ScriptableObjects/NotificationTemplateDictionary");
  ASSERT_TRUE(all);
  for (size_t i = 1; i < std::size(EnumNames<NotificationIdentifier>::Names); ++i) {
    if (EnumNames<NotificationIdentifier>::Names[i].empty()) continue;
    const auto* data = all->FindNotification(NotificationIdentifier(i));
    ASSERT_TRUE(data) << i;
    EXPECT_TRUE(all->FindCategory(data->CategoryIdentifier)) << i;
    EXPECT_TRUE(Texts::Instance().Has(data->BodyKey)) << data->BodyKey;
  }
  EXPECT_EQ(all->GetNotifications(NotificationCategory::Life).size(), 4u);
  Texts::Instance().SetCurrent(Language::Turkish);
  EXPECT_EQ(all->FindNotification(NotificationIdentifier::FullLife5)->ToString(),
            "Life - FullLife5 : Gearloom -  - 5 canın da doldu. Oyun zamanı!");
  EXPECT_EQ(NotificationData::ClearUnsupportedEmojis("\U0001F600 \U0001F90D\u2764é"), "\U0001F600 \u2764é");
}

TEST(DataFiles, AnswerForWhatTheyLack) {
  World world({{"Cards.json", R"({"Sprites": {}})"},
               {"Badges.json", R"({"ColorData": ["#FF0000", "#00FF00"]})"},
               {"Balls.json", R"({"PredeterminedLeftPositions": [[1, 2, 3], [4, 5, 6]]})"}});
  EXPECT_EQ(Resources::Instance().Load<SpriteDictionary>("Cards")->GetSprite(7), nullptr);
  const auto badges = Resources::Instance().Load<TeamBadgeColorDictionary>("Badges");
  EXPECT_EQ(badges->GetBadgeColor(1), (Colour{0, 1, 0}));
  for (const int id : {-1, 2}) EXPECT_EQ(badges->GetBadgeColor(id), (Colour{1, 0, 0}));
  const auto balls = Resources::Instance().Load<TeamChestPredeterminedPositions>("Balls");
  EXPECT_EQ(balls->GetPosition(Direction::Left, 1), Vec3(4, 5, 6));
  EXPECT_EQ(balls->GetPosition(Direction::Left, 7), Vec3(1, 2, 3));
  EXPECT_EQ(balls->GetPosition(Direction::Up, 1), Vec3(0));
}
}  // namespace
}  // namespace game
