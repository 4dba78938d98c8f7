#include "mainscene/displays/EventDisplayBase.h"

#include "abtest/services/MainSceneFlowSpeedAbService.h"
#include "engine/drawing/ParticleSystem.h"
#include "mainscene/displays/TileView.h"

namespace game {
void EventDisplayBase::Initialize(int order) {
  DisplayBase::Initialize(order);
  const auto make = [this](SceneObject& parent) -> SceneObject& { return InstantiateCollectObject(parent); };
  _collectSequenceController.Initialize({.Display = this,
                                         .Icon = &View().Icon(),
                                         .Make = make,
                                         .Sound = _collectSound,
                                         .OnArrival = {this, [this] { OnPieceArrived(); }},
                                         .OnCutShort = {this, [this] { UpdateView(); }}});
  SetSpeedMultiplier(MainSceneFlowSpeedAbService::Instance().GetBaseSpeedMultiplier());
}
float EventDisplayBase::PlayCollectSequence(int collectCount) {
  return _collectSequenceController.PlayCollectSequence(collectCount);
}
void EventDisplayBase::SetSpeedMultiplier(float speedMultiplier) {
  _collectSequenceController.SetSpeedMultiplier(speedMultiplier);
}
SceneObject& EventDisplayBase::InstantiateCollectObject(SceneObject& parent) {
  return Instantiate("UI/MainScene/MenuDisplay/CollectObjects/" + _collectObject, &parent);
}
void EventDisplayBase::PlayHitEffect() {
  View().HitParticle().Play();
}
void EventDisplayBase::OnPieceArrived() {
  UpdateView();
  PlayHitSequence();
  PlayHitEffect();
}
}  // namespace game
