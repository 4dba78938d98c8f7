/*
 * Shows the player's picture in a newly won frame and flies it to the profile panel, where it
 * destroys itself. Initialize has to come first: it puts in place the view that SetSortingOrder
 * looks up, and keeps the id that Equip and Destroyed read. Equip passes a test that turns true
 * once this object is gone, so the landing of Fly also meets that condition.
 */
#include "social/milestones/FrameCollectAnimation.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "mainscene/toparea/ProfilePanel.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"

namespace game {
COMPONENT(FrameCollectAnimation);

void FrameCollectAnimation::Initialize(int frameId) {
  _frameId = frameId;
  // A copy, so the new frame appears here while the player's own model stays as it is.
  ProfileViewModel look = ProfileService::Instance().PlayerProfileViewModel();
  look.FrameId = frameId;
  ProfileAssetProvider::Instance().GetBigProfileViewWithoutBadge(look, Object());
}
void FrameCollectAnimation::SetSortingOrder(int order) {
  Object().GetInTree<ProfileView>()->SetSortingData({SortingLayer::Dialog, order});
}
void FrameCollectAnimation::Equip() {
  ProfileService::Instance().SetFrame(_frameId, true, [flying = Ref(this)] { return !flying; }, true);
}

Sequence FrameCollectAnimation::Fly() {
  constexpr float secondsPerUnit = 0.0375f;
  auto& profile = MainSceneUI::Instance().TopPanel().Profile();
  const Vec3 target = profile.Object().Position();
  const Vec3 from(Vec2(Object().Position()), target.z);  // dialogs stand nearer to the camera
  Object().SetPosition(from);
  const auto path = BezierUtils::CalculateCubicBezierPath(from, from + Vec3(0.25f, 3, 0), target, 25);
  // The time grows with the way: a path 10 units long takes 10 * 0.0375 = 0.375 seconds.
  const float seconds = BezierUtils::CalculateLength(path) * secondsPerUnit;
  // The panel is held by a Ref because it may vanish during the flight; the picture is destroyed
  // all the same.
  const auto land = [this, profile = Ref(&profile)] {
    if (profile) profile->PlayHitAnimation();
    Object().Destroy();
  };
  return Sequence::Create(this)
      .Append(Tween::Follow(Object(), path, seconds).SetEase(Ease::InOutSine))
      .Join(Tween::ScaleTo(Object(), 0.43f, seconds).SetEase(Ease::InOutSine))
      .OnKill({this, land});
}
// From now on a new frame that the player does not wear is marked as new, even if the home screen closes in mid-flight.
void FrameCollectAnimation::Destroyed() {
  // The dialog has this component even without a new frame. The id is then still 0, and no delayed
  // frame may be cleared.
  if (_frameId == 0) return;
  if (auto* profile = ProfileService::Find()) profile->ClearDelayedFrame();
}
}  // namespace game
