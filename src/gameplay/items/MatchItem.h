#pragma once
#include "gameplay/items/BaseItem.h"
#include "gameplay/tray/ItemContainer.h"

namespace game {
class MatchItemModel;
struct MatchItemData;

// The ordinary item: flies into the tray when it is tapped, moves from cell to cell there, and keeps its goal's count.
class MatchItem : public BaseItem {
 public:
  virtual void Initialize(int itemType, const MatchItemData& itemData);

  ItemModel& Model() const override;
  game::ItemClass ItemClass() const override { return game::ItemClass::MatchItem; }
  int ItemType() const override { return _itemType; }
  void Enable(bool enable) override;
  void ThrowToBoard(const BoardThrow& strength) override;
  void OnRecycle() override;

  // Not on its way out: counts for matches and offers.
  bool CanUseItem() const { return ItemState() == ItemState::Static || IsRepositioning(); }
  // How much room the item takes. Small items are not worth a hint while there are larger ones.
  float ContainerVolume() const { return _containerVolume; }

  // Counted as still to be collected (true) or as collected.
  void UpdateGoalState(bool increase);
  bool IsToBeCollected() const { return _isGoalIncreased; }
  // Sets the same state without changing the count of a goal.
  void OverrideGoalState(bool increase) { _isGoalIncreased = increase; }

  // Its cell in the tray, or none.
  game::ItemContainer* ItemContainer() const { return _itemContainer.Get(); }
  void SetItemContainer(game::ItemContainer& container, bool animated);
  void ClearItemContainer();

  // Boosters destroy the item, on the board or in the tray.
  void RemoveByLightning();
  void RemoveByThunder(Callback<> onComplete);
  void RemoveByBooster() { Remove(); }

 protected:
  void TriggerSelectEffect() override;
  bool IsInteractableWhileThrowingToBoard() const override { return false; }
  void Register(bool isOnBoard) override;
  void LeaveLists() override;
  // Tells analytics that the item no longer waits in the tray.
  void ForgetTrayTime();
  void OnBeforeRemove() override { UpdateGoalState(false); }

 private:
  // Lifts the item above everything that it would fly through.
  void MoveToTop();
  Vec3 GetItemContainerPosition(const game::ItemContainer& container) const;
  void PlayMoveToContainerSequence(Vec3 target, bool isFromBoard);
  // Both add their moves to the sequence.
  void FlyFromBoard(Vec3 target);
  void HopAlongTray(Vec3 target, float seconds);
  void OnArrived();
  // By how much of its size an item swells before it vanishes. Small ones swell more.
  struct Growth {
    float OfSmall, OfLarge, Most;
  };
  // Swells, shrinks to nothing and is gone.
  void PlayDestroySequence(const Growth& growth, float timeScale, Callback<> onEnd);
  void LeaveTray();

  Ref<MatchItemModel> _matchItemModel;
  Ref<game::ItemContainer> _itemContainer;
  int _itemType = -1;
  bool _isGoalIncreased = false;
  float _containerHeight = 0, _containerScale = 0, _containerVolume = 0;
  Vec3 _currentTarget{0};
  Sequence _repositionSequence, _destroySequence;
  FIELDS(BaseItem, _matchItemModel)
};
}  // namespace game
