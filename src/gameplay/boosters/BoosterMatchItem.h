#pragma once
#include "gameplay/items/BaseItem.h"

namespace game {
// A booster that lies on the board among the things, and acts where it lies when it is tapped.
class BoosterMatchItem : public BaseItem {
 public:
  // How it is turned when its face looks at the player.
  static constexpr Vec3 Upright{42, 0, 0};

  // Call when the item has been put onto the board.
  virtual void Initialize() { Enable(true); }

  ItemModel& Model() const override;
  game::ItemClass ItemClass() const override { return game::ItemClass::BoosterItem; }
  void OnRecycle() override;
  void Destroyed() override;

 protected:
  void TriggerSelectEffect() override;
  virtual void PlayBoosterEffect() = 0;
  bool IsInteractableWhileThrowingToBoard() const override { return false; }
  void Register(bool isOnBoard) override;

  struct Fuse {
    float Seconds;  // until it goes off
    Vec3 Squeezed;  // its scale by then
    float SqueezeSeconds;
    Ease SqueezeEase;
    float Speed;
  };
  // Rises towards the player and trembles ever harder, until it bursts and `goesOff` is called.
  void Burn(const Fuse& fuse, Callback<> goesOff);

 private:
  Ref<ItemModel> _baseItemModel;
  Sequence _sequence;
  FIELDS(BaseItem, _baseItemModel)
};
}  // namespace game
