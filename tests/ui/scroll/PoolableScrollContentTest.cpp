/*
 * Checks a list that keeps data for its rows but gives a view only to those in sight. Data goes in
 * through AddChild, views are made or taken from a pool as the list moves, and a row's number
 * shows which data its view stands for at the moment. Rows also leave through their data:
 * DestroyData takes the row out and the others close up during the following frames, which is why
 * the tests run the game before they look again.
 */
#include "ui/scroll/PoolableScrollContent.h"

#include <gtest/gtest.h>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "engine/tweens/Tween.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/LabeledSnappingScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
using enum TouchPhase;

namespace {
struct Member : PoolableScrollEntryData {
  explicit Member(int number) : Number(number) {}
  int Number;
  bool HasNothingToShow = false;
};
// Says its number when it is tapped.
struct MemberRow final : PoolableScrollEntryView<Member> {
  void Initialize(const std::shared_ptr<Member>& member) override {
    // Destroys the data from within the set-up of its own view, so the list has to bear losing a
    // row while it is just showing it. Nothing below is set for such a row.
    if (member->HasNothingToShow) return member->DestroyData();
    Shown = member->Number;
    // The number is read at the tap and not captured here, so a view that serves another row later
    // says the new number.
    _button->AssignAction({this, [this] { Say(std::to_string(Shown)); }});
  }
  int Shown = 0;

 private:
  Ref<ActionButton> _button;
  FIELDS(PoolableScrollEntryView, _button)
};
COMPONENT(MemberRow);

// A window six units high over rows of two units.
constexpr const char* ListTemplate = R"({"name": "List", "at": [0, 1, 0], "components": {
    "BoxCollider": {"Size": [6, 6, 0]},
    "PoolableScrollableArea": {"Content": "Rows", "BoxCollider": "", "SortingOrder": -1}},
  "children": [{"name": "Rows", "components": {"LabeledSnappingScrollContent": {}}}]})";
constexpr const char* RowTemplate = R"({"name": "Row", "size": [6, 2], "sorting": "UI", "components": {
    "MemberRow": {"RectFrame": "", "Button": ""}, "BoxCollider": {}, "SpriteRenderer": {},
    "ActionButton": {"BackgroundSprite": ""}}})";

struct PooledListTest : testing::Test {
  // Numbers start at 0 on each call, so a second call in one test adds rows with numbers that are
  // already there. Ends at the start of the list, whatever was in sight before.
  void Fill(int count) {
    // The template's own row is passed as the model for the views and is not shown itself.
    auto& row = *Template::At("Row").Root->Get<MemberRow>();
    for (int i = 0; i < count; ++i) {
      Members.push_back(std::make_shared<Member>(i));
      Content.AddChild(row, Members.back());
    }
    List.ScrollContentToStart();
  }
  // The numbers of the rows that have a view, from above.
  std::vector<int> Seen() const {
    std::vector<int> seen;
    for (int i = 0; i < Content.EntryCount(); ++i)
      if (auto* view = Content.GetEntry(i).View()) seen.push_back(static_cast<MemberRow*>(view)->Shown);
    return seen;
  }
  // Counts the views in the pool too, as they stay in the scene under the root.
  size_t Made() { return Game.Root().GetAllInTree<MemberRow>().size(); }

  HeadlessGame Game{
      {.Level = 2, .Files = {{"Protoforms/List.json", ListTemplate}, {"Protoforms/Row.json", RowTemplate}}}};
  const Finger Touch{Game};
  PoolableScrollableArea& List = Instantiate<PoolableScrollableArea>("List");
  LabeledSnappingScrollContent& Content = *List.Object().Find("Rows")->Get<LabeledSnappingScrollContent>();
  std::vector<std::shared_ptr<Member>> Members;
};
using Numbers = std::vector<int>;
using Lines = std::vector<std::string>;

