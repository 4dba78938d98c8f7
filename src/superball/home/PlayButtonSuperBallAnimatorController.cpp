/*
 * Plays sparks on the play button in rounds, driven by calls from the animation clips. The start
 * of a clip picks the layers and sets their animator flags, and the end of each spark clears its
 * flag. _playing counts the sparks still running and keeps a new round from starting too early,
 * while _lastPlayed carries the places of one round into the next. Whether the sparks are seen at
 * all follows the super ball service.
 */
#include "superball/home/PlayButtonSuperBallAnimatorController.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "superball/SuperBallService.h"

namespace game {
COMPONENT(PlayButtonSuperBallAnimatorController);
OPERATION(PlayButtonSuperBallAnimatorController, OnEnterAnimationClipStart);
OPERATION(PlayButtonSuperBallAnimatorController, OnElectricAnimationClipEnd);

void PlayButtonSuperBallAnimatorController::Created() {
  SetKeyChallengeLayersActive(false);
  const auto update = [this] { _electricity->SetActive(SuperBallService::Instance().ShouldShowPlayButtonAnimation()); };
  _dataChanged = SuperBallService::Instance().OnCurrentDataChanged.Subscribe({this, update});
  // The subscription reports only later changes, so the present state is applied once by hand.
  update();
}
// Turns the sparks on without asking the service again, so the caller must know that the ball is
// active.
void PlayButtonSuperBallAnimatorController::Show(float delay) {
  _appearing = Sequence::Create(this).Interval(delay).Call({this, [this] { _electricity->SetActive(true); }});
}

void PlayButtonSuperBallAnimatorController::SetKeyChallengeLayersActive(bool isActive) {
  // Must come before the names change, or flags set under the old names would stay on.
  Reset();
  _layers = {"PlayElectric_L0", "PlayElectric_L1", "PlayElectric_L2",
             "PlayElectric_L3", "PlayElectric_L4", "PlayElectric_L5"};
  if (!isActive) return;
  _layers[0] = "PlayElectric_L6_KC";
  _layers[1] = "PlayElectric_L7_KC";
}
void PlayButtonSuperBallAnimatorController::Reset() {
  for (const auto& layer : _layers) _animator->SetBool(layer, false);
  _playing = 0;
}

void PlayButtonSuperBallAnimatorController::OnEnterAnimationClipStart() {
  // The clip can start again while sparks still run; such a start is ignored.
  if (_playing > 0) return;
  auto& chance = Random::Instance();
  // The upper bound is left out, which gives 1 or 2.
  const int count = chance.Int(1, 3);
  std::vector<int> candidates;
  // If layers 1 and 4 played last, the choice is among 0, 2, 3 and 5.
  for (int i = 0; i < int(_layers.size()); ++i)
    if (std::ranges::find(_lastPlayed, i) == _lastPlayed.end()) candidates.push_back(i);
  for (; _playing < count && !candidates.empty(); ++_playing) {
    const auto next = candidates.begin() + chance.Int(0, int(candidates.size()));
    _animator->SetBool(_layers[size_t(*next)], true);
    // Taking the layer out keeps both sparks of a round apart.
    candidates.erase(next);
  }
  // Emptied only after the choice, so that the sparks of this round can fill it as they end.
  _lastPlayed.clear();
}
void PlayButtonSuperBallAnimatorController::OnElectricAnimationClipEnd(int layerIndex) {
  // The index comes from the clip, so one outside the list is ignored.
  if (layerIndex < 0 || layerIndex >= int(_layers.size())) return;
  _lastPlayed.push_back(layerIndex);
  _animator->SetBool(_layers[size_t(layerIndex)], false);
  // The last spark to end clears all flags and lets the next round begin.
  if (--_playing <= 0) Reset();
}
}  // namespace game
