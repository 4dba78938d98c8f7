#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// Lets the filling of a bar light up and calm down. This works only with the material FillBarRecolor; with other
// materials nothing happens, and the returned tween is empty.
class FillbarExtensions {
 public:
  static constexpr float GlowDuration = 0.35f, FadeDuration = 0.35f;
  static Tween Glow(SpriteRenderer& fill);
  static Tween Fade(SpriteRenderer& fill);
  // The colours of a filling, from above and from below.
  static void SetColors(SpriteRenderer& fill, Colour top, Colour bottom);
};
}  // namespace game
