#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DialogTimer;

// Base of the strips on the page of the player's team that tell how far an event of the team has come: as wide as the
// screen, with the event's picture at the left end.
class EventProgressViewBanner : public Component {
 public:
  virtual void Initialize();

 protected:
  virtual void SetEventVisuals() = 0;
  virtual void InitializeTimer() = 0;
  virtual void InitializeOnIconClicked() = 0;
  DialogTimer& Timer() const;
  ActionButton& IconButton() const;

 private:
  void Resize();

  Ref<SceneObject> _holder, _iconArea, _iconHolder;
  Ref<SpriteRenderer> _iconFrame, _stripes, _background;
  Ref<DialogTimer> _timer;
  Ref<ActionButton> _iconButton;
  FIELDS(Component, _holder, _iconArea, _iconHolder, _iconFrame, _stripes, _background, _timer, _iconButton)
};
}  // namespace game
