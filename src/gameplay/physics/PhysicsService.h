#pragma once
#include "foundation/scopes/Service.h"
#include "foundation/tasks/Task.h"

namespace game {
// Lets things move only while something can move them: a scene at rest costs nothing.
class PhysicsService {
 public:
  // True while a level is built: everything hangs where it was put. False lets it fall.
  void LockPhysics(bool state);
  bool IsPhysicsLocked() const { return _isLocked; }
  // Things move until a stop is asked for.
  void StartPhysics();
  void StopPhysicsAfterWait() { StopPhysicsAfterWait(DefaultStopPhysicsWait()); }
  void StopPhysicsAfterWait(float waitTime);
  void ResetService();

 protected:
  virtual ~PhysicsService() = default;
  virtual ServiceScopeType GetScopeType() const = 0;
  virtual float DefaultStopPhysicsWait() const { return 5; }
  virtual void EnablePhysics(bool state) = 0;

 private:
  bool _isLocked = false;
  Task _stopTask;
};

class GameplayPhysicsService final : public Service<GameplayPhysicsService, ServiceScopeType::GameplayScope>,
                                     public PhysicsService {
 public:
  void Initialize();

 protected:
  ServiceScopeType GetScopeType() const override { return ServiceScopeType::GameplayScope; }
  void EnablePhysics(bool state) override;
};
}  // namespace game
