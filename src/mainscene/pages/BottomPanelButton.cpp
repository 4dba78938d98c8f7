#include "mainscene/pages/BottomPanelButton.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(BottomPanelButton);

namespace {
// How the picture stands on the bar.
struct Pose {
  float Height, Scale, Duration;
};
constexpr Pose Active{1.36f, 1.03f, 0.26666668f}, Passive{1.02f, 0.81f, 0.13333334f};
}  // namespace

void BottomPanelButton::Initialize() {
  _actionButton->SetShouldBlockPageSwiping(true);
  _actionButton->AssignLockCheck(MainSceneStateService::LockCheck(&MainSceneStateService::PageLock));
  _actionButton->AssignAction({this, [this] { MainSceneUI::Instance().ChangePage(_pageIndex, true); }});
}
void BottomPanelButton::SetWidth(float width) {
  _collider->SetSize({width, _collider->Size().y, 0});
}

void BottomPanelButton::EnableButton(bool state, bool animated) {
  if (state == _isEnabled && animated) return;
  _isEnabled = state;
  _activeLabel->SetActive(state);
  _passiveLabel->SetActive(!state);
  const Pose& pose = state ? Active : Passive;
  constexpr float overshoot = 5;
  _change.Kill();
  _change = Sequence::Create(this)
                .Append(Tween::MoveLocalTo(*_icon, Axis::Y, pose.Height, pose.Duration).SetEase(Ease::OutBack))
                .Join(Tween::ScaleTo(*_icon, pose.Scale, pose.Duration).SetEase(Ease::OutBack, overshoot));
  if (!animated) _change.Complete();
}
}  // namespace game
