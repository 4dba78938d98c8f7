#pragma once
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

namespace engine {
class Life;

// Thrown when an empty or dead reference is used.
struct Gone : std::runtime_error {
  using runtime_error::runtime_error;
};
[[noreturn]] void ThrowGone(const std::type_info& type, bool wasSet);

// Where references look for their object. A slot is never freed, so they always read valid memory.
struct LifeSlot {
  Life* Object;
  unsigned Generation;
};

// Throws on any thread but the main one, which is the thread that has made the first object.
void AssertMainThread();

// Base of all objects that a Ref can refer to: scene objects, components, services, routines.
class Life {
 public:
  Life();
  virtual ~Life();
  Life(const Life&) = delete;
  Life& operator=(const Life&) = delete;
  // Null after EndLife: the object's own code may still run then, but new references to it are empty.
  LifeSlot* Slot() const { return _slot->Object == this ? _slot : nullptr; }
  // All references to the object test false from now on. Its memory may stay until the frame ends.
  void EndLife();

 private:
  LifeSlot* const _slot;
};

// A weak reference. After the object is destroyed it tests false, and `->` throws. T may be incomplete where a Ref is
// only declared.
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
  unsigned _generation = 0;  // 0 when no object was ever set
};

// A reference field that a template may leave empty.
template <class T>
class OptionalRef : public Ref<T> {
 public:
  using Ref<T>::Ref;
};
}  // namespace engine
