#pragma once
#include <cstdint>
#include <string>

namespace game {
// One item as displays show it: how many there are, and until when it costs nothing.
struct InventoryItemModel {
  bool HasUnlimitedType = false;
  int Amount = 0;
  int EndTime = 0;  // the server's second at which the free time ends; 0 if there was none

  bool IsUnlimited() const { return GetRemainingTime() > 0; }
  // In seconds, never negative.
  int64_t GetRemainingTime() const;
  // The remaining time as a countdown.
  std::string ToString() const;
};
}  // namespace game
