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

// An item of the merge board as the player sees it, alone or in its box. It only shows: whatever it does, the next touch
// or move may interrupt it at any time. Places are those below the board, where a cell is 1.3 wide.
class MergeItem final : public PoolableObject {
 public:
  // `isLargest` marks a chest or energy that cannot grow any more.
  void Initialize(const MergeBoard::Item& item, const MergeItemLook& look, bool isLargest = false);
  // That of a picture that fills its cell.
  static float PictureScale(const Sprite& picture);
  BoxStage Box() const { return _box; }
  void SetBox(BoxStage box);

  // Among the items of the board.
  void SetOrder(int order);
  void SetVisible(bool isVisible) { _scaled->SetActive(isVisible); }

  // Below the finger from now on.
  void Lift(int order);
  void Follow(Vec3 place);
  // Glides to its cell, and lies there with that order.
  void MoveTo(Vec3 place, int order);
  void Fly(Vec3 to, const MergeFlight& flight, int order, Callback<> onLanded);
  bool IsFlying() const { return _isFlying; }

  // Shrinks into the place of a merge, and is gone.
  void MergeInto(Vec3 place);
  // The item that comes out of it.
  void PlayBorn();
  void PlayBlop();
  void PlaySelected();
  // A box does not give away what is in it.
  void PlayWobble();
  // Whatever is let go now will merge with it.
  void SetHovered(bool isHovered);
  // A hint: it leans towards that place.
  void LeanTo(Vec3 place);
  void StopLeaning();
  void PlayShine();
  // It was opened or taken.
  void Vanish();

  void OnSpawn() override;
  void OnRecycle() override;

 private:
  void StopMoving();
  void ShowPicture();
  // A light that comes and goes on the box, or a jump of what lies open.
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
