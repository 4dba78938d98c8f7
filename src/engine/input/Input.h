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

// The touches and keys since the last frame. There are two fingers at most, and the mouse is the first one.
class Input : public Single<Input> {
 public:
  // The fingers in the order in which they came down. A finger that was lifted stands in this list for exactly one
  // frame.
  const std::vector<Touch>& Touches() const { return _touches; }
  // Whether the key went down in this frame.
  bool IsPressed(Key key) const;

  // Called by the window and by tests. A finger that comes and goes between two frames is reported in two frames: as
  // down in the first one, as lifted in the second.
  void Feed(int finger, TouchPhase phase, Vec2 pixel);
  void Feed(Key key) { _fedKeys.push_back(key); }
  // Cancels all touches, as when a call comes in.
  void CancelAll();

  // Called by the engine at its place in the frame.
  void Read();

 private:
  std::vector<Touch> _touches;
  std::vector<Touch> _fed;
  std::vector<Key> _keys, _fedKeys;
};
}  // namespace engine
