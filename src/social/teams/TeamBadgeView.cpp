/*
 * Draws a team's badge and runs the light across it and its frame.
 */
#include "social/teams/TeamBadgeView.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/visuals/PassingLight.h"
#include "system/ResourcesService.h"

namespace game {
COMPONENT(TeamBadgeView);

void TeamBadgeView::SetBadge(int badgeId) {
  _badge->SetSprite(ResourcesService::GetTeamBadgeSprite(badgeId));
}

void TeamBadgeView::PlayShineSequence(float delay) {
  // Ends an earlier light first, so that two never overlap.
  _shineSequence.Kill();
  _shineSequence = PassLight(*this, {_badge, _frame}, delay);
}
}  // namespace game
