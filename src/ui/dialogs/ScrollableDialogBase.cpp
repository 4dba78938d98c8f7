/*
 * Lets the player leaf through pages in an endless circle with only three views, which lie side by
 * side in a sliding container. `_targetViewOffset` counts pages from the first one shown and is
 * not wrapped, so the container moves on in one direction while PageAt finds the real page.
 * Buttons and swipes change that offset, and PlaceViews refills a view when it gets a new place.
 */
#include "ui/dialogs/ScrollableDialogBase.h"

#include <cmath>

#include "engine/scene/SceneObject.h"
#include "system/CameraService.h"

namespace game {
// The remainder from 0 to `count` - 1, also for a negative value.
static int Wrapped(int value, int count) {
  // In C++ -1 % 5 is -1; adding 5 and taking the remainder again gives 4.
  return (value % count + count) % count;
}
int ScrollableDialogBase::PageAt(int offset) const {
  return Wrapped(_viewIndex + offset, ViewCount());
}

void ScrollableDialogBase::Initialize(int viewIndex) {
  Assert(ViewCount() > 0, "a dialog of pages needs one");
  _viewIndex = viewIndex;
  const float screenWidth = CameraService::Instance().ScreenWidth();
  // The near edge of a neighbour lies 0.7 screen widths from the middle, beyond the screen's edge
  // at 0.5. For a screen 10 wide and a view 6 wide, the distance is 7 + 3 = 10.
  _distanceBetweenViews = 0.7f * screenWidth + 0.5f * _scrollableDialogViewProtoform->Size().x;
  for (View& view : _views) {
    view = {&Instantiate(*_scrollableDialogViewProtoform, _scrollableDialogAreaContainer.Get()), {}};
    view.Frame->Object().SetActive(true);
  }
  PlaceViews(0);
  UpdateIndexText();

  _leftButton->AssignAction({this, [this] { ChangeView(-1); }});
  _rightButton->AssignAction({this, [this] { ChangeView(1); }});
  _scrollableDialogArea->SetSwipeThreshold(0.3f * screenWidth);
  _scrollableDialogArea->OnSwipe = {this, [this](float amount) {
    // Decided once per swipe: one that begins during a slide does not drag the pages, even after
    // the slide has ended.
    if (!_followsFinger) _followsFinger = !_moveSequence.IsActive();
    if (*_followsFinger) PlaceViews(amount - _distanceBetweenViews * float(_targetViewOffset));
  }};
  _scrollableDialogArea->OnSwipeEnded = {this, [this](int step) {
    _followsFinger.reset();
    // Without a step, the pages slide back to where they were.
    step ? ChangeView(step) : SlideToTarget();
  }};
}

void ScrollableDialogBase::UpdateIndexText() {
  _indexText->SetText(std::to_string(PageAt(_targetViewOffset) + 1) + "/" + std::to_string(ViewCount()));
}
void ScrollableDialogBase::ChangeView(int step) {
  _targetViewOffset += step;
  UpdateIndexText();
  SlideToTarget();
  // Called at once, while the pages still slide. With 5 pages, a step of -1 from page 0 reports 4
  // and 0.
  OnViewChanged(PageAt(_targetViewOffset), PageAt(_targetViewOffset - step));
}

void ScrollableDialogBase::SlideToTarget() {
  _moveSequence.Kill();
  const float target = -_distanceBetweenViews * float(_targetViewOffset);
  const float x = _scrollableDialogAreaContainer->LocalPosition().x;
  const float pages = std::abs(target - x) / _distanceBetweenViews;
  if (pages < 1e-5f) return;
  constexpr float totalSwipeDuration = 0.52f;  // of one page
  // Starts from the present place, so quick presses add up. One page takes 0.52 seconds, two take
  // about 0.9 instead of 1.04.
  _moveSequence = Tween::To(this, [this] { return _scrollableDialogAreaContainer->LocalPosition().x; },
                            [this](float now) { PlaceViews(now); }, target, std::pow(pages, 0.8f) * totalSwipeDuration);
}

// Whichever page is in the middle has a view on each side.
void ScrollableDialogBase::PlaceViews(float containerX) {
  Vec3 place = _scrollableDialogAreaContainer->LocalPosition();
  place.x = containerX;
  _scrollableDialogAreaContainer->SetLocalPosition(place);
  const int middle = int(std::lround(-containerX / _distanceBetweenViews));
  for (int offset = middle - 1; offset <= middle + 1; ++offset) {
    // Three neighbouring offsets always fall on different views. Going from offsets 0, 1, 2 to 1,
    // 2, 3 moves only view 0, from offset 0 to 3; the others keep their data.
    View& view = _views[size_t(Wrapped(offset, 3))];
    if (view.Offset == offset) continue;
    view.Offset = offset;
    Vec3 at = view.Frame->Object().LocalPosition();
    at.x = _distanceBetweenViews * float(offset);
    view.Frame->Object().SetLocalPosition(at);
    SetViewData(view.Frame->Object(), PageAt(offset));
  }
}

void ScrollableDialogBase::Close(bool animate) {
  DialogBase::Close(animate);
  _moveSequence.Kill();
}
}  // namespace game
