#pragma once
#include <functional>

#include "engine/core/Log.h"
#include "foundation/Namespace.h"

namespace game {
// An iterator for our containers. If the container changes meanwhile, it fails instead of reading freed memory.
template <class Inner, auto Projection>
class SteadyIterator {
 public:
  SteadyIterator(Inner at, const unsigned& changes) : _at(at), _changes(&changes), _seen(changes) {}
  decltype(auto) operator*() const {
    Check();
    return std::invoke(Projection, *_at);
  }
  SteadyIterator& operator++() {
    Check();
    ++_at;
    return *this;
  }
  bool operator==(const SteadyIterator& other) const { return _at == other._at; }

 private:
  void Check() const { Assert(*_changes == _seen, "the container was changed while somebody walked it"); }

  Inner _at;
  const unsigned* _changes;
  unsigned _seen;
};
}  // namespace game