TEST_F(PooledListTest, OnlyRowsInSightHaveAView) {
  Fill(1000);
  // The window covers depths 0 to 6 and row 3 begins at exactly 6. An edge that is touched counts
  // as in sight, at the lower end too, where row 996 is the one that touches.
  EXPECT_EQ(Seen(), (Numbers{0, 1, 2, 3})) << "the fourth touches the edge";
  Touch.Fling({0, -1}, {0, 0.9f}, 6);
  Game.Run(3);
  // The finger moves the list by 0.9 * 6 = 5.4, which alone leads to row 2. To get past row 5 the
  // throw has to carry on after the release.
  EXPECT_GT(Seen().front(), 5);
  EXPECT_LE(Seen().size(), 4u);
  List.ScrollContentToBottom();
  EXPECT_EQ(Seen(), (Numbers{996, 997, 998, 999}));
  EXPECT_TRUE(Content.IsLastEntryVisible());
  EXPECT_LE(Made(), 8u) << "views are used again";
  // The views must outlive the list: they go back to the pool and do not die with it.
  List.Object().DestroyNow();
  Game.Frame();
  for (auto* view : Game.Root().GetAllInTree<MemberRow>()) EXPECT_TRUE(view->IsInPool());
}

TEST_F(PooledListTest, RowsComeIntoSightAlsoAfterThePhoneHasRunLowOnMemory) {
  Fill(10);
  // Rows 6 to 9 have had no view yet, so they are first built after the spare resources have been
  // given up.
  Resources::Instance().ReleaseSpare();
  List.ScrollContentToBottom();
  EXPECT_EQ(Seen(), (Numbers{6, 7, 8, 9}));
}

TEST_F(PooledListTest, AViewStandsWithItsRowThoughItWasOnItsWayToAnother) {
  Fill(10);
  for (int i = 0; i < 4; ++i) {
    SceneObject& row = Content.GetEntry(i).View()->Object();
    // The target is the place where the view already stands. A tween still running when the view
    // passes to another row would pull it back here.
    Tween::MoveLocalTo(row, row.LocalPosition(), 1);
  }
  Game.Run(0.2);
  List.ScrollContentToBottom();
  Game.Run(1);
  for (int i = 6; i < 10; ++i)
    EXPECT_FLOAT_EQ(Content.GetEntry(i).View()->Object().LocalPosition().y, Content.EntryPosition(i).y);
}

TEST_F(PooledListTest, ARowGoesWithItsDataAndTheOthersCloseUp) {
  Fill(10);
  Members[1]->DestroyData();
  Game.Run(0.5);
  EXPECT_EQ(Seen(), (Numbers{0, 2, 3, 4}));
  EXPECT_FLOAT_EQ(Content.GetHeight(), 18);
  // Rows stand at -1 - 2 * i, so the former third row is now at -3.
  EXPECT_FLOAT_EQ(Content.EntryPosition(1).y, -3);
  List.ScrollContentToBottom();
  Members[9]->DestroyData();
  Game.Run(1.1);
  EXPECT_EQ(Seen(), (Numbers{5, 6, 7, 8})) << "the end of the list is where it was";
  // The second call for this member, whose row has left long ago.
  Members[1]->DestroyData();
  Content.RemoveAllChildren();
  Members[2]->DestroyData();  // its row is gone already
  EXPECT_EQ(Content.EntryCount(), 0);
  // An empty list counts as being at its end.
  EXPECT_TRUE(Content.IsLastEntryVisible()) << "there is none";
}

TEST_F(PooledListTest, WhenManyLeaveItsEndThePlayerSeesTheNewOne) {
  Fill(30);
  List.ScrollContentToBottom();
  const auto leave = [this](int count) {
    // The data is destroyed before it is popped, while Members still holds it.
    for (; count > 0; --count, Members.pop_back()) Members.back()->DestroyData();
  };
  leave(6);
  Game.Run(1.1);
  // 30 - 6 = 24 rows are left, so the last four are 20 to 23.
  EXPECT_EQ(Seen(), (Numbers{20, 21, 22, 23}));
  Touch.Drag({0, 1}, {0, -0.1f}, 4);
  leave(6);
  Game.Run(0.5);
  // The finger lifts where the drag left it, 1 - 4 * 0.1 = 0.6, and after half a second of rest,
  // so the release adds no movement of its own. The list must still find its new end, now at 18
  // rows.
  Touch(Ended, {0, 0.6f});
  Game.Run(1.1);
  EXPECT_EQ(Seen(), (Numbers{14, 15, 16, 17})) << "a finger has held the list";
}

