/*
 * Runs one row of the road: a rivet for one step and the rewards beside it. Initialize gives each
 * reward display its path and index, and must come before SetReachedSteps, which hands the
 * progress on to them and compares it with the stored step for the rivet.
 */
#include "shop/pass/RivetPassRewardEntry.h"

#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/pass/RivetPassEventService.h"
#include "shop/pass/RivetPassTooltip.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(RivetPassRewardEntry);

void RivetPassRewardEntry::Initialize(int step, ScrollableArea& list) {
  _step = step;
  // With 30 normal steps, step 29 gives -1 and so premium reward 29, while step 30 gives extra
  // reward 0.
  const int extra = step - RivetPassEventService::Instance().Data().NormalStepCount();
  if (_freeRewardDisplay) _freeRewardDisplay->Initialize(PassPathType::Free, step, list);
  if (extra < 0)
    _premiumRewardDisplay->Initialize(PassPathType::Premium, step, list);
  else
    _premiumRewardDisplay->Initialize(PassPathType::Extra, extra, list);
  if (_number) _number->SetText(std::to_string(step));
  _rivetButton->SetTargetMask(&list);
  _rivetButton->AssignAction({this, [this] {
    if (!_isReached) RivetPassTooltip::ShowText(*_rivetButton, Object(), "collect_more_star_to_unlock");
  }});
}
void RivetPassRewardEntry::SetReachedSteps(int steps, bool animate) {
  if (_freeRewardDisplay) _freeRewardDisplay->SetReachedSteps(steps, animate);
  _premiumRewardDisplay->SetReachedSteps(steps, animate);
  const bool isReached = steps > _step;
  // The exchange stores the new state and yields the old one, so sprite, sound and blow follow a
  // change and not each call.
  if (std::exchange(_isReached, isReached) == isReached) return;
  _rivet->SetSprite(isReached ? _driven : _open);
  if (animate) DriveIn();
}
void RivetPassRewardEntry::PlayUnlockAnimation() {
  _premiumRewardDisplay->PlayUnlockAnimation();
}
void RivetPassRewardEntry::DriveIn() {
  AudioService::Instance().Play(AudioTag::Multiplier_Score_Hit);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
  constexpr float above = 1.7f;
  SceneObject& rivet = _rivet->Object();
  // A blow that still runs is brought to its end first. Otherwise its passing scale would be taken
  // for the normal size, and the rivet would keep it.
  _hit.Complete();
  const Vec3 scale = rivet.LocalScale();
  rivet.SetLocalScale(scale * above);
  _hit = Sequence::Create(this)
             .Append(Tween::ScaleTo(rivet, scale * 0.9f, 0.12f).SetEase(Ease::InQuad))
             .Append(Tween::ScaleTo(rivet, scale, 0.15f).SetEase(Ease::OutBack));
}
}  // namespace game
