#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// A label behind a heart with a number on it. A long one has two lines and brings its own words.
class TextWithHeartComponent final : public Component {
 public:
  // Without an amount the heart is bare.
  void SetText(const std::string& text, int spaceCount, int heartAmount);

 private:
  Ref<TextRenderer> _textComponent;
  OptionalRef<TextRenderer> _heartAmountComponent;
  Ref<SceneObject> _doubleLineParent;
  Ref<TextRenderer> _doubleLineHeartAmount;
  FIELDS(Component, _textComponent, _heartAmountComponent, _doubleLineParent, _doubleLineHeartAmount)
};
}  // namespace game
