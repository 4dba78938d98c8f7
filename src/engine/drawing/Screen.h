#pragma once
#include <algorithm>

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Single.h"

namespace engine {
// What the game is drawn on, in pixels from the lower left corner. Headless it is as large as one says.
class Screen : public Single<Screen> {
 public:
  Screen(int width, int height) : _width(width), _height(height), _safeArea{0, 0, float(width), float(height)} {}

  int Width() const { return _width; }
  int Height() const { return _height; }
  float Aspect() const { return float(_width) / float(_height); }
  // Free of notches, round corners and the bar of gestures.
  Rect SafeArea() const { return _safeArea; }

  // A new size makes the whole screen safe. In a window the picture is drawn at this size and stretched.
  void SetSize(int width, int height);
  void SetSafeArea(Rect area);
  // The most pictures in a second that the game wants.
  int FrameRate() const { return _frameRate; }
  void SetFrameRate(int rate) { _frameRate = std::max(rate, 1); }
  // How much work the graphics card is trusted with, 0 to 3. Below 2 solid things throw no shadows, and never again
  // where the card has tried them anew and was too slow: they are most of the work, and would come and go every minute.
  int Quality() const { return _quality; }
  void SetQuality(int quality);
  bool HasShadows() const { return _quality >= ShadowQuality && _shadowTries < 2; }
  // After a change of size or safe area.
  Event<> Changed;

 private:
  int _width, _height;
  Rect _safeArea;
  static constexpr int ShadowQuality = 2;
  int _frameRate = 60, _quality = 3;
  int _shadowTries = 0;  // how often the card was trusted with them anew
};
}  // namespace engine
