#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// A label behind a heart with a number on it. If the text is too long for one line, a two-line label of the template is
// shown instead.
class TextWithHeartComponent final : public Component {
 public:
  // A `heartAmount` of 0 shows no number.
  void SetText(const std::string& text, int spaceCount, int heartAmount);

 private:
  Ref<TextRenderer> _textComponent;
  OptionalRef<TextRenderer> _heartAmountComponent;
  Ref<SceneObject> _doubleLineParent;
  Ref<TextRenderer> _doubleLineHeartAmount;
  FIELDS(Component, _textComponent, _heartAmountComponent, _doubleLineParent, _doubleLineHeartAmount)
};
}  // namespace game
