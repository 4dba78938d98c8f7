/*
 * Shows one checkpoint of the tower with its crate, its claim button and a tooltip of its rewards.
 * The owner drives it: it sets the claim state, gets the tap through the callback given to
 * Initialize, and starts the claim animation after a successful claim. The platform keeps its
 * state for display and does not claim anything by itself.
 */
#include "events/jetpackride/JetpackRidePlatform.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/rewards/RewardBurst.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "player/RewardUtils.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(JetpackRidePlatform);

void JetpackRidePlatform::Initialize(int index, int target, const std::vector<RewardData>& rewards,
                                     InteractableObject& mask, Callback<> onClaim) {
  _rewards = RewardUtils::AggregateRewardDataList(rewards);
  _name->SetText(fmt::format("{} {}", FastLocalize::Get("jetpack_ride_platform"), index + 1));
  _targetText->SetText(std::to_string(target));
  // The sticker has room for one reward, the first after merging; the tooltip lists them all.
  // Without rewards it is left untouched.
  if (!_rewards.empty()) _sticker->SetRewardData(_rewards.front());
  for (ActionButton* button : {_infoButton.Get(), _claimButton.Get()}) button->SetTargetMask(&mask);
  _infoButton->AssignAction({this, [this] { ShowRewardInfo(false); }});
  _claimButton->AssignAction(std::move(onClaim));
}

void JetpackRidePlatform::SetClaimState(ClaimState state, bool isAnimated) {
  // Repeated calls are expected, as the pipe's reports can name the same checkpoint at several
  // steps. They must not replay the sound and particles.
  if (state == _state) return;
  _state = state;
  const bool isWaiting = state == ClaimState::WaitingForClaim;
  SceneObject& button = _claimButton->Object();
  _reached->SetActive(state != ClaimState::NotReached);
  _infoButton->Object().SetActive(state != ClaimState::Claimed);
  // A shrinking tween that is still running would switch the button off when it completes, even
  // after a newer state has shown it.
  _button.Kill();
  // For building the tower: everything jumps to its final look, with no sound.
  if (!isAnimated) {
    button.SetActive(isWaiting);
    _crate->SetActive(state != ClaimState::Claimed);
    return;
  }
  constexpr float seconds = 0.25f;
  if (isWaiting) {
    button.SetActive(true);
    button.SetLocalScale(0);
    _button = Tween::ScaleTo(button, 1, seconds).SetEase(Ease::OutBack);
    _claimEnableParticle->Play();
    AudioService::Instance().Play(AudioTag::Jetpack_Ride_Checkpoint);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
  } else {
    // The button stays active while it shrinks. `_state` has changed already, so the owner can
    // tell a second tap by it. The crate is not hidden here, because PlayClaimAnimation still
    // needs it.
    _button = Tween::ScaleTo(button, 0, seconds).SetEase(Ease::InBack).OnComplete({&button, [&button] {
      button.SetActive(false);
    }});
    AudioService::Instance().Play(AudioTag::Jetpack_Ride_Claim);
  }
}
// Takes the rewards by value, since the coroutine can outlive the caller's list.
Routine JetpackRidePlatform::PlayClaimAnimation(std::vector<RewardData> rewards) {
  _animator->Play("CrateJumpAndExplode");
  co_await RewardBurst::Play(std::move(rewards), &Object(), _crateExplodeParticle);
}

void JetpackRidePlatform::ShowRewardInfo(bool isAutomatic) {
  // A tooltip without rewards would be empty, so neither a tap nor the automatic call opens one.
  if (_rewards.empty()) return;
  constexpr float aboveButton = 0.45f, windowWidth = 7.9f;
  const auto reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition(
      Vec2(0), {windowWidth, CameraService::Instance().ScreenHeight()}, Direction::Up, TooltipRepositionMode::Shift, 0);
  auto& tooltip =
      RewardTooltip::InitializeRewardTooltip({.SourceInteractable = _infoButton.Get(),
                                              .Parent = &Object(),
                                              .TargetPoint = _infoButton->Object().Position() + Vec3(0, aboveButton, 0),
                                              .DefaultDirection = Direction::Up,
                                              .Reposition = reposition,
                                              .IsMasked = true},
                                             _rewards);
  tooltip.SetSorting(SortingLayer::Dialog, 121);
  // The automatic tooltip differs from a tapped one just in how long it takes to appear.
  if (isAutomatic) tooltip.SetAppearDuration(GenericTooltipDisplay::AutomaticOpeningTooltipAppearDuration);
  tooltip.Show(true);
}
}  // namespace game
