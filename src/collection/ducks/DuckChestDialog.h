#pragma once
#include "collection/season/CollectionFeatureData.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DeactivatableActionButton;
class MultipleRewardView;
class TypesetterTemplate;

// One of the chests in the dialog: what is in it, and what it costs.
class DuckChestView final : public Component {
 public:
  void Initialize(Callback<> onOpen);
  DuckChestType Type() const { return _chestType; }
  // The button is green if there are enough ducks. A grey one can be tapped, too, and tells why.
  void UpdateCost();
  Vec3 ChestPosition() const;
  // Tells what is in the chest.
  void ShowTooltip();

 private:
  DuckChestType _chestType{};
  Ref<ActionButton> _chest;  // tells what is in it
  Ref<DeactivatableActionButton> _openButton;
  Ref<TypesetterTemplate> _cost;
  Ref<MultipleRewardView> _rewards;
  FIELDS(Component, _chestType, _chest, _openButton, _cost, _rewards)
};

// Three chests that are paid with ducks.
class DuckChestDialog final : public DialogBase {
 public:
  // Only while a season is played. Returns whether it is open. `onEnd` is called when it has closed and the player has
  // seen what was in his chest.
  static bool TryOpen(Callback<> onEnd = {});
  void Initialize(Callback<> onEnd);
  void Destroyed() override;

 protected:
  void OnShowAnimationCompleted() override;

 private:
  void Open(DuckChestView& chest);
  void ShowDucks();
  void Say(const char* term) const;

  Ref<ActionButton> _closeButton;
  Ref<TypesetterTemplate> _duckCount;
  std::vector<Ref<DuckChestView>> _chests;
  Callback<> _onEnd;
  Subscription _ducksChanged;
  FIELDS(DialogBase, _closeButton, _duckCount, _chests)
};
}  // namespace game
