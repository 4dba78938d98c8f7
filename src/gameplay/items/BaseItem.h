#pragma once
#include "engine/core/Event.h"
#include "engine/physics/RigidBody.h"
#include "engine/tweens/Tween.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/pools/PoolableObject.h"
#include "foundation/tasks/Task.h"

namespace game {
class ItemModel;

enum class ItemState {
  Static,           // lies on the board or rests in the tray
  Repositioning,    // flies into the tray or moves within it
  Merging,          // part of a match that is being played
  WillBeDestroyed,  // taken by a booster, about to vanish
};
// The board keeps a list for each class.
enum class ItemClass { MatchItem, BoosterItem, EventItem };

// How hard an item is thrown back onto the board. X, Y and Z are factors on the usual force.
struct BoardThrow {
  float X = 1, Y = 1, Z = 1;
  float FallSpeed = 0;  // 0 is the plain fall
  float Scale = 1;      // to which it grows on its way
};

// A thing that falls onto the board and can be tapped. It returns to a pool, and gets a new instance id each time it is
// used again.
class BaseItem : public PoolableObject {
 public:
  virtual ItemModel& Model() const = 0;
  virtual game::ItemClass ItemClass() const = 0;
  virtual int ItemType() const = 0;

  RigidBody& Body() const { return *_rigidbody; }
  game::ItemState ItemState() const { return _itemState; }
  void SetItemState(game::ItemState state);
  bool IsRepositioning() const { return _itemState == ItemState::Repositioning; }

  // Call when a finger was lifted from the item.
  void TrySelect();
  // Shows whether a finger lies on the item.
  void Highlight(bool highlight);
  // Puts the item on the board, where it is listed, falls and can be tapped, or takes it off.
  virtual void Enable(bool enable);
  virtual void ThrowToBoard(const BoardThrow& strength);
  void ThrowToAir();
  void EnableShadow(bool enable);

  // Takes the item off the board's lists before it is destroyed, so that nothing else chooses it.
  void PrepareForDestroy();
  void HighlightForTutorial(bool highlight);
  // The item was collected: returns it to its pool.
  void Remove();
  // The same without counting as collected, for a board that is cleared as a whole.
  void Destroy();

  void TriggerEntered(Collider& trigger) override;
  void OnRecycle() override;
  void Destroyed() override { CleanUp(); }

  Event<> OnSelect, OnBeforeDestroy;

 protected:
  virtual void TriggerSelectEffect() = 0;
  virtual bool IsInteractableWhileThrowingToBoard() const = 0;
  virtual void Register(bool isOnBoard) = 0;
  // Called however the item ends: it must no longer be found on the board or in the tray.
  virtual void LeaveLists();
  virtual void SetBoardCollisionOnBoardEnter() { SetBoardCollision(true); }
  virtual void OnBeforeRemove() {}

  void OnBoardEnter();
  // Off while a thrown item flies through the board's near wall.
  void SetBoardCollision(bool enable);
  // `sideways` is the force to the right; a negative one throws the item to the left.
  void Throw(const BoardThrow& strength, float sideways, Vec3 torque);

 private:
  void CleanUp();
  void OnLate();

  Ref<RigidBody> _rigidbody;
  game::ItemState _itemState = ItemState::Static;
  LockHold _repositioning;
  bool _isHighlighted = false, _isBoardCollisionDisabled = false;
  Task _boardEnterTask;
  Sequence _throwSequence;
  Subscription _tutorialSelect;
  FIELDS(PoolableObject, _rigidbody)
};
}  // namespace game
