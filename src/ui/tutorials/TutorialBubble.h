#pragma once
#include <string>

#include "engine/core/Callback.h"
#include "foundation/helpers/Direction.h"
#include "ui/tutorials/TutorialObject.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// Tells the player what to do, and may have a button below.
class TutorialBubble final : public TutorialObject {
 public:
  struct Look {
    Callback<> ButtonAction = {};
    game::Direction Direction = Direction::Up;  // with Down, the arrow stands on the upper edge of the bubble
    bool CheckScreenBounds = false;             // keeps the bubble on the screen; its arrow stays at the target
    float ButtonScale = 1;
    float BoundPadding = 0.8f;  // to the edges of the screen
  };
  void SetData(Vec3 position, Vec2 size, const std::string& text, const Look& look);
  void SetData(Vec3 position, Vec2 size, const std::string& text) { SetData(position, size, text, {}); }
  void EnableArrow(bool enable);
  // `offset` is measured from the middle of the bubble. The arrow never leaves the bubble's edge.
  void SetArrowXOffset(float offset);

 private:
  Ref<SceneObject> _buttonContainer;
  Ref<ActionButton> _button;
  Ref<SpriteRenderer> _bubble, _bubbleArrow;
  Ref<TextRenderer> _tutorialText;
  FIELDS(TutorialObject, _buttonContainer, _button, _bubble, _bubbleArrow, _tutorialText)
};
}  // namespace game
