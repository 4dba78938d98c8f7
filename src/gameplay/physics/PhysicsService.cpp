#include "gameplay/physics/PhysicsService.h"

#include "engine/physics/Physics.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
// With this a thing that is thrown out of the tray clears the heap and comes down near the middle of the board.
constexpr Vec3 BoardGravity{0, -20, 0};
}  // namespace

void PhysicsService::LockPhysics(bool state) {
  if (state) EnablePhysics(false);
  _isLocked = state;
  if (state) return;
  EnablePhysics(true);
  StopPhysicsAfterWait();
}
void PhysicsService::StartPhysics() {
  _stopTask.Destroy();
  EnablePhysics(true);
}
void PhysicsService::StopPhysicsAfterWait(float waitTime) {
  _stopTask.Destroy();
  if (!ScopeManager::Instance().IsScopeActive(GetScopeType())) return;
  _stopTask = ScopeManager::Instance().CreateTask(GetScopeType(), [](PhysicsService* self, float wait) -> Routine {
    co_await Seconds(wait);
    self->EnablePhysics(false);  // the service lives as long as the scope, and so does this task
  }(this, waitTime));
}
void PhysicsService::ResetService() {
  _stopTask.Destroy();
  _isLocked = false;
}

void GameplayPhysicsService::Initialize() {
  Physics::Instance().SetGravity(BoardGravity);
}
void GameplayPhysicsService::EnablePhysics(bool state) {
  auto& physics = Physics::Instance();
  if (IsPhysicsLocked() || physics.IsSimulating() == state) return;
  physics.SetSimulating(state);
  LogManager::LogInfo(LogTag::Level, "Physics are {}.", state ? "enabled" : "disabled");
}
}  // namespace game
