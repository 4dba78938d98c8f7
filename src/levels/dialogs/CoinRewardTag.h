#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class TypesetterTemplate;

// Says below the dialog before a level how many coins that level pays.
class CoinRewardTag final : public Component {
 public:
  void Created() override;

 private:
  Ref<TypesetterTemplate> _amountText;
  FIELDS(Component, _amountText)
};
}  // namespace game
