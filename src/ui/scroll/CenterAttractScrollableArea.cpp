/*
 * Brings a row of entries to rest with one of them on the attraction point, and marks that entry
 * in a row of dots. StartScroll notes the entry, place and time of the touch, from which EndScroll
 * tells a quick swipe from a slow drag. ScrollToEntry then slides the content and updates the
 * dots. The automatic variant calls the same method on a timer, and shares _nextStep with the
 * swipes, so it goes on in the direction of the last one.
 */
#include "ui/scroll/CenterAttractScrollableArea.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "ui/scroll/HorizontalDefaultScrollContent.h"

namespace game {
COMPONENT(CenterAttractScrollableArea);
COMPONENT(AutoScrollCenterAttractScrollableArea);

void CenterAttractScrollableArea::Created() {
  HorizontalScrollableArea::Created();
  // The content must be a HorizontalDefaultScrollContent; with another kind the cast throws.
  auto& row = dynamic_cast<HorizontalDefaultScrollContent&>(*_content);
  _entryAdded = row.OnEntryAdded.Subscribe({this, [this] { UpdatePageIndicators(0); }});
  UpdatePageIndicators(0);
}

// Where the content stands when that entry is on the attraction point.
float CenterAttractScrollableArea::PositionOf(int index) const {
  const float point = _attractionPoint->LocalPosition().x;
  // With the point at 0 and an entry at 3, the content has to stand at -3. An index outside the
  // row puts the content's own origin on the point.
  return index < 0 || index >= EntryCount() ? point : point - _content->EntryPosition(index).x;
}
int CenterAttractScrollableArea::GetClosestEntryIndexToAttractionPoint() const {
  int closest = 0;
  // Of two entries equally near, the one with the lower index wins. An empty row gives 0, so
  // callers check the count themselves.
  for (int i = 1; i < EntryCount(); ++i)
    if (std::abs(PositionOf(i) - Position()) < std::abs(PositionOf(closest) - Position())) closest = i;
  return closest;
}

void CenterAttractScrollableArea::StartScroll(Vec2 touchPosition) {
  if (EntryCount() < 2) return;
  HorizontalScrollableArea::StartScroll(touchPosition);
  _touchedEntry = GetClosestEntryIndexToAttractionPoint();
  _touchStart = touchPosition.x;
  _touchStartTime = Clock::Instance().GameTime();
}
void CenterAttractScrollableArea::Scroll(Vec2 touchPosition) {
  if (EntryCount() > 1) HorizontalScrollableArea::Scroll(touchPosition);
}
void CenterAttractScrollableArea::EndScroll(Vec2 touchPosition, bool hasScrolled) {
  if (EntryCount() < 2) return;
  constexpr double velocityThreshold = 5;  // in units of the world for each second
  const float way = touchPosition.x - _touchStart;
  const double seconds = Clock::Instance().GameTime() - _touchStartTime;
  int next = GetClosestEntryIndexToAttractionPoint();
  // Multiplying instead of dividing also works when no time has passed. A touch of 0.2 seconds
  // must cover more than 1 unit to count as a swipe.
  if (hasScrolled && std::abs(way) > velocityThreshold * seconds) {
    _nextStep = way < 0 ? 1 : -1;
    // Counted from the entry at the start of the touch, so a swipe moves one entry however far the
    // content was dragged. To the left from entry 2 leads to 3, and at the ends the clamp holds
    // it.
    next = std::clamp(_touchedEntry + _nextStep, 0, EntryCount() - 1);
  }
  ScrollToEntry(next);
}

void CenterAttractScrollableArea::ScrollToEntry(int index) {
  SlideTo(PositionOf(index), _elasticityDuration);
  UpdatePageIndicators(index);
}
void CenterAttractScrollableArea::ScrollContentToStart() {
  if (EntryCount() == 0) return;
  Jump(PositionOf(0));
  UpdatePageIndicators(0);
}

void CenterAttractScrollableArea::UpdatePageIndicators(int selectedIndex) {
  const size_t count = EntryCount() > 1 ? size_t(EntryCount()) : 0;  // a single entry needs no dots
  // Dots are created once and used again by later calls.
  while (_pageIndicators.size() < count) {
    SceneObject& dot = SceneObject::Create("PageIndicator", _bubbleIndexIndicator.Get());
    dot.SetLocalScale(_bubbleScale);
    _pageIndicators.push_back(&dot.Add<SpriteRenderer>());
  }
  for (size_t i = 0; i < count; ++i) {
    SpriteRenderer& dot = *_pageIndicators[i];
    dot.SetSprite(int(i) == selectedIndex ? _selectedIndexSprite : _normalIndexSprite);
    dot.SetLayer(_sortingLayer);
    dot.SetOrder(_sortingOrder + 10);
    // Centres the row of dots: three of them stand at -1, 0 and 1 times the spacing, four at -1.5
    // to 1.5.
    dot.Object().SetLocalPosition({_bubbleSpacing * (float(i) - float(count - 1) / 2), 0, 0});
  }
}

void AutoScrollCenterAttractScrollableArea::Enabled() {
  CenterAttractScrollableArea::Enabled();
  if (_playOnAwake) EnableAutoScroll();
}
void AutoScrollCenterAttractScrollableArea::EnableAutoScroll() {
  _playOnAwake = true;
  // A second routine would move the content twice as often.
  if (!_scrollingOn.IsRunning()) _scrollingOn = Start(ScrollOn());
}
void AutoScrollCenterAttractScrollableArea::Scroll(Vec2 touchPosition) {
  CenterAttractScrollableArea::Scroll(touchPosition);
  // A touch that has not become a scroll leaves the timer running.
  if (ScrollStarted()) _scrollingOn.Stop();
}
void AutoScrollCenterAttractScrollableArea::EndScroll(Vec2 touchPosition, bool hasScrolled) {
  CenterAttractScrollableArea::EndScroll(touchPosition, hasScrolled);
  EnableAutoScroll();
}
Routine AutoScrollCenterAttractScrollableArea::ScrollOn() {
  while (true) {
    co_await Seconds(4);
    if (EntryCount() < 2) continue;
    const int entry = GetClosestEntryIndexToAttractionPoint();
    // Turns round at the ends: three entries are visited as 0, 1, 2, 1, 0. With at least two
    // entries, the two conditions cannot both hold.
    if (entry == 0) _nextStep = 1;
    if (entry == EntryCount() - 1) _nextStep = -1;
    ScrollToEntry(entry + _nextStep);
  }
}
}  // namespace game
