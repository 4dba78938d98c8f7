#pragma once
#include "engine/physics2d/Physics2D.h"
#include "gameplay/physics/PhysicsService.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace game {
// Runs the physics of the flat board only while the player touches it, and a little longer.
class RescueGameplayPhysicsService final
    : public Service<RescueGameplayPhysicsService, ServiceScopeType::RescueGameplayScope>,
      public PhysicsService {
 public:
  void Initialize();
  void ApplyLayoutSettings(const RescueLevelLayoutData& layout);
  // Restores the rules that 2D physics had before.
  void Destroy() override;

 protected:
  ServiceScopeType GetScopeType() const override { return ServiceScopeType::RescueGameplayScope; }
  float DefaultStopPhysicsWait() const override { return _stopPhysicsWait; }
  void EnablePhysics(bool state) override;

 private:
  Rules2D _previousRules;
  float _stopPhysicsWait = 5;
};
}  // namespace game
