/*
 * Lays an outlined copy of the model over a match item and lets it swell for the length of a hint.
 * ShowAsHint sets the copy up, UpdateItemPosition keeps it on its target, and DisableHint ends it,
 * whether the time is up, the game is paused or the item has moved on.
 */
#include "gameplay/hints/HintItem.h"

#include "engine/scene/ComponentClass.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemData.h"
#include "gameplay/session/GameManager.h"

namespace game {
COMPONENT(HintItem);

namespace {
constexpr float GrowTime = 0.2f;
}

void HintItem::Created() {
  _itemModel->EnableShadow(false);
  DisableHint();
}

void HintItem::ShowAsHint(MatchItem& matchItem, const MatchItemData& itemData, float hintDuration) {
  _targetMatchItem = &matchItem;
  SceneObject& target = matchItem.Object();
  const Vec3 scale = target.LocalScale();
  Object().SetPose(target.Position(), target.Rotation());
  Object().SetLocalScale(scale);
  _itemModel->Object().SetActive(true);
  _itemModel->Initialize(itemData);
  _itemModel->EnableOutline(true);
  // An older sequence would otherwise disable the new hint when it completes.
  _hintSequence.Kill();
  // With a hintDuration of 2, the copy is full size at 0.2, begins to shrink at 2 and is hidden at
  // 2.2.
  _hintSequence = Sequence::Create(this)
                      .Append(Tween::ScaleTo(Object(), scale * 1.1f, GrowTime))
                      .Insert(hintDuration, Tween::ScaleTo(Object(), scale, GrowTime))
                      .OnComplete({this, [this] { DisableHint(); }});
  _pauseStateUpdated = GameManager::Instance().OnPauseStateUpdated.Subscribe({this, [this](bool isPaused) {
    if (isPaused) DisableHint();
  }});
}

void HintItem::UpdateItemPosition() {
  if (!_targetMatchItem) return;
  // An item that is no longer at rest on its place ends the hint early.
  if (_targetMatchItem->ItemState() != ItemState::Static || _targetMatchItem->IsInPool()) return DisableHint();
  const SceneObject& target = _targetMatchItem->Object();
  Object().SetPose(target.Position(), target.Rotation());
}

void HintItem::DisableHint() {
  _hintSequence.Kill();
  _pauseStateUpdated.End();
  _targetMatchItem = nullptr;
  _itemModel->Object().SetActive(false);
}
}  // namespace game
