#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "events/jetpackride/JetpackRideUtils.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
// The bar beside the tower, with a mark for each step. It fills while the pilot flies.
class JetpackRidePipe final : public Component {
 public:
  // `platforms` are the heights of the ground and of all checkpoints. `onProgress` hears of each step that is reached
  // from now on.
  void Initialize(const JetpackRideCheckpoints& checkpoints, const std::vector<float>& platforms,
                  Callback<int> onProgress);
  float Height(int progress) const { return _heights.at(size_t(progress)); }

  void SetProgress(int progress) { Show(progress, Height(progress)); }
  void PlayProgressAnimation(int progress, float delay, float duration);
  void Destroyed() override { _filling.Kill(); }

 private:
  void AddMark(float height);
  void Show(int progress, float height);
  void ShowHeight(float height);

  Ref<SceneObject> _mark;  // all others are copies of it; switched off in the template
  Ref<SceneObject> _icon;
  Ref<TextRenderer> _text;
  Ref<SpriteRenderer> _fill;
  std::vector<float> _heights;  // of each step, beginning with the ground
  int _progress = -1;
  Callback<int> _onProgress;
  Sequence _filling;
  FIELDS(Component, _mark, _icon, _text, _fill)
};
}  // namespace game
