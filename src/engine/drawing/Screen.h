#pragma once
#include <algorithm>

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Single.h"

namespace engine {
// The screen that the game is drawn on, in pixels from the lower left corner. A headless game chooses its size.
class Screen : public Single<Screen> {
 public:
  Screen(int width, int height) : _width(width), _height(height), _safeArea{0, 0, float(width), float(height)} {}

  int Width() const { return _width; }
  int Height() const { return _height; }
  float Aspect() const { return float(_width) / float(_height); }
  // The part without notches, round corners and the bar for gestures.
  Rect SafeArea() const { return _safeArea; }

  // A new size also makes the whole screen safe. On fine screens, the picture is drawn at this size and then stretched.
  void SetSize(int width, int height);
  void SetSafeArea(Rect area);
  // The game wants at most this many frames in a second.
  int FrameRate() const { return _frameRate; }
  void SetFrameRate(int rate) { _frameRate = std::max(rate, 1); }
  // How much work the graphics card gets, from 0 to 3. Below 2, solid things throw no shadows. Shadows are most of the
  // work, and come back only once: on a card that is too slow for them, they would come and go every minute.
  int Quality() const { return _quality; }
  void SetQuality(int quality);
  bool HasShadows() const { return _quality >= ShadowQuality && _shadowTries < 2; }
  // Raised after a change of the size or the safe area.
  Event<> Changed;

 private:
  int _width, _height;
  Rect _safeArea;
  static constexpr int ShadowQuality = 2;
  int _frameRate = 60, _quality = 3;
  int _shadowTries = 0;  // how often shadows have come back
};
}  // namespace engine
