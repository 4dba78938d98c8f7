/*
 * Shows the player's picture with its badge, keeps it in step with ProfileService, and marks it
 * when there is news. Initialize() creates the view and subscribes to two events: one redraws the
 * picture, the other the indicator. PlayHitAnimation() is independent of these and only plays
 * effects on the panel.
 */
#include "mainscene/toparea/ProfilePanel.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneStateService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/IndicatorView.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ProfilePanel);

void ProfilePanel::Initialize() {
  auto& profile = ProfileService::Instance();
  const auto& look = profile.PlayerProfileViewModel();
  // The view is made before the subscription below, whose handler uses _activeProfileView.
  // ActiveProfileView() likewise may only be called after this point.
  _activeProfileView = &ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, *_profileViewContainer);
  _activeProfileView->SetSortingData({SortingLayer::UI, 20});
  _modelChanged = profile.OnModelChange.Subscribe(
      {this, [this](const ProfileViewModel& changed) { _activeProfileView->Show(changed); }});
  // Sets the first state directly; from then on the event asks for it again. The handler gets no
  // value and reads the current answer from the service.
  UpdateIndicator();
  _newsChanged = profile.OnIndicatorUpdateNeeded.Subscribe({this, [this] { UpdateIndicator(); }});
  _profileButton->AssignAction([] { ProfileService::Instance().ProfilePanelClicked(); });
  _profileButton->AssignLockCheck(MainSceneStateService::LockCheck(&MainSceneStateService::ProfileButtonLock));
}

ProfileView& ProfilePanel::ActiveProfileView() const {
  return *_activeProfileView;
}

void ProfilePanel::UpdateIndicator() {
  const bool isNew = ProfileService::Instance().ShouldShowPanelIndicator();
  _indicator->SetIndicatorState(isNew ? IndicatorData::RedExclamation() : IndicatorData::Off());
}

void ProfilePanel::PlayHitAnimation() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
  AudioService::Instance().Play(AudioTag::MilestoneReward_Frame_Hit);
  _hitParticle->Play();
  // A hit may come while the last one still plays. The old sequence is stopped and the scale set
  // back to 1, so that two sequences do not pull at the same scale and the new one starts from
  // rest.
  _hitSequence.Kill();
  Object().SetLocalScale(1);
  const auto scale = [this](Vec3 to, float seconds) {
    return Tween::ScaleTo(Object(), to, seconds).SetEase(Ease::InOutSine);
  };
  // The picture is squashed, more in height (0.864) than in width (0.952), swings to 1.015, back
  // to 0.99, and settles at exactly 1. The four steps take 0.096 + 0.112 + 0.112 + 0.096 = 0.416
  // seconds.
  _hitSequence = Sequence::Create(this)
                     .Append(scale({0.952f, 0.864f, 1}, 0.096f))
                     .Append(scale({1.015f, 1.015f, 1}, 0.112f))
                     .Append(scale({0.99f, 0.99f, 1}, 0.112f))
                     .Append(scale(Vec3(1), 0.096f));
}
}  // namespace game
