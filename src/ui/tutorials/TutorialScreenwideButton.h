#pragma once
#include <optional>

#include "engine/core/Callback.h"
#include "ui/tutorials/TutorialObject.h"

namespace game {
class GenericActionButton;

// An invisible button that covers the whole screen.
class TutorialScreenwideButton final : public TutorialObject {
 public:
  // Without `sortingOrder`, the button lies above the dark and below the bubble.
  void Initialize(Callback<> onClicked, std::optional<int> sortingOrder = {});

 private:
  Ref<GenericActionButton> _button;
  FIELDS(TutorialObject, _button)
};
}  // namespace game
