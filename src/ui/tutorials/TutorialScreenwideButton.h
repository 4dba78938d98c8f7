#pragma once
#include <optional>

#include "engine/core/Callback.h"
#include "ui/tutorials/TutorialObject.h"

namespace game {
class GenericActionButton;

// The whole screen is a button that nobody sees.
class TutorialScreenwideButton final : public TutorialObject {
 public:
  // Without an order it lies above the dark and below the bubble.
  void Initialize(Callback<> onClicked, std::optional<int> sortingOrder = {});

 private:
  Ref<GenericActionButton> _button;
  FIELDS(TutorialObject, _button)
};
}  // namespace game
