#pragma once
#include <deque>
#include <string>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "gameplay/dialogs/WarningContentView.h"

namespace game {
// Shows, one page after the other, what the player loses by leaving a level. A dialog asks for the next page each time
// the player insists, and lets him leave when there is none left.
class WarningFlow : public Life {
 public:
  ~WarningFlow() override { _sequence.Kill(); }
  // Returns false, and calls neither, if all pages were shown.
  bool TryShowWarning(const Callback<>& onStart, Callback<> onEnd);

 protected:
  // New pages become children of `relativeContainer`.
  WarningFlow(std::string templatePrefix, SceneObject& relativeContainer, size_t maxWarningCount);
  virtual Sequence CreateSwitchAnimation(SceneObject& next) = 0;
  WarningContentView* TryCreateNextView();

  Ref<SceneObject> _activeContainer;  // what is seen now

 private:
  const std::string _templatePrefix;
  Ref<SceneObject> _relativeContainer;
  std::deque<std::string> _queue;
  Sequence _sequence;
};

// For the quit dialog, which shows the first page at once. Pages shrink and grow in place.
class QuitWarningFlow final : public WarningFlow {
 public:
  QuitWarningFlow(SceneObject& container, size_t maxWarningCount);

 protected:
  Sequence CreateSwitchAnimation(SceneObject& next) override;
};

// For offers to go on, which are the first page themselves. Pages slide in from the right.
class EgoWarningFlow final : public WarningFlow {
 public:
  EgoWarningFlow(SceneObject& offer, SceneObject& relativeContainer);

 protected:
  Sequence CreateSwitchAnimation(SceneObject& next) override;
};
}  // namespace game
