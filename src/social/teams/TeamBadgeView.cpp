#include "social/teams/TeamBadgeView.h"

#include "engine/scene/ComponentClass.h"
#include "system/ResourcesService.h"

namespace game {
COMPONENT(TeamBadgeView);

void TeamBadgeView::SetBadge(int badgeId) {
  _badge->SetSprite(ResourcesService::GetTeamBadgeSprite(badgeId));
}

void TeamBadgeView::PlayShineSequence(float delay) {
  constexpr float outside = 0.9f;
  const auto shine = [this](float place) {
    static const Property distortion("_Distortion");
    for (const auto& renderer : {_badge, _frame})
      if (renderer->Sprite()) renderer->OwnMaterial().Set(distortion, place);
  };
  _shineSequence.Kill();
  EnableShineMaterials(true);
  shine(outside);
  _shineSequence = Sequence::Create(this)
                       .Interval(delay)
                       .Append(Tween::To(
                                   this, [] { return outside; }, shine, -outside, 0.475f)
                                   .SetEase(Ease::InOutSine))
                       .OnKill({this, [this] { EnableShineMaterials(false); }});
}
void TeamBadgeView::EnableShineMaterials(bool enable) {
  for (const auto& renderer : {_badge, _frame})
    if (!enable || renderer->Sprite()) renderer->SetSharedMaterial(enable ? _shineMaterial : _defaultMaterial);
}
}  // namespace game
