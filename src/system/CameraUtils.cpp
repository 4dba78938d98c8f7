/*
 * Sorts the screen into a shape, then fits camera and background to it. CalculateRatio compares
 * the screen's aspect, width over height, with rising limits, so the narrowest shape is tested
 * first. The other two methods take that shape from their caller.
 */
#include "system/CameraUtils.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"

namespace game {
using enum AspectRatio;

AspectRatio CameraUtils::CalculateRatio() {
  const float ratio = Screen::Instance().Aspect();
  if (ratio < 0.37357143f) return RatioHigh;
  if (ratio < 0.5075f) return Ratio9X21;
  if (ratio < 0.65f) return Ratio9X16;
  return ratio < 0.805f ? Ratio3X4 : RatioLow;
}

float CameraUtils::CalculateOrthographicSize(const Camera& camera, AspectRatio ratio) {
  const bool isWide = ratio == RatioLow || ratio == Ratio3X4;
  // At 9:16 the width rule gives 9.5 / 1.125, about 8.44, so the least size of 9.75 wins; taller
  // shapes have no least size.
  const float least = isWide ? 9.85f : ratio == Ratio9X16 ? 9.75f : 0;
  return std::max(9.5f / (2 * camera.Aspect()), least);
}

void BackgroundUtils::UpdateTransform(SpriteRenderer& renderer, float width, float height, AspectRatio ratio) {
  const Vec2 size = renderer.Size();
  SceneObject& object = renderer.Object();
  object.SetLocalScale(std::max(width / size.x, height / size.y));
  // How tall the picture is, from 3:4 to the tallest phones.
  const float tall = Clamp01((size.y / size.x - 1.3333334f) / (2.1649048f - 1.3333334f));
  const float shift = ratio == RatioLow || ratio == Ratio3X4 ? -4.15f : ratio == Ratio9X16 ? -0.75f : 0;
  const Vec3 position = object.LocalPosition();
  // The scale is replaced but the shift is added to the present position, so each call moves the
  // picture again. A picture twice as tall as wide has a `tall` of about 0.8 and moves down 3.3 on
  // a 3:4 screen.
  object.SetLocalPosition({position.x, position.y + tall * shift, position.z});
}
}  // namespace game
