#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class InteractableObject;
class StickerRewardDisplay;

// One step in the list of an event's rewards: its number, what it gives, and a tick when the player has it. A tap on
// one that he does not have tells him what to do.
class MarathonDialogRewardEntry final : public Component {
 public:
  // `list` is the area in which the row stands: its button ends there, too.
  void Initialize(int step, const RewardData& reward, bool isClaimed, bool isLast, InteractableObject& list);

 private:
  void OnTouch();

  std::string _lockedText;  // the term of what the player must do
  Ref<ActionButton> _button;
  Ref<TextRenderer> _stepText;
  Ref<StickerRewardDisplay> _reward;
  Ref<SceneObject> _tick, _lock;
  FIELDS(Component, _lockedText, _button, _stepText, _reward, _tick, _lock)
};
}  // namespace game
