#pragma once
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

namespace engine {
class Life;

// A reference was used that leads to no object.
struct Gone : std::runtime_error {
  using runtime_error::runtime_error;
};
[[noreturn]] void ThrowGone(const std::type_info& type, bool wasSet);

// Outlives its object, so that a reference always reads valid memory.
struct LifeSlot {
  Life* Object;
  unsigned Generation;
};

// Throws on every other thread than the one that made the first of these objects.
void AssertMainThread();

// Whatever can be referred to weakly: scene objects, components, services, routines.
class Life {
 public:
  Life();
  virtual ~Life();
  Life(const Life&) = delete;
  Life& operator=(const Life&) = delete;
  // Null once the life has ended: its own code may still run, but nobody new can refer to it.
  LifeSlot* Slot() const { return _slot->Object == this ? _slot : nullptr; }
  // From here on every reference tests false, though the memory may stay for the rest of the frame.
  void EndLife();

 private:
  LifeSlot* const _slot;
};

// A weak reference. Tests false once the object is gone; `->` throws then. T may be incomplete until it is used.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object)
      : _slot(object ? object->Slot() : nullptr), _generation(_slot ? _slot->Generation : object != nullptr) {}
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

  explicit operator bool() const { return _slot && _slot->Generation == _generation; }
  T* Get() const { return *this ? static_cast<T*>(_slot->Object) : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!*this) ThrowGone(typeid(T), _generation);
    return *static_cast<T*>(_slot->Object);
  }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  LifeSlot* _slot = nullptr;
  unsigned _generation = 0;  // 0 only when no object was ever set
};

// The same, for a field that a template may leave empty.
template <class T>
class OptionalRef : public Ref<T> {
 public:
  using Ref<T>::Ref;
};
}  // namespace engine
