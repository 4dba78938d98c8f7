#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// Tells before a level how many coins it pays.
class CoinRewardTag final : public Component {
 public:
  void Created() override;

 private:
  Ref<TextRenderer> _amount;
  FIELDS(Component, _amount)
};
}  // namespace game
