/*
 * Counts how many holders keep a gate closed. The counter owns the shared count, and each hold has
 * only a weak reference to it plus the round in which it was taken, so a hold may outlive both a
 * Clear and the counter itself.
 */
#include "foundation/containers/LockCounter.h"

#include "engine/device/CrashReporter.h"
#include "foundation/logging/LogManager.h"

namespace game {
struct LockHold::Count {
  const std::string Name;
  int Holds = 0;
  int Round = 0;  // grows with each Clear
};

LockHold::LockHold(const std::shared_ptr<Count>& count) : _count(count), _round(count->Round) {}
LockHold& LockHold::operator=(LockHold&& other) noexcept {
  if (this != &other) {
    Release();
    // Emptying the other hold leaves this one alone responsible for the decrease.
    _count = std::exchange(other._count, {});
    _round = other._round;
  }
  return *this;
}
void LockHold::Release() {
  // The reference is emptied first, so a second Release does nothing. A hold taken in round 0
  // finds round 1 after a Clear and leaves the count at 0 instead of taking it to -1.
  if (const auto count = std::exchange(_count, {}).lock(); count && count->Round == _round) --count->Holds;
}

LockCounter::LockCounter(std::string name) : _count(new LockHold::Count{std::move(name)}) {}
bool LockCounter::IsLocked(int threshold) const {
  return _count->Holds > threshold;
}
LockHold LockCounter::Hold() {
  Increase();
  return LockHold(_count);
}
void LockCounter::Increase() {
  ++_count->Holds;
}
void LockCounter::Decrease() {
  if (--_count->Holds >= 0) return;
  LogManager::LogError(LogTag::Scope, "{} error, over unblock call!", _count->Name);
  if (auto* reporter = CrashReporter::Find()) reporter->LogEvent("LockCounterBelowZero", {{"LockName", _count->Name}});
}
void LockCounter::Clear() {
  _count->Holds = 0;
  ++_count->Round;
}
std::string LockCounter::ToString() const {
  return std::to_string(_count->Holds);
}
}  // namespace game
