#pragma once
#include "Wave.h"

namespace sounds {

// The echo of a sound in a small wooden room, which takes `seconds` to die away. It is longer than the sound.
Wave Room(const Wave& dry, double seconds);

}  // namespace sounds
