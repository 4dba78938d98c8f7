/*
 * Runs the setup steps that derived banners supply, in a fixed order, and then fits the strips to
 * the screen.
 */
#include "events/EventProgressViewBanner.h"

#include "engine/drawing/SpriteRenderer.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
void EventProgressViewBanner::Initialize() {
  SetEventVisuals();
  InitializeTimer();
  InitializeOnIconClicked();
  Resize();
}
DialogTimer& EventProgressViewBanner::Timer() const {
  return *_timer;
}
ActionButton& EventProgressViewBanner::IconButton() const {
  return *_iconButton;
}

// Dividing by the holder's scale gives the width in its local units. With a screen width of 10 and
// a scale of 2, the strips are 5 wide, the icon area starts at -2.5 and the frame is 1.1 wide.
void EventProgressViewBanner::Resize() {
  constexpr float frameShare = 0.22f, frameEdge = 0.1f;
  const float width = CameraService::Instance().ScreenWidth() / _holder->LocalScale().x, frame = frameShare * width;
  for (const auto& strip : {_stripes, _background}) strip->SetSize({width, strip->Size().y});
  _iconFrame->SetSize({frame, _iconFrame->Size().y});
  _iconArea->SetLocalPosition({-width / 2, 0, 0});
  _iconFrame->Object().SetLocalPosition({frame / 2, _iconFrame->Object().LocalPosition().y, 0});
  _iconHolder->SetLocalPosition({(frame - frameEdge) / 2, 0, 0});
}
}  // namespace game
