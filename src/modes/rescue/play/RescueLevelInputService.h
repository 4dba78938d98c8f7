#pragma once
#include <array>

#include "engine/physics2d/Physics2D.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "ui/input/SceneInputService.h"

namespace game {
// A finger on the pile lights up the thing below it and chooses it when it is lifted. Touches that the interface takes
// do not reach the pile.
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

  // While the hold lives, taps on things do nothing.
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
  // Of the things whose shapes meet the circle, the one with the lowest order, or the nearest of several. A negative
  // order leaves a thing out.
  template <class Order>
  RescueLevelMatchItem* FindAround(Vec2 position, float radius, Order isWanted);

  LockCounter _gameplayInputLock{"Rescue Gameplay Input Lock"};
  Ref<RescueLevelMatchItem> _touchTarget;
  uint64_t _touchTargetId = 0;  // a recycled item may have come back as another one
  bool _isTutorialInput = false;
  std::array<Collider2D*, 16> _hits;
};
}  // namespace game
