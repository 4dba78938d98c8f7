/*
 * Puts pooled things and rocks into play on the board and takes them out again. Initialize dresses
 * an item from its data, gives it shape and physics, and registers it with the gameplay area last.
 * A throw swaps layer and mass until ApplyPhysics restores them. Leaving begins with a change of
 * state, after which the item cannot be used; then comes a short shrinking tween for a match or an
 * explosion, and at last OnRecycle, which deregisters the item.
 */
#include "modes/rescue/pile/RescueLevelItem.h"

#include "engine/drawing/MeshRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/items/ItemModel.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueItemPhysicsMaterialService.h"
#include "modes/rescue/pile/RescueLayers.h"

namespace game {
COMPONENT(RescueLevelMatchItem);
COMPONENT(RescueLevelRockItem);

namespace {
constexpr float HighlightScale = 1.1f, DividerGap = 0.1f;
constexpr float VanishTime = 1 / 15.f, ExplodeTime = 0.05f;
}  // namespace

// The order matters: a match item's ApplyCollider reads BoundingRadius, so the radius is set
// before it. ApplyPhysics wipes what a former throw may have left, so BeginThrow has to come after
// this call, or its layer and mass are lost.
void RescueLevelItem::Initialize(const RescueLevelItemData& itemData, int angleIndex, int spinStep) {
  _itemId = itemData.ItemId;
  _mesh->SetMesh(itemData.RenderMesh);
  Object().SetLocalScale(itemData.Scale());
  Object().SetLocalRotation(FromEuler({0, 0, RescueLevelItemData::SpinDegrees(spinStep)}));
  ItemCollider().Object().SetLocalScale(ColliderScale());
  const Vec4 turn = itemData.AngleAt(angleIndex).Rotation;
  _visualRoot->SetLocalRotation(Quat(turn.w, turn.x, turn.y, turn.z));
  _boundingRadius = BoundingRadiusOf(itemData, angleIndex);
  _area = itemData.AngleArea(angleIndex);
  ApplyCollider(itemData, angleIndex);
  _state = RescueItemState::InGame;
  _body->SetVelocity(Vec2(0));
  _body->SetSpin(0);
  ApplyPhysics();
  UpdateOutline();
  RescueGameplayAreaService::Instance().Register(*this);
}
ItemModel& RescueLevelItem::Model() const {
  return *_model;
}
void RescueLevelItem::BeginThrow(float mass) {
  _isThrown = true;
  ItemCollider().Object().SetLayer(RescueLayers::Thrown);
  _body->SetMass(mass);
  // The layer check picks the gate out of whatever the collider leaves. ApplyPhysics then drops
  // this subscription.
  _leftGate = ItemCollider().Left.Subscribe({this, [this](Collider2D& gate) {
    if (gate.Object().Layer() == RescueLayers::Gate) ApplyPhysics();
  }});
}
void RescueLevelItem::ApplyPhysics() {
  _isThrown = false;
  _leftGate = {};
  const auto& physics = RescueItemPhysicsMaterialService::Instance();
  ItemCollider().Object().SetLayer(PlayingLayer());
  ItemCollider().SetSurface(physics.GetSurface(ItemClass()));
  _body->SetMass(physics.GetMass(ItemClass()));
}

void RescueLevelItem::Highlight(bool highlight) {
  // An unchanged state returns early because the scale is multiplied: 2 grows to 2.2 and later
  // shrinks back to 2, but growing twice would give 2.42.
  if (highlight == _isHighlighted || !CanUseItem()) return;
  _isHighlighted = highlight;
  UpdateOutline();
  Object().SetLocalScale(Object().LocalScale() * (highlight ? HighlightScale : 1 / HighlightScale));
}
void RescueLevelItem::SetHintHighlight(bool on) {
  _isHintHighlighted = on;
  UpdateOutline();
}
void RescueLevelItem::UpdateOutline() {
  _model->EnableOutline(_isHighlighted || _isHintHighlighted);
}

void RescueLevelItem::Leave() {
  // Must come before the change of state: afterwards Highlight does nothing, and the item would go
  // back to its pool enlarged.
  Highlight(false);
  _state = RescueItemState::WillBeDestroyed;
}
void RescueLevelItem::OnRecycle() {
  Leave();
  SetHintHighlight(false);
  if (auto* area = RescueGameplayAreaService::Find()) area->Deregister(*this);
  PoolableObject::OnRecycle();
}

void RescueLevelMatchItem::ApplyCollider(const RescueLevelItemData& itemData, int angleIndex) {
  _collider->SetOutline(itemData.AngleAt(angleIndex).Path);
  // Divided by the scale because the object's own scale multiplies it again: a bounding radius of
  // 0.5 at scale 2 gives 0.3, which becomes 0.6 on the board.
  _rockDivider->SetRadius((BoundingRadius() + DividerGap) / itemData.Scale());
}
int RescueLevelMatchItem::PlayingLayer() const {
  return RescueLayers::Item;
}
void RescueLevelMatchItem::Remove() {
  if (!CanUseItem()) return;
  Leave();
  _destroyTween = Tween::ScaleTo(Object(), Object().LocalScale() * 0.5f, VanishTime)
                      .SetEase(Ease::Linear)
                      .OnComplete({this, [this] { Recycle(); }});
}
void RescueLevelMatchItem::OnRecycle() {
  _destroyTween.Kill();  // the board may be cleared meanwhile
  RescueLevelItem::OnRecycle();
}

void RescueLevelRockItem::ApplyCollider(const RescueLevelItemData& itemData, int) {
  // The object's scale and ColliderScale both act on this: a footprint radius of 1 at scale 2 is
  // stored as 0.5 and ends as 0.5 * 2 * 0.65 = 0.65, equal to BoundingRadiusOf.
  _collider->SetRadius(itemData.MaxFootprintRadius() / itemData.Scale());
  _movementSound = itemData.MovementSound;
}
float RescueLevelRockItem::BoundingRadiusOf(const RescueLevelItemData& itemData, int) const {
  return itemData.MaxFootprintRadius() * RadiusScale;
}
int RescueLevelRockItem::PlayingLayer() const {
  return RescueLayers::Rock;
}
void RescueLevelRockItem::Remove() {
  // Asks the pool and not the state, because Explode has already changed the state when its tween
  // ends here.
  if (!IsInPool()) Recycle();
}
void RescueLevelRockItem::Explode() {
  if (!CanUseItem()) return;
  Leave();
  RescueGameplayAreaService::Instance().Deregister(*this);
  _explodeTween = Tween::ScaleTo(Object(), 0, ExplodeTime).OnComplete({this, [this] { Remove(); }});
}
void RescueLevelRockItem::OnRecycle() {
  _explodeTween.Kill();
  RescueLevelItem::OnRecycle();
}
}  // namespace game
