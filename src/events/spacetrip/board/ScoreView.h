#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ProgressCollectItem;
class TypesetterTemplate;

// Counts the points of a shot while the ball flies.
class ScoreView final : public Component {
 public:
  void SetScore(int points);
  // The points leave for the bar, where `target` is. They wait on their way until `delay` seconds have passed.
  void PlayProgressAppearSequence(int points, float delay, Vec3 target, Callback<> onComplete);
  // Shows the multiplied number on the points that wait.
  void UpdateProgress(int multiplier, int multipliedPoints);
  // Where a multiplier meets the points.
  Vec3 GetProgressTextPosition() const { return DropPosition() + Vec3(0.034f, -0.535f, 0); }

 private:
  Vec3 DropPosition() const;

  Ref<TypesetterTemplate> _scoreText;
  Ref<SceneObject> _collectIcon;
  Ref<ProgressCollectItem> _progressCollectItem;  // of the last shot
  FIELDS(Component, _scoreText, _collectIcon)
};
}  // namespace game
