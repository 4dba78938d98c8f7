#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// One page that shows what the player loses by leaving a level.
class WarningContentView : public Component {
 public:
  // Call right after the page was created.
  virtual void Initialize() {}
};

// The page that is always there: life, stars, and what events have gained in this level.
class WarningContentInitialView : public WarningContentView {
 public:
  void Initialize() override;

 protected:
  // Puts those that are shown in their places.
  virtual void UpdatePositions(const std::vector<Ref<SceneObject>>& containers) = 0;

 private:
  Ref<SceneObject> _lifeContainer, _starContainer;
  FIELDS(WarningContentView, _lifeContainer, _starContainer)
};

// Shows the losses in a row.
class QuitWarningContentInitial : public WarningContentInitialView {
 protected:
  void UpdatePositions(const std::vector<Ref<SceneObject>>& containers) override;
};
// Shows the losses in two columns.
class EgoWarningContentInitial : public WarningContentInitialView {
 protected:
  void UpdatePositions(const std::vector<Ref<SceneObject>>& containers) override;
};
}  // namespace game
