#include "ui/input/SceneInputService.h"

#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MenuInputService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"
#include "ui/input/InputListener.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ScrollTarget.h"
#include "ui/interactables/TouchAreas.h"

namespace game {
using enum TouchPhase;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// A list that scrolls after the finger has gone half a unit.
struct List : ScrollTarget {
  void Created() override {
    ScrollTarget::Created();
    OnTouchStarted = {this, [this](Vec2 at) { _from = at; }};
    OnTouchEnded = {this, [this](Vec2) {
      if (std::exchange(_scrolls, false)) Say("list let go");
    }};
  }
  int GetOrder() const override { return -1; }
  bool ScrollStarted() const override { return _scrolls; }
  void Scroll(Vec2 at) override { _scrolls |= glm::distance(at, _from) > 0.5f; }

 private:
  Vec2 _from{0};
  bool _scrolls = false;
};
COMPONENT(List);

struct SceneInputServiceTest : testing::Test {
  SceneInputServiceTest() { Told(); }

  SceneObject& Box(const std::string& name, Vec3 at, Vec2 size) {
    SceneObject& object = SceneObject::Create(name);
    object.SetLocalPosition(at);
    object.Add<BoxCollider>().SetSize(Vec3(size, 0));
    return object;
  }
  // Says its name when it is clicked.
  ActionButton& Button(const std::string& name, Vec3 at, int order = 0) {
    SceneObject& object = Box(name, at, {1, 1});
    auto& button = object.Add<RuntimeButton>();
    auto& renderer = object.Add<SpriteRenderer>();
    renderer.SetOrder(order);
    button.SetBackgroundSprite(renderer);
    button.AssignAction({&button, [name] { Say(name); }});
    return button;
  }
  struct Step {
    TouchPhase Phase;
    float X;
  };
  std::vector<std::string> After(const std::vector<Step>& steps) {
    for (const auto& [phase, x] : steps) {
      Input::Instance().Feed(1, phase, Camera::Main()->WorldToScreen({x, 0, 0}));
      Game.Frame();
    }
    return Told();
  }

  HeadlessGame Game{{.Level = 2, .Files = {{"Protoforms/Mask.json", R"({"name": "Mask", "at": [3, 0, 0], "components": {
    "SpriteRenderer": {}, "BoxCollider": {"Size": [1, 1, 0]}, "MaskArea": {"FakeSpriteRenderer": ""}}})"}}}};
  const LockHold PagesStandStill = MainSceneStateService::Instance().PageSwipeLock.Hold();
};

TEST_F(SceneInputServiceTest, AClickBeginsAndEndsOnTheSameButton) {
  auto& a = Button("a", {-2, 0, 0});
  Button("b", {2, 0, 0});
  struct Case {
    const char* What;
    std::vector<Step> Touch;
    std::vector<std::string> Clicked;
  };
  for (const auto& [what, touch, clicked] :
       {Case{"a tap", {{Began, -2}, {Ended, -2}}, {"a"}},
        {"slides off and back", {{Began, -2}, {Moved, 0}, {Moved, -2}, {Ended, -2}}, {"a"}},
        {"slides off", {{Began, -2}, {Moved, 0}, {Ended, 0}}, {}},
        {"leaves on another", {{Began, -2}, {Moved, 2}, {Ended, 2}}, {}},
        {"comes from outside", {{Began, 0}, {Moved, -2}, {Ended, -2}}, {}},
        {"the system takes it away", {{Began, -2}, {Cancelled, -2}, {Began, 0}, {Ended, -2}}, {}}}) {
    EXPECT_EQ(After(touch), clicked) << what;
    EXPECT_EQ(a.Object().LocalScale().x, 1) << what << ": it stays pressed";
  }
  After({{Began, -2}});
  EXPECT_EQ(a.Object().LocalScale().x, 0.95f);
  const LockHold lock = InputListener::Instance().Hold();
  EXPECT_EQ(a.Object().LocalScale().x, 1) << "a lock ends the touch";
  EXPECT_THAT(After({{Ended, -2}, {Began, -2}, {Ended, -2}}), IsEmpty());
}

TEST_F(SceneInputServiceTest, TheFrontButtonIsTouched) {
  Button("deep", {0, 0, 1}, 5);
  Button("early", {0, 0, 0}, 5);
  auto& late = Button("late", {0, 0, 0}, 5);
  auto& above = Button("above", {0, 0, 2}, 6);
  const std::vector<Step> tap{{Began, 0}, {Ended, 0}};
  EXPECT_THAT(After(tap), ElementsAre("above"));
  above.SetEnabled(false);
  EXPECT_THAT(After(tap), ElementsAre("late"));
  late.Object().DestroyNow();
  EXPECT_THAT(After(tap), ElementsAre("early"));

  auto& mask = Instantiate<MaskArea>("Mask");
  above.SetEnabled(true);
  above.SetTargetMask(&mask);
  EXPECT_THAT(After(tap), ElementsAre("early")) << "outside of its mask";
  above.Object().SetLocalPosition({3, 0, 0});
  EXPECT_THAT(After({{Began, 3}, {Ended, 3}}), ElementsAre("above"));
}

TEST_F(SceneInputServiceTest, AListTakesTheTouchOverWhenItIsDragged) {
  Box("list", {0, 0, 1}, {8, 8}).Add<List>();
  auto& row = Button("row", {0, 0, 0});
  EXPECT_THAT(After({{Began, 0}, {Moved, 0.2f}, {Ended, 0.2f}}), ElementsAre("row"));
  EXPECT_THAT(After({{Began, 0}, {Moved, 0.8f}, {Moved, 0}, {Ended, 0}}), ElementsAre("list let go"));
  EXPECT_EQ(row.Object().LocalScale().x, 1);
  EXPECT_THAT(After({{Began, 0}, {Moved, 0.8f}, {Cancelled, 0.8f}}), ElementsAre("list let go"));
}

TEST_F(SceneInputServiceTest, NothingIsClickedWhileInputIsLocked) {
  auto& a = Button("a", {0, 0, 0});
  LockHold hold = MenuInputService::Instance().HoldInput();
  EXPECT_THAT(After({{Began, 0}, {Ended, 0}}), IsEmpty());
  After({{Began, 0}});
  hold.Release();
  EXPECT_THAT(After({{Ended, 0}}), ElementsAre("a")) << "the end of the touch counts";
  After({{Began, 0}});
  hold = MenuInputService::Instance().HoldInput();
  EXPECT_THAT(After({{Ended, 0}}), IsEmpty());
  EXPECT_FALSE(a.IsThereTouchOnButton());
}

TEST_F(SceneInputServiceTest, ASecondFingerTakesOverUnlessItGoesAsWell) {
  auto& a = Button("a", {0, 0, 0});
  for (const auto& [end, clicked] : {std::pair{Ended, std::vector<std::string>{"a"}}, {Cancelled, {}}}) {
    const Vec2 beside = Camera::Main()->WorldToScreen({3, 0, 0}), on = Camera::Main()->WorldToScreen({0, 0, 0});
    Input::Instance().Feed(1, Began, beside);
    Input::Instance().Feed(2, Began, on);
    Game.Frame();
    Input::Instance().Feed(1, Ended, beside);
    Input::Instance().Feed(2, end, on);
    Game.Frame();
    EXPECT_EQ(Told(), clicked);
    EXPECT_EQ(a.Object().LocalScale().x, 1) << "it stays pressed";
  }
}
}  // namespace
}  // namespace game
