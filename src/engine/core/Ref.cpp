#include "engine/core/Ref.h"

#include <deque>
#include <vector>

namespace engine {
namespace {
// Slots are used again, never returned: a reference may outlive everything else.
struct Slots {
  std::deque<LifeSlot> All;
  std::vector<LifeSlot*> Free;
};
Slots& AllSlots() {
  static auto* slots = new Slots;
  return *slots;
}
LifeSlot* TakeSlot(Life* object) {
  Slots& slots = AllSlots();
  if (slots.Free.empty()) return &slots.All.emplace_back(LifeSlot{object, 1});
  LifeSlot* slot = slots.Free.back();
  slots.Free.pop_back();
  slot->Object = object;
  return slot;
}
}  // namespace

Life::Life() : _slot(TakeSlot(this)) {}
Life::~Life() {
  EndLife();
  AllSlots().Free.push_back(_slot);
}
void Life::EndLife() {
  if (_slot->Object != this) return;
  _slot->Object = nullptr;
  ++_slot->Generation;
}
}  // namespace engine
