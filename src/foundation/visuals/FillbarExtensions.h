#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// Lets the filling of a bar in the material FillBarRecolor light up and calm down. Others have no such light: then
// nothing happens, and the tween is none.
class FillbarExtensions {
 public:
  static constexpr float GlowDuration = 0.35f, FadeDuration = 0.35f;
  static Tween Glow(SpriteRenderer& fill);
  static Tween Fade(SpriteRenderer& fill);
  // The colours of a filling, from above and from below.
  static void SetColors(SpriteRenderer& fill, Colour top, Colour bottom);
};
}  // namespace game
