#pragma once
#include <array>

#include "engine/physics2d/Physics2D.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "ui/input/SceneInputService.h"

namespace game {
// A finger on the pile lights up the thing below it and chooses it when it is lifted. What the interface takes, the pile
// never sees.
class RescueLevelInputService final : public Service<RescueLevelInputService, ServiceScopeType::RescueGameplayScope>,
                                      public SceneInputService {
 public:
  void Initialize();
  void Destroy() override { StopListening(); }

  bool TouchStarted(Vec3 position) override;
  bool TouchMoved(Vec3 position) override;
  bool TouchEnded(Vec3 position) override;
  bool TouchEngineCancelled(Vec3 position) override;
  bool BackButtonPressed() override;

  // Taps on things do nothing while one lives.
  LockHold HoldGameplayInput();
  // In a lesson only its own things can be chosen.
  void SetTutorialInput(bool isOn);

  Event<RescueLevelMatchItem&> OnItemSelected;
  // Nothing lay where the player has tapped.
  Event<> OnNonCollectableTapped;

 private:
  void CheckForItemHighlight(Vec2 position);
  void CheckForItemSelect(Vec2 position);
  void ReleaseTouchTarget();
  RescueLevelMatchItem* FindHitMatchItem(Vec2 position);
  // Things whose shapes meet the circle, nearest first.
  template <class Order>
  RescueLevelMatchItem* FindAround(Vec2 position, float radius, Order isWanted);

  LockCounter _gameplayInputLock{"Rescue Gameplay Input Lock"};
  Ref<RescueLevelMatchItem> _touchTarget;
  uint64_t _touchTargetId = 0;  // it may lie in its pool, and come back as another one
  bool _isTutorialInput = false;
  std::array<Collider2D*, 16> _hits;
};
}  // namespace game
