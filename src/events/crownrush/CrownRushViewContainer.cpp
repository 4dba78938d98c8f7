#include "events/crownrush/CrownRushViewContainer.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(CrownRushViewContainer);

void CrownRushViewContainer::ShowStage(int stage) {
  for (size_t i = 0; i < _jewels.size(); ++i) _jewels[i]->SetActive(int(i) < stage);
}
void CrownRushViewContainer::PlayAppear(float delay, bool glitters) {
  constexpr float pop = 0.35f, glitterDelay = 0.15f;
  _appear.Kill();
  _crown->SetLocalScale(0);
  _appear = Sequence::Create(this).Insert(delay, Tween::ScaleTo(*_crown, 1, pop).SetEase(Ease::OutBack));
  if (glitters) _appear.CallAt(delay + glitterDelay, {this, [this] { _highlightParticle->Play(); }});
}
}  // namespace game
