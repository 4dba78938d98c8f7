#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
}

namespace game {
class ActionButton;
class TypesetterTemplate;

// One pack on the road of the pack journey page.
class ItemPackEntry final : public Component {
 public:
  void Created() override;
  void SetPackData(const std::string& packName, const std::string& infoText);
  // Counts down to `targetTime`, in seconds since 1970. After that it asks the player to update the game, because only
  // a newer version has the next pack.
  void SetRemainingTime(int64_t targetTime);

 private:
  void SetInfo(const std::string& text);

  Ref<TypesetterTemplate> _titleText, _infoText;
  Ref<SceneObject> _info;
  Ref<ActionButton> _actionButton;
  Ref<Animator> _animator;
  Subscription _secondPassed;
  FIELDS(Component, _titleText, _infoText, _info, _actionButton, _animator)
};
}  // namespace game
