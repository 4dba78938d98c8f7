#include "mainscene/rewards/GenericRewardDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "system/AudioService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(GenericRewardDialog);

namespace {
// By the number of rewards.
const RewardRows Rows[] = {{1},          {2},          {2, 1},       {2, 2},      {3, 2},    {3, 3},
                           {4, 3},       {4, 4},       {3, 3, 3},    {4, 3, 3},   {4, 4, 3}, {4, 4, 4},
                           {4, 4, 3, 2}, {4, 4, 4, 2}, {4, 4, 4, 3}, {4, 4, 4, 4}};
constexpr float Scales[] = {2.5f, 2, 2, 2, 1.7f, 1.7f, 1.5f, 1.5f, 1.7f, 1.5f};
constexpr float Width = 1.5f, Height = 1.6f, Middle = -0.5f;

template <class T, size_t N>
const T& ByCount(const T (&table)[N], size_t count) {
  return table[std::clamp<size_t>(count, 1, N) - 1];
}
}  // namespace

void GenericRewardDialog::SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) {
  _rewards = Sorted(rewards);
  const RewardRows& rows = ByCount(Rows, rewards.size());
  const float scale = ByCount(Scales, rewards.size());
  for (size_t i = 0; i < _rewards.size(); ++i) {
    const auto [column, row, inRow] = PlaceInRows(rows, int(i));
    SceneObject& object = _rewards[i]->Object();
    object.SetPosition({scale * Width * (float(column) - float(inRow - 1) / 2),
                        scale * Height * (float(rows.size() - 1) / 2 - float(row)) + Middle, 0});
    object.SetLocalScale(scale);
    _rewards[i]->ShowRays(true);
  }
}

void GenericRewardDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  AudioService::Instance().Play(AudioTag::Mine_Dash_Reward_Claim);
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this);
  AppearTitle(_showAnimation, 0.1f);
  for (const auto& reward : _rewards) {
    SceneObject& object = reward->Object();
    const Vec3 scale = object.LocalScale();
    object.SetLocalScale(0);
    _showAnimation.Insert(0.415f, Tween::ScaleTo(object, scale, 0.45f).SetEase(Ease::OutBack));
  }
  AppearContinueText(_showAnimation, 0.83f);
  _showAnimation.OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}
}  // namespace game
