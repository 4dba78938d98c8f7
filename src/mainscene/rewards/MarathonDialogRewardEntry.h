#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class Animator;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class InteractableObject;
class PackContentsView;
class StickerRewardDisplay;

// One step in the list of an event's rewards: its number and what it gives, with a line up to the next step. A claimed
// step is pale, with a tick in place of the number. A tap on any other step tells the player what to do. The last step
// shines.
class MarathonDialogRewardEntry final : public Component {
 public:
  // `list` is the area in which the row stands. The button of the row can be touched only inside it.
  void Initialize(int step, const RewardData& reward, bool isClaimed, bool isLast, InteractableObject& list);

 private:
  void OnTouch();

  std::string _lockedText;  // the term of what the player must do
  Ref<ActionButton> _button;
  Ref<TextRenderer> _stepText;
  Ref<StickerRewardDisplay> _reward;
  Ref<PackContentsView> _packContents;  // without its button, because a tap on the row tells more
  Ref<SceneObject> _tick, _lock;
  OptionalRef<SceneObject> _verticalLine, _loopParticle;
  OptionalRef<Animator> _lockAnimator;  // with a state "Touch"
  Ref<InteractableObject> _list;
  std::vector<Ref<SpriteRenderer>> _transparentRenderers;  // what grows pale
  std::vector<Ref<TextRenderer>> _transparentTexts;
  FIELDS(Component, _lockedText, _button, _stepText, _reward, _packContents, _tick, _lock, _verticalLine, _loopParticle,
         _lockAnimator, _transparentRenderers, _transparentTexts)
};
}  // namespace game
