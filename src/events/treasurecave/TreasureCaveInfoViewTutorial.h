#pragma once
#include "foundation/helpers/Direction.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class TreasureCaveInfoView;
class TutorialBubble;

// Explains the path through the treasure cave when the player enters it for the first time: who is there, where they
// go, and why.
class TreasureCaveInfoViewTutorial final : public TutorialBase {
 public:
  explicit TreasureCaveInfoViewTutorial(TreasureCaveInfoView& view) : _view(&view) {}
  Routine Start() override;

 private:
  // Lifts these until the player taps.
  Routine Explain(std::vector<Ref<SceneObject>> objects, std::string term, Vec3 bubble, Vec2 size, Direction direction);

  const Ref<TreasureCaveInfoView> _view;
  Ref<TutorialBubble> _bubble;
  bool _isTapped = false;
};
}  // namespace game
