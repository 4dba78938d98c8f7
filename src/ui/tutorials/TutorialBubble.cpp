/*
 * Places the bubble at the target, or as near as the screen allows, and then moves the arrow back
 * towards the target. The arrow comes last because its range depends on the bubble's new size.
 */
#include "ui/tutorials/TutorialBubble.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TutorialBubble);

void TutorialBubble::SetData(Vec3 position, Vec2 size, const std::string& text, const Look& look) {
  constexpr float margin = 0.6f;
  const Vec2 target = WorldToPlanePosition(position);
  Vec2 place = target;
  if (look.CheckScreenBounds) {
    const auto& camera = CameraService::Instance();
    // How far the middle may be from the screen's centre. On a screen 10 wide, a bubble 4 wide
    // with padding 0.8 has 2.2: a target at 3 puts it at 2.2, and the arrow 0.8 to the right.
    const Vec2 room = (Vec2(camera.ScreenWidth(), camera.ScreenHeight()) - size) / 2.f - look.BoundPadding;
    place = glm::max(glm::min(place, room), -room);
  }
  _container->SetLocalPosition(Vec3(place, 0));

  _bubble->SetSize(size);
  _tutorialText->Object().GetOrAdd<RectFrame>().SetSize(size - margin);
  _tutorialText->SetText(text);

  const float side = look.Direction == Direction::Down ? 1 : -1;
  _bubbleArrow->Object().SetLocalScale({1, -side, 1});
  _bubbleArrow->Object().SetLocalPosition({0, side * size.y / 2, 0});
  SetArrowXOffset(target.x - place.x);

  _buttonContainer->SetActive(bool(look.ButtonAction));
  _buttonContainer->SetLocalPosition({0, -0.55f * size.y, 0});
  _buttonContainer->SetLocalScale(look.ButtonScale);
  _button->AssignAction(look.ButtonAction);
}
void TutorialBubble::EnableArrow(bool enable) {
  _bubbleArrow->SetEnabled(enable);
}
void TutorialBubble::SetArrowXOffset(float offset) {
  constexpr float corner = 0.6f;
  // A bubble narrower than 1.2 gets no room and keeps its arrow in the middle; std::clamp needs a
  // lower bound that does not exceed the upper.
  const float room = std::max(_bubble->Size().x / 2 - corner, 0.f);
  SceneObject& arrow = _bubbleArrow->Object();
  arrow.SetLocalPosition({std::clamp(offset, -room, room), arrow.LocalPosition().y, 0});
}
}  // namespace game
