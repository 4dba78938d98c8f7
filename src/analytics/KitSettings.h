#pragma once
#include "foundation/app/Settings.h"

namespace game {
// Where one of the device's kits sends what it is told, and by which key it is known there. Without an address nothing
// leaves the device.
struct KitSettings : Record {
  std::string Address, Key;
  FIELDS(Record, Address, Key)
};
}  // namespace game
