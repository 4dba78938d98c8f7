#pragma once
#include <array>

#include "engine/physics/Physics.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"
#include "gameplay/items/BaseItem.h"
#include "ui/input/SceneInputService.h"

namespace game {
// A finger on the board lights up the item below it and picks it when it is lifted. Touches that the user interface
// handles do not reach the board.
class GameplayInputService final : public Service<GameplayInputService, ServiceScopeType::GameplayScope>,
                                   public SceneInputService {
 public:
  void Initialize();
  void Destroy() override { StopListening(); }

  bool TouchStarted(Vec3 position) override;
  bool TouchMoved(Vec3 position) override;
  bool TouchEnded(Vec3 position) override;
  bool TouchEngineCancelled(Vec3 position) override;
  bool BackButtonPressed() override;

  // Taps on items do nothing while this is locked. Locks are counted.
  void LockGameplayInput(bool lock);
  LockHold HoldGameplayInput();
  void TryClearCurrentHighlightedItem();
  // Called by the items. False if the item is highlighted already.
  bool SetHighlightedItem(BaseItem& item);
  void ClearHighlightedItem(BaseItem& item);
  // While this is on, only the items of a lesson can be picked.
  void SetTutorialInput(bool isOn);
  // Just before an item is picked.
  Event<BaseItem&> OnItemSelected;

 private:
  void CheckForItemHighlight(Vec3 position);
  void CheckForItemSelect();
  BaseItem* FindHitMatchItem(Vec3 position);

  LockCounter _gameplayInputLock{"Game Play Input Lock"};
  Ref<BaseItem> _highlightedItem;
  LayerMask _targetMask = 0;
  std::array<CastHit, 256> _hits;
};
}  // namespace game
