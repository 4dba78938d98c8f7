/*
 * Taps a toggle in a headless game and checks both what its action is told and where the knob
 * comes to rest. Told() hands over the lines said so far and empties them, so each check sees just
 * what came since the last one.
 */
#include "ui/interactables/ToggleButton.h"

#include <gmock/gmock.h>

#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/MenuInputService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"

namespace game {
namespace {
using testing::ElementsAre;

TEST(ToggleButtonTest, SlidesAtEachPressAndHeedsOnlyItsOwnWay) {
  HeadlessGame game({.Level = 2});
  const auto lock = MenuInputService::Instance().HoldInput();
  auto& toggle = Instantiate<ToggleButton>("Kit/Toggle");
  SortingExtensions::SetSortingLayer(toggle.Object(), SortingLayer::Tutorial);
  const SceneObject& knob = *toggle.Object().Find("Knob");
  toggle.AssignAction({&toggle, [&](bool on) { Say(on ? "on" : "off"); }});
  Told();
  game.Tap(toggle.Object());
  game.Tap(toggle.Object());
  EXPECT_THAT(Told(), ElementsAre("on")) << "it still slides";
  game.Run(0.2);
  EXPECT_FLOAT_EQ(knob.LocalPosition().x, 0.36f);
  game.Tap(toggle.Object());
  EXPECT_THAT(Told(), ElementsAre("off"));

  // The action itself switches the toggle back off while the tap is still being handled, so the
  // knob must end at -0.36 and not at 0.36.
  toggle.AssignAction({&toggle, [&](bool) { toggle.SetIsToggled(false); }});
  game.Run(0.2);
  game.Tap(toggle.Object());
  game.Run(0.2);
  EXPECT_FLOAT_EQ(knob.LocalPosition().x, -0.36f) << "it was taken back";
}
}  // namespace
}  // namespace game
