#include "mainscene/MainSceneSwipePageChangeController.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "system/CameraService.h"
#include "ui/tooltips/TooltipInputDetectionService.h"

namespace game {
namespace {
constexpr float MinThrowForce = 0.2f, ThrowForceMultiplier = 0.6f;
constexpr float PageSwipeStartThreshold = 0.05f, PageSwipeSuccessThreshold = 0.5f;  // of the screen's width

float BeforeCamera(Vec3 position) {
  return position.x - CameraService::Instance().CameraX();
}
}  // namespace

void MainSceneSwipePageChangeController::OnTouchStarted(Vec3 position) {
  ResetSwipe();
  _isTouching = true;
  _startX = _lastX = BeforeCamera(position);
  _startY = position.y;
}
// On a usual screen the pages wait for twice as long a way as a list does, so a slow finger moves them in the same
// directions.
bool MainSceneSwipePageChangeController::GoesAcross(Vec3 position) const {
  return _isTouching && std::abs(BeforeCamera(position) - _startX) > 2 * std::abs(position.y - _startY);
}

void MainSceneSwipePageChangeController::OnTouchMoved(Vec3 position) {
  if (!_isTouching) return;
  const auto& clock = Clock::Instance();
  const float x = BeforeCamera(position), difference = x - _lastX;
  const float speed = difference / (std::max(clock.FrameTime(), 0.001f) * 60);
  if (!_hasStarted) _lastDifferences.fill(speed);  // on a slow phone a quick swipe has no other frame
  _lastDifferences[size_t(clock.FrameNumber()) % 2] = speed;
  _lastX = x;
  auto& ui = MainSceneUI::Instance();
  if (!_hasStarted) {
    if (std::abs(x - _startX) <= PageSwipeStartThreshold * CameraService::Instance().ScreenWidth()) return;
    ui.TryStopPageTransition();
    _hasStarted = true;
    TooltipInputDetectionService::Instance().CloseTooltip();
  }
  ui.DragPages(difference);
}

void MainSceneSwipePageChangeController::OnTouchEnded(Vec3 position) {
  if (!_hasStarted) return ResetSwipe();
  const float force = (_lastDifferences[0] + _lastDifferences[1]) / 2 * ThrowForceMultiplier;
  const float distance = (BeforeCamera(position) - _startX) / CameraService::Instance().ScreenWidth();
  int target = MainSceneUI::Instance().Pages().CurrentPageIndex();
  if (force >= MinThrowForce || distance >= PageSwipeSuccessThreshold)
    --target;
  else if (force <= -MinThrowForce || distance <= -PageSwipeSuccessThreshold)
    ++target;
  CancelSwipe(target);
}

void MainSceneSwipePageChangeController::CancelSwipe(int pageIndex) {
  const bool hadStarted = _hasStarted;
  ResetSwipe();
  if (hadStarted) MainSceneUI::Instance().ChangePageBySwipe(pageIndex);
}
}  // namespace game
