#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/pools/PoolableObject.h"
#include "modes/merge/board/MergeBoard.h"

namespace engine {
class SortingGroup;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace game {
struct MergeItemLook;

// How an item comes flying onto the board.
struct MergeFlight {
  enum Kind { FromButton, FromItem };
  Kind From{};
  float Delay = 0;
};

// An item of the merge board as the player sees it, alone or in its box. It is only a picture: the next touch or move
// may interrupt it at any time. Places are relative to the board, where a cell is 1.3 wide.
class MergeItem final : public PoolableObject {
 public:
  // `isLargest` marks a chest or energy that cannot grow any more.
  void Initialize(const MergeBoard::Item& item, const MergeItemLook& look, bool isLargest = false);
  // The scale at which a picture fills its cell.
  static float PictureScale(const Sprite& picture);
  BoxStage Box() const { return _box; }
  void SetBox(BoxStage box);

  void SetOrder(int order);
  void SetVisible(bool isVisible) { _scaled->SetActive(isVisible); }

  // The item is held by the finger from now on.
  void Lift(int order);
  void Follow(Vec3 place);
  // Glides to its cell, and lies there with that order.
  void MoveTo(Vec3 place, int order);
  void Fly(Vec3 to, const MergeFlight& flight, int order, Callback<> onLanded);
  bool IsFlying() const { return _isFlying; }

  // Shrinks into the place of a merge, and is gone.
  void MergeInto(Vec3 place);
  // Appears as the result of a merge.
  void PlayBorn();
  void PlayBlop();
  void PlaySelected();
  // Shakes a box that was tapped, because its item cannot be lifted.
  void PlayWobble();
  // The lifted item would merge with this one if it were let go now.
  void SetHovered(bool isHovered);
  // A hint: it leans towards that place.
  void LeanTo(Vec3 place);
  void StopLeaning();
  void PlayShine();
  // The item was opened or taken.
  void Vanish();

  void OnSpawn() override;
  void OnRecycle() override;

 private:
  void StopMoving();
  void ShowPicture();
  // A light that comes and goes on the box. Nothing happens without a box.
  void Flash(float alpha, float seconds);

  Ref<SceneObject> _scaled, _leaning, _largest;
  Ref<SortingGroup> _sorting;
  Ref<SpriteRenderer> _picture, _boxShadow, _boxBack, _boxFront, _boxLid, _boxShine;

  float _halfOpenScale = 1;
  Vec3 _halfOpenOffset{0};
  BoxStage _box{};
  bool _isFlying = false, _isLargest = false;
  Tween _move, _scale, _lean, _shine, _hover;
  FIELDS(PoolableObject, _scaled, _leaning, _largest, _sorting, _picture, _boxShadow, _boxBack, _boxFront, _boxLid,
         _boxShine)
};
}  // namespace game
