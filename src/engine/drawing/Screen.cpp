/*
 * Keeps the screen's size, safe area and quality, and raises Changed only for real changes of the
 * first two.
 */
#include "engine/drawing/Screen.h"

#include <algorithm>

namespace engine {
void Screen::SetSize(int width, int height) {
  width = std::max(width, 1);
  height = std::max(height, 1);
  if (width == _width && height == _height) return;
  _width = width;
  _height = height;
  _safeArea = {0, 0, float(width), float(height)};
  Changed();
}
void Screen::SetQuality(int quality) {
  // From 3, going 1, 2, 1, 2 counts two returns, which ends shadows.
  if (quality >= ShadowQuality && _quality < ShadowQuality) ++_shadowTries;
  _quality = quality;
}
void Screen::SetSafeArea(Rect area) {
  if (area == _safeArea) return;
  _safeArea = area;
  Changed();
}
}  // namespace engine
