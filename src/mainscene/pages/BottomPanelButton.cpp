#include "mainscene/pages/BottomPanelButton.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/HomePageEntry.h"
#include "ui/IndicatorView.h"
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

void BottomPanelButton::Initialize(const HomePageEntry& page) {
  _pageIndex = page.At;
  _mark = page.Mark;
  _icon->SetSprite(Resources::Instance().Load<Sprite>(page.Icon));
  for (const auto& label : {_activeLabel, _passiveLabel}) label->SetText(FastLocalize::Get(page.Term));

  _actionButton->SetShouldBlockPageSwiping(true);
  const auto isLocked = MainSceneStateService::LockCheck(&MainSceneStateService::PageLock);
  _actionButton->AssignLockCheck([isLocked, isFree = page.IsFree] { return isLocked() && !(isFree && isFree()); });
  _actionButton->AssignAction(
      {this, [this, press = page.Press] { press ? press() : MainSceneUI::Instance().ChangePage(_pageIndex, true); }});
  UpdateMark();
}
void BottomPanelButton::UpdateMark() {
  _indicator->SetIndicatorState(_mark ? _mark() : IndicatorData::Off());
}
void BottomPanelButton::SetWidths(float active, float passive) {
  constexpr float gap = 0.05f, tabRim = 0.25f;
  _collider->SetSize({passive - gap, _collider->Size().y, 0});
  for (const auto& [label, width] : {std::pair(_activeLabel, active - tabRim), std::pair(_passiveLabel, passive)}) {
    auto& frame = *label->Object().Get<RectFrame>();
    frame.SetSize({width - gap, frame.Size().y});
  }
}

void BottomPanelButton::EnableButton(bool state, bool animated) {
  if (state == _isEnabled && animated) return;
  _isEnabled = state;
  _activeLabel->Object().SetActive(state);
  _passiveLabel->Object().SetActive(!state);
  const Pose& pose = state ? Active : Passive;
  constexpr float overshoot = 5;
  _change.Kill();
  _change = Sequence::Create(this)
                .Append(Tween::MoveLocalTo(_icon->Object(), Axis::Y, pose.Height, pose.Duration).SetEase(Ease::OutBack))
                .Join(Tween::ScaleTo(_icon->Object(), pose.Scale, pose.Duration).SetEase(Ease::OutBack, overshoot));
  if (!animated) _change.Complete();
}
}  // namespace game
