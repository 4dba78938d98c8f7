#pragma once
#include <memory>
#include <string>

#include "foundation/Namespace.h"

namespace game {
// Holds a gate closed while it lives. Dropping it after the gate was cleared, or after the gate is gone, does nothing.
class [[nodiscard]] LockHold {
 public:
  LockHold() = default;
  LockHold(LockHold&&) noexcept = default;
  LockHold& operator=(LockHold&& other) noexcept;
  ~LockHold() { Release(); }
  void Release();

 private:
  friend class LockCounter;
  struct Count;
  explicit LockHold(const std::shared_ptr<Count>& count);
  std::weak_ptr<Count> _count;
  int _round = 0;
};

// A gate that many can hold closed at once: input during animations, buttons while a dialog opens. To hold it over
// time, keep a LockHold; Increase and Decrease are for pairs that stand in one place.
class LockCounter {
 public:
  explicit LockCounter(std::string name);
  LockCounter(const LockCounter&) = delete;

  // Whether more than `threshold` holders keep the gate closed.
  bool IsLocked(int threshold = 0) const;
  LockHold Hold();
  void Increase();
  // A call without a matching Increase is logged and leaves the count below 0. The next Increase then does not close
  // the gate.
  void Decrease();
  // Opens the gate, however many hold it.
  void Clear();
  std::string ToString() const;

 private:
  const std::shared_ptr<LockHold::Count> _count;
};
}  // namespace game
