#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Single.h"

namespace engine {
enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };
struct Touch {
  int Finger;
  TouchPhase Phase;
  Vec2 Pixel;  // from the lower left corner of the screen
};
enum class Key { Back };  // a phone's back key; Escape on a desktop

// What the fingers did since the last frame. Two at most; the mouse is the first.
class Input : public Single<Input> {
 public:
  // In the order in which the fingers came. One that ended is told of in exactly one frame.
  const std::vector<Touch>& Touches() const { return _touches; }
  // Went down in this frame.
  bool IsPressed(Key key) const;

  // The window's events and tests' scripts come in here. A finger that comes and goes between two frames is told of in
  // two.
  void Feed(int finger, TouchPhase phase, Vec2 pixel);
  void Feed(Key key) { _fedKeys.push_back(key); }
  // Whatever touches the screen is taken away, as when a call comes in.
  void CancelAll();

  // Called by the engine at its place in the frame.
  void Read();

 private:
  std::vector<Touch> _touches;
  std::vector<Touch> _fed;
  std::vector<Key> _keys, _fedKeys;
};
}  // namespace engine
