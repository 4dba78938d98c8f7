#pragma once
#include "foundation/app/Settings.h"

namespace game {
// The address to which one of the device's kits sends its data, and the key by which that address knows the game.
// Without an address nothing leaves the device.
struct KitSettings : Record {
  std::string Address, Key;
  FIELDS(Record, Address, Key)
};
}  // namespace game
