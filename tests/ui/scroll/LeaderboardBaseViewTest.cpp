/*
 * Builds a small leaderboard on the base view and checks the player's standing and the two
 * navigation buttons. Updating the list hands over the ids with their ranks, and the subclass adds
 * a row for each and notes the rank of id 0, the player. A press then scrolls the list, first to
 * the player's row and from there to the end on that side.
 */
#include "ui/scroll/LeaderboardBaseView.h"

#include <gtest/gtest.h>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "tests/support/HeadlessGame.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
struct Standing : PoolableScrollEntryData {};
struct PlaceRow final : PoolableScrollEntryView<Standing> {
  void Initialize(const std::shared_ptr<Standing>&) override {}
};
COMPONENT(PlaceRow);

struct Ranking final : LeaderboardBaseView<int> {
  void RegisterLeaderboardDataUpdate() override {}
  void LoadProtoforms() override { _row = Template::At("Place").Root->Get<PlaceRow>(); }
  // Needs the row that LoadProtoforms looks up, so that must have run before the first list
  // arrives.
  void InitializeLeaderboardEntry(const int& id, int rank) override {
    if (id == 0) UserRank = rank;
    Content().AddChild(*_row, std::make_shared<Standing>());
  }
  using LeaderboardBaseView::Content, LeaderboardBaseView::IsUserEntryPlus, LeaderboardBaseView::UpdateLeaderboardList,
      LeaderboardBaseView::NavigationButtons;

 private:
  Ref<PlaceRow> _row;
};
COMPONENT(Ranking);

constexpr const char* RankingTemplate = R"({"name": "Ranking", "use": "Kit/List", "size": [9, 10], "active": false,
  "components": {
    "Ranking": {"ScrollPane": "", "VerticalScrollableArea": "", "ScrollContent": "Rows", "NavigationButtons": ""},
    "VerticalScrollableNavigationButtonsController": {"TopButton": "Top", "BottomButton": "Bottom"}},
  "children": [{"name": "Top", "use": "Kit/RoundBlue"}, {"name": "Bottom", "use": "Kit/RoundBlue"}]})";

struct LeaderboardTest : testing::Test {
  void Press(ActionButton& button) {
    button.Click();
    // Time for the scroll to finish before a test measures where it led.
    Game.Run(1);
  }
  // The height of the player's row, below the middle of the list.
  float OwnRow() const { return List.Content().Object().LocalPosition().y + List.Content().EntryPosition(49).y; }

  HeadlessGame Game{{.Level = 2,
                     .Files = {{"Protoforms/Ranking.json", RankingTemplate},
                               {"Protoforms/Place.json", R"({"name": "Place", "size": [9, 2],
                                 "components": {"PlaceRow": {"RectFrame": ""}}})"}}}};
  Ranking& List = Instantiate<Ranking>("Ranking");
};

TEST_F(LeaderboardTest, TheButtonsLeadToThePlayerAndThenToTheEnds) {
  List.Initialize();
  // No list has come yet, so there is no rank to tell.
  EXPECT_EQ(List.GetStanding(), "-1");
  std::vector<int> ids(100, 7);
  // Index 49 is the fiftieth place, hence the standing "50". The other ids may be equal, since the
  // view only compares them with 0.
  ids[49] = 0;
  List.UpdateLeaderboardList(ids);
  List.Show(true);
  EXPECT_EQ(List.GetStanding(), "50");
  EXPECT_TRUE(List.Content().IsFirstEntryVisible());

  Press(List.NavigationButtons().BottomButton());
  // A row is 2 high, so with its middle at -1 its upper edge lies in the middle of the list.
  EXPECT_NEAR(OwnRow(), -1, 0.01f);
  Press(List.NavigationButtons().BottomButton());
  EXPECT_TRUE(List.Content().IsLastEntryVisible());
  Press(List.NavigationButtons().TopButton());
  EXPECT_NEAR(OwnRow(), -1, 0.01f);
  Press(List.NavigationButtons().TopButton());
  EXPECT_TRUE(List.Content().IsFirstEntryVisible());

  List.IsUserEntryPlus = true;
  // With the flag set, the standing is no longer the rank 50 but a plus sign and 100, as many as
  // the list has ids.
  EXPECT_EQ(List.GetStanding(), "+100");
}
}  // namespace
}  // namespace game
