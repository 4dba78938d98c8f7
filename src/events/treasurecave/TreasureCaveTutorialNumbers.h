#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class TypesetterTemplate;

// Says in the lesson about the cave how large its treasure is, and how many levels lead to it.
class TreasureCaveTutorialNumbers final : public Component {
 public:
  void Created() override;

 private:
  Ref<TypesetterTemplate> _grandPrizeText, _stepText;
  FIELDS(Component, _grandPrizeText, _stepText)
};
}  // namespace game
