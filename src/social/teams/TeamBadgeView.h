#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// The badge of a team: one of a few pictures, in its frame. Screens use the template "UI/MainScene/Page/SocialPage/
// TeamBadge".
class TeamBadgeView final : public Component {
 public:
  void SetBadge(int badgeId);
  void ClearBadge() { _badge->SetSprite(nullptr); }
  // Lets a light pass over the badge once, after `delay` seconds.
  void PlayShineSequence(float delay);
  void Destroyed() override { _shineSequence.Kill(); }

 private:
  Ref<SpriteRenderer> _badge, _frame;
  Sequence _shineSequence;
  FIELDS(Component, _badge, _frame)
};
}  // namespace game
