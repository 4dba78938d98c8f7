#pragma once
#include <array>
#include <vector>

#include "engine/core/Event.h"
#include "engine/physics/Physics.h"
#include "foundation/Namespace.h"
#include "foundation/containers/LockCounter.h"

namespace game {
class InteractableObject;

// Hears the touches of one scene and finds what lies under them. Each scene has its own.
class InputService {
 public:
  virtual ~InputService() = default;
  // Begins to hear touches. It stops when `owner` is gone.
  void ListenAs(Life& owner);

  // Buttons do nothing while the input is locked.
  virtual bool IsInputLocked() const { return _uiLock.IsLocked(); }
  LockHold HoldInput() { return _uiLock.Hold(); }
  void IncreaseLock() { _uiLock.Increase(); }
  void DecreaseLock() { _uiLock.Decrease(); }

  // Ends the touch on this object, if a finger is holding it.
  virtual void LetGo(InteractableObject&) {}

  // The enabled objects on these layers that lie under the finger, the front one first.
  std::vector<Ref<InteractableObject>> GetHitObjects(Vec3 touchPosition, LayerMask layers);
  InteractableObject* GetHitObject(Vec3 touchPosition, LayerMask layers);

 protected:
  // Each of these returns whether it has used the touch.
  virtual bool TouchStarted(Vec3 position) = 0;
  virtual bool TouchMoved(Vec3 position) = 0;
  virtual bool TouchStationary(Vec3 position) = 0;
  virtual bool TouchEnded(Vec3 position) = 0;
  virtual bool TouchEngineCancelled(Vec3 position) = 0;
  virtual bool BackButtonPressed() = 0;

  static LayerMask TouchStartedLayers();
  static LayerMask TouchEndedLayers();
  void StopListening();

 private:
  const std::vector<InteractableObject*>& FindHitObjects(Vec3 touchPosition, LayerMask layers);

  LockCounter _uiLock{"UILock"};
  std::vector<Subscription> _subscriptions;
  std::array<CastHit, 24> _hits;
  std::vector<InteractableObject*> _found, _hitObjects;  // of the last search, so that a drag allocates nothing
};
}  // namespace game
