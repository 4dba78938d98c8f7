#pragma once
#include "engine/physics2d/Collider2D.h"
#include "engine/physics2d/RigidBody2D.h"
#include "engine/tweens/Tween.h"
#include "foundation/pools/PoolableObject.h"
#include "modes/rescue/pile/RescueItemData.h"

namespace engine {
class MeshRenderer;
}

namespace game {
class ItemModel;

enum class RescueItemState { InGame, WillBeDestroyed };
enum class RescueLevelItemClass { MatchItem, RockItem };

// An item on the pile of a rescue level: a flat shape that falls and slides, with a solid thing drawn in it.
class RescueLevelItem : public PoolableObject {
 public:
  virtual RescueLevelItemClass ItemClass() const = 0;
  virtual Collider2D& ItemCollider() const = 0;
  // Puts the item into play as a new one, turned by `spinStep` sixteenths of a circle.
  void Initialize(const RescueLevelItemData& itemData, int angleIndex, int spinStep);
  // Takes the item out of play and returns it to its pool. A second call does nothing.
  virtual void Remove() = 0;
  void OnRecycle() override;

  // Enlarges and outlines an item that is below the finger or chosen for a match. Does nothing while it vanishes.
  void Highlight(bool highlight);
  bool IsHighlighted() const { return _isHighlighted; }
  // Only outlines the item, for a hint.
  void SetHintHighlight(bool on);

  int ItemId() const { return _itemId; }
  bool CanUseItem() const { return _state == RescueItemState::InGame; }
  RigidBody2D& Body() const { return *_body; }
  ItemModel& Model() const;
  float BoundingRadius() const { return _boundingRadius; }
  float Area() const { return _area; }
  // Gives it the mass, the surface and the layer of its class.
  void ApplyPhysics();
  // Makes the item heavy, and lets it through the door of the box from which it is thrown, until it has left that box.
  void BeginThrow(float mass);
  bool IsThrown() const { return _isThrown; }

 protected:
  static constexpr float DefaultColliderScale = 0.97f;
  virtual float ColliderScale() const { return DefaultColliderScale; }
  virtual void ApplyCollider(const RescueLevelItemData& itemData, int angleIndex) = 0;
  virtual float BoundingRadiusOf(const RescueLevelItemData& itemData, int angleIndex) const {
    return itemData.AngleRadius(angleIndex);
  }
  virtual int PlayingLayer() const = 0;
  void Leave();

 private:
  void UpdateOutline();

  Ref<SceneObject> _visualRoot;
  Ref<MeshRenderer> _mesh;
  Ref<ItemModel> _model;
  Ref<RigidBody2D> _body;
  RescueItemState _state = RescueItemState::WillBeDestroyed;
  Subscription _leftGate;
  bool _isThrown = false, _isHighlighted = false, _isHintHighlighted = false;
  int _itemId = 0;
  float _boundingRadius = 0, _area = 0;
  FIELDS(PoolableObject, _visualRoot, _mesh, _model, _body)
};

// What the player taps: three of a kind vanish.
class RescueLevelMatchItem final : public RescueLevelItem {
 public:
  RescueLevelItemClass ItemClass() const override { return RescueLevelItemClass::MatchItem; }
  Collider2D& ItemCollider() const override { return *_collider; }
  void Remove() override;
  void OnRecycle() override;

 private:
  void ApplyCollider(const RescueLevelItemData& itemData, int angleIndex) override;
  int PlayingLayer() const override;

  Ref<PolygonCollider2D> _collider;
  // Rocks keep a little distance, so that they cannot squeeze themselves between things.
  Ref<CircleCollider2D> _rockDivider;
  Tween _destroyTween;
  FIELDS(RescueLevelItem, _collider, _rockDivider)
};

// A rock: it cannot be matched, and is only in the way.
class RescueLevelRockItem final : public RescueLevelItem {
 public:
  RescueLevelItemClass ItemClass() const override { return RescueLevelItemClass::RockItem; }
  Collider2D& ItemCollider() const override { return *_collider; }
  void Remove() override;
  void OnRecycle() override;
  // Call when the wall breaks the rock.
  void Explode();

  RescueMovementSoundType MovementSound() const { return _movementSound; }
  // Rocks lie closer than they are drawn.
  static constexpr float RadiusScale = 0.65f;

 private:
  float ColliderScale() const override { return RadiusScale; }
  void ApplyCollider(const RescueLevelItemData& itemData, int angleIndex) override;
  float BoundingRadiusOf(const RescueLevelItemData& itemData, int angleIndex) const override;
  int PlayingLayer() const override;

  Ref<CircleCollider2D> _collider;
  Tween _explodeTween;
  RescueMovementSoundType _movementSound{};
  FIELDS(RescueLevelItem, _collider)
};
}  // namespace game
