#pragma once
#include <array>

#include "engine/physics/Physics.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"
#include "gameplay/items/BaseItem.h"
#include "ui/input/SceneInputService.h"

namespace game {
// A finger on the board lights up the item below it and picks it when it is lifted. What the interface takes, the board
// never sees.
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

  // Counts; taps on items do nothing while it is held.
  void LockGameplayInput(bool lock);
  LockHold HoldGameplayInput();
  void TryClearCurrentHighlightedItem();
  // For the items themselves. False when it is the one already.
  bool SetHighlightedItem(BaseItem& item);
  void ClearHighlightedItem(BaseItem& item);
  // In a lesson only its own items can be picked.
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
