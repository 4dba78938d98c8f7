/*
 * Animates the brightness of a filling through two material properties and sets its colours
 * through overrides. Glow and Fade share LightTo and differ in their goal.
 */
#include "foundation/visuals/FillbarExtensions.h"

namespace game {
namespace {
Tween LightTo(SpriteRenderer& fill, float light, float seconds) {
  static const Property up("_UpRgbMultiplier"), down("_DownRgbMultiplier");
  const auto& shared = fill.SharedMaterial();
  if (!shared || !shared->Has(up) || !shared->Has(down)) return {};
  // Only the upper value is read, so a lower one that differs jumps to it at the start.
  const auto get = [&fill] { return fill.OwnMaterial().GetVector(up); };
  const auto set = [&fill](Vec4 value) {
    fill.OwnMaterial().Set(up, value);
    fill.OwnMaterial().Set(down, value);
  };
  return Tween::To(&fill, get, set, Vec4(light), seconds);
}
}  // namespace

Tween FillbarExtensions::Glow(SpriteRenderer& fill) {
  return LightTo(fill, 1.12f, GlowDuration);
}
Tween FillbarExtensions::Fade(SpriteRenderer& fill) {
  return LightTo(fill, 1, FadeDuration);
}
void FillbarExtensions::SetColors(SpriteRenderer& fill, Colour top, Colour bottom) {
  // Starts from the present overrides, so that the others stay.
  MaterialValues values = fill.Overrides();
  values.Set("_ColorUp", top);
  values.Set("_ColorDown", bottom);
  fill.SetOverrides(std::move(values));
}
}  // namespace game