TEST_F(PooledListTest, ARowMayLeaveWhileItIsShown) {
  Fill(3);
  auto& row = *Template::At("Row").Root->Get<MemberRow>();
  const auto add = [&](int number, bool spawnView) {
    const auto member = std::make_shared<Member>(number);
    member->HasNothingToShow = true;
    return Content.AddChild(row, member, spawnView);
  };
  // The view is made at once and destroys its data, so there is no row to add and AddChild says
  // so. The next two are added without a view and leave when they first come into sight.
  EXPECT_FALSE(add(3, true));
  add(4, false);
  add(5, false);
  Fill(3);
  Game.Run(0.5);
  List.ScrollContentToBottom();
  Game.Run(0.5);
  // Two fills of three rows remain, 0 1 2 0 1 2, and the last four of them are in sight.
  EXPECT_EQ(Seen(), (Numbers{2, 0, 1, 2}));
  EXPECT_EQ(Content.EntryCount(), 6);
}

TEST_F(PooledListTest, ASwipeIsNoTapEvenWhenCodeTakesTheListBack) {
  Fill(10);
  Touch.Drag({0, 1}, {0, 0.2f}, 3);
  // Takes away the way the list has moved while the finger is still down. The finger ends at 1.5,
  // over row 1 where it began, so a tap judged by place alone would say "1".
  List.ScrollContentToStart();
  Touch(Moved, {0, 1.5f});
  Touch(Ended, {0, 1.5f});
  EXPECT_EQ(Told(), Lines{});
}

TEST_F(PooledListTest, RowsOfAHigherPriorityStandAbove) {
  Fill(3);
  auto& row = *Template::At("Row").Root->Get<MemberRow>();
  Content.AddChild(row, std::make_shared<Member>(10), false, 5);
  Content.AddChild(row, std::make_shared<Member>(11), false, 5);
  // Rows of equal priority keep the order in which they were added, 10 before 11.
  EXPECT_EQ(Seen(), (Numbers{10, 11, 0, 1}));
}

TEST_F(PooledListTest, ARowThatGoesWhileItIsHeldClicksNobodyElse) {
  Fill(10);
  // The list stands at height 1, so its window reaches from 4 down to -2 and row 1 from 2 down to
  // 0, with the finger in its middle.
  const Vec2 middle{0, 1};
  Touch(Began, middle);
  Members[1]->DestroyData();
  Game.Run(0.5);
  // Row 2 has moved up under the finger by now, but the press did not begin on it.
  Touch(Ended, middle);
  EXPECT_EQ(Told(), Lines{});
  Touch(Began, middle);
  Touch(Ended, middle);
  EXPECT_EQ(Told(), Lines{"2"});
}

TEST_F(PooledListTest, ThePlayersRowIsPinnedWhileItLiesFurtherDown) {
  const auto make = [](const char* name) -> RectFrame& {
    auto& made = SceneObject::Create(name).Add<RectFrame>();
    made.SetSize({6, 1});
    return made;
  };
  RectFrame &copy = make("Copy"), &label = make("Label");
  Fill(10);
  Content.SetBottomEntry(copy, 9);
  Content.SetBottomLabelEntry(label, 5);
  // The lower edge of the window is at 1 - 3 = -2. The copy is 1 high and stands on it with its
  // middle at -1.5, and the label stands on the copy.
  EXPECT_FLOAT_EQ(copy.Object().Position().y, -1.5f);
  EXPECT_FLOAT_EQ(label.Object().Position().y, -0.5f);
  EXPECT_TRUE(copy.Object().IsActive() && label.Object().IsActive());
  // The position is the content's own y, which is 3 at the start. At 12 the window shows depths 9
  // to 15: row 5, from 10 to 12, is inside and row 9, from 18, is still below.
  List.ScrollContentToPositionImmediate(12);
  EXPECT_TRUE(copy.Object().IsActive());
  EXPECT_FALSE(label.Object().IsActive()) << "the label itself is in sight";
  List.ScrollContentToBottom();
  EXPECT_FALSE(copy.Object().IsActive());
}
}  // namespace
}  // namespace game
