#include "modes/rescue/pile/RescueGameplayPhysicsService.h"

#include "foundation/logging/LogManager.h"
#include "modes/rescue/pile/RescueLayers.h"

namespace game {
void RescueLayers::SetUp() {
  auto& physics = Physics2D::Instance();
  const int all[] = {Item, Rock, Divider, Thrown, SpawnerWall, Gate, Door, Wall};
  const auto meet = [&](int a, int b) { physics.IgnoreLayers(a, b, false); };
  for (const int a : all)
    for (const int b : all) physics.IgnoreLayers(a, b);
  for (const int other : {Item, Thrown, Door, Wall}) meet(Item, other);
  for (const int other : {Rock, Thrown, Divider, Door, Wall}) meet(Rock, other);
  for (const int other : {SpawnerWall, Gate, Thrown, Wall}) meet(Thrown, other);
}

void RescueGameplayPhysicsService::Initialize() {
  _previousRules = Physics2D::Instance().Rules();
  RescueLayers::SetUp();
}
void RescueGameplayPhysicsService::ApplyLayoutSettings(const RescueLevelLayoutData& layout) {
  // Nothing here is fast enough to pass through a wall. Up to five steps in a frame let the captive keep up with the
  // clock on a slow phone.
  Physics2D::Instance().SetRules({.Gravity = {0, -20},
                                  .VelocityIterations = layout.VelocityIterations,
                                  .PositionIterations = layout.PositionIterations,
                                  .IsContinuous = false,
                                  .MostSteps = 5});
  if (layout.StopPhysicsWait > 0) _stopPhysicsWait = layout.StopPhysicsWait;
}
void RescueGameplayPhysicsService::Destroy() {
  Physics2D::Instance().SetRules(_previousRules);
  Physics2D::Instance().SetSimulating(true);
}
void RescueGameplayPhysicsService::EnablePhysics(bool state) {
  auto& physics = Physics2D::Instance();
  if (IsPhysicsLocked() || physics.IsSimulating() == state) return;
  physics.SetSimulating(state);
  LogManager::LogInfo(LogTag::Level, "Physics are {}.", state ? "enabled" : "disabled");
}
}  // namespace game
