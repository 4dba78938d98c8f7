#include "mainscene/rewards/GenericRewardDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "mainscene/rewards/RewardRows.h"
#include "system/AudioService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(GenericRewardDialog);

namespace {
constexpr float Scales[] = {2.5f, 2, 2, 2, 1.7f, 1.7f, 1.5f, 1.5f, 1.7f, 1.5f};  // by the number of rewards
constexpr float Width = 1.5f, Height = 1.6f, Middle = -0.5f;
}  // namespace

GenericRewardDialog::GenericRewardDialog() : _showSound(AudioTag::Mine_Dash_Reward_Claim) {}

void GenericRewardDialog::SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) {
  _rewards = Sorted(rewards);
  _scale = Scales[std::clamp<size_t>(rewards.size(), 1, std::size(Scales)) - 1];
  for (size_t i = 0; i < _rewards.size(); ++i) {
    const RewardPlace place = PlaceInRows(RowsFor(rewards.size()), i);
    SceneObject& object = _rewards[i]->Object();
    object.SetPosition(Object().Position() + Vec3(_scale * Width * place.X, _scale * Height * place.Y + Middle, 0));
    object.SetLocalScale(_scale);
    _rewards[i]->ShowRays(true);
  }
}

void GenericRewardDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  AudioService::Instance().Play(_showSound);
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this);
  AppearTitle(_showAnimation, 0.1f);
  for (const auto& reward : _rewards) {
    SceneObject& object = reward->Object();
    object.SetLocalScale(0);
    _showAnimation.Insert(0.415f, Tween::ScaleTo(object, _scale, 0.45f).SetEase(Ease::OutBack));
  }
  AppearContinueText(_showAnimation, 0.83f);
  _showAnimation.OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}
}  // namespace game
