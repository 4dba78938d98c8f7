#include "levels/dialogs/TextWithHeartComponent.h"

#include "engine/core/Unicode.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"

namespace game {
COMPONENT(TextWithHeartComponent);

static constexpr size_t MaxSingleLineLength = 14;

void TextWithHeartComponent::SetText(const std::string& text, int spaceCount, int heartAmount) {
  const bool isLong = ToCharacters(text).size() > MaxSingleLineLength;
  const std::string amount = heartAmount == 0 ? "" : std::to_string(heartAmount);
  _doubleLineParent->SetActive(isLong);
  _textComponent->SetEnabled(!isLong);
  if (_heartAmountComponent) _heartAmountComponent->Object().SetActive(!isLong);
  if (isLong) return _doubleLineHeartAmount->SetText(amount);

  _textComponent->SetText("<sprite name=\"heart\">" + std::string(size_t(spaceCount), ' ') + text);
  if (!_heartAmountComponent) return;
  _heartAmountComponent->SetText(amount);
  const TextCharacter& heart = _textComponent->Layout().Characters.front();
  SceneObject& number = _heartAmountComponent->Object();
  number.SetPosition(_textComponent->Object().ToWorld({(heart.BottomLeft + heart.TopRight) / 2.0f, 0}));
}
}  // namespace game
