#pragma once
#include "Wave.h"

namespace sounds {

// What a small wooden room gives back of a sound: `seconds` until it has died away. The answer is longer than the
// sound.
Wave Room(const Wave& dry, double seconds);

}  // namespace sounds
