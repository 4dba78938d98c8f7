#include "engine/core/Ref.h"

#include <deque>
#include <thread>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

namespace engine {
namespace {
// Slots are used again but never freed, because a reference may outlive everything else. There is no lock, so only the
// main thread may make and destroy objects.
struct Slots {
  const std::thread::id Thread = std::this_thread::get_id();
  std::deque<LifeSlot> All;
  std::vector<LifeSlot*> Free;
};
Slots& AllSlots() {
  static auto* slots = new Slots;
  return *slots;
}
LifeSlot* TakeSlot(Life* object) {
  AssertMainThread();
  Slots& slots = AllSlots();
  if (slots.Free.empty()) return &slots.All.emplace_back(LifeSlot{object, 1});
  LifeSlot* slot = slots.Free.back();
  slots.Free.pop_back();
  slot->Object = object;
  return slot;
}
}  // namespace

void ThrowGone(const std::type_info& type, bool wasSet) {
  const std::string name = TypeName(type);
  throw Gone(wasSet ? "the " + name + " that was referred to is gone"
                    : "a reference to " + name + " is empty: neither its template nor the code has set it");
}

void AssertMainThread() {
  Assert(std::this_thread::get_id() == AllSlots().Thread,
         "scene objects, services, routines and callbacks belong to the main thread");
}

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
