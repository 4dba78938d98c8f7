#include "social/teams/BadgeSelectDialog.h"

#include <gmock/gmock.h>

#include "social/teams/TeamBadgeView.h"
#include "tests/support/HeadlessGame.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
TEST(BadgeSelectDialogTest, WhoeverLeadsATeamChoosesOneOfAllBadges) {
  HeadlessGame game({.Level = 30, .Files = {{"ScriptableObjects/TeamBadgeSpriteDictionary.json", R"({"Sprites": {
      "0": "TeamBadges/0", "1": "TeamBadges/1", "2": "TeamBadges/2", "3": "TeamBadges/3", "4": "TeamBadges/4"}})"}}});
  std::vector<int> chosen;
  const auto open = [&] { BadgeSelectDialog::Open({&game.Root(), [&](int badge) { chosen.push_back(badge); }}); };
  open();
  const auto badges = game.TopDialog<BadgeSelectDialog>()->Object().GetAllInTree<TeamBadgeView>(false);
  ASSERT_EQ(badges.size(), 5);
  game.Run(1);
  game.Tap(badges[4]->Object().GetInParents<ActionButton>()->Object());
  EXPECT_FALSE(game.TopDialog<BadgeSelectDialog>());
  open();
  game.TapInDialog("Content/Close");
  EXPECT_FALSE(game.TopDialog<BadgeSelectDialog>());
  EXPECT_THAT(chosen, testing::ElementsAre(4));
}

TEST(BadgeSelectDialogTest, ALightPassesOverABadgeOnce) {
  HeadlessGame game({.Level = 30});
  auto& badge = Instantiate<TeamBadgeView>("UI/MainScene/Page/SocialPage/TeamBadge", &game.Root());
  const auto& picture = *badge.Object().Find("Frame/Badge")->Get<SpriteRenderer>();
  badge.SetBadge(2);
  badge.PlayShineSequence(0.2f);
  game.Run(0.4);
  badge.PlayShineSequence(0.2f);
  game.Run(0.5);
  ASSERT_TRUE(picture.SharedMaterial());
  EXPECT_EQ(picture.SharedMaterial()->Shader(), "Shine");
  game.Run(0.3);
  EXPECT_FALSE(picture.SharedMaterial()) << "as before";
}
}  // namespace
}  // namespace game
