// Fills the example pages of tooltips and lessons, as ./play --headless --show Kit/Tooltips draws them.
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "ui/tooltips/TooltipUtils.h"
#include "ui/tutorials/TutorialUtils.h"

namespace game {
namespace {
// Points a tooltip at its object.
class TooltipExample final : public Component {
 public:
  // `_kind` chooses the helper that builds the tooltip. A kind that matches none of the four names
  // shows nothing.
  void Started() override {
    // The tooltip gets this object's parent, so it becomes a neighbour and not a child, and points
    // at the place of this object.
    const TooltipRules rules{.Parent = Object().Parent(),
                             .TargetPoint = Object().Position(),
                             .ArrowPointOffset = {0, 0.6f},
                             .Background = _isYellow ? TooltipBackgroundType::Yellow : TooltipBackgroundType::Blue};
    const std::string text = FastLocalize::Get(_term);
    const TooltipUtils::TextLook look{.Size = {7, 2.6f}};
    if (_kind == "Fitting") TooltipUtils::InitializeAutoSizableTextTooltip(rules, text, look);
    if (_kind == "Fixed") TooltipUtils::InitializeTextTooltip(rules, text, look);
    if (_kind == "Info") TooltipUtils::InitializeTextTooltipWithButton(rules, text, look, {});
    // This kind shows two buttons in place of the text. The first names its own button template,
    // the second leaves that out.
    if (_kind == "Buttons")
      TooltipUtils::InitializeButtonTooltip(rules, {{"report", {}, "Kit/ButtonRedSmall"}, {"view_team", {}}});
  }

 private:
  std::string _kind, _term;
  bool _isYellow = false;
  FIELDS(Component, _kind, _term, _isYellow)
};
COMPONENT(TooltipExample);

// A window in the dark, a bubble and a hand.
class LessonExample final : public Component {
 public:
  void Started() override {
    // One depth for all four parts of the lesson.
    constexpr float z = 50;
    // Read once, so that the window, the hand and the bubble are placed from the same point: the
    // hand 0.5 below it, the bubble 2.8 above.
    const Vec3 target = _target->Position();
    auto& dark = TutorialUtils::InstantiateTutorialHighlight(z);
    dark.SetTarget(target, {4.2f, 2});
    dark.FadeIn();
    TutorialUtils::InstantiateTutorialHand(z).SetTarget(target - Vec3(0, 0.5f, 0), 30);
    TutorialUtils::InstantiateTutorialBubble(z).SetData(
        target + Vec3(0, 2.8f, 0), {6.85f, 2.4f}, FastLocalize::Get("quit_game_text"), {.CheckScreenBounds = true});
    TutorialUtils::InstantiateTutorialTapToContinue(z);
  }

 private:
  Ref<SceneObject> _target;
  FIELDS(Component, _target)
};
COMPONENT(LessonExample);
}  // namespace
}  // namespace game
