#pragma once
#include "engine/core/Routine.h"
#include "engine/drawing/SpriteRenderer.h"
#include "ui/scroll/HorizontalScrollableArea.h"

namespace game {
// A carousel: when the finger lets go, the row comes to rest with one entry on the attraction point. A flick goes one
// entry further. Dots below tell which entry it is. It needs a HorizontalDefaultScrollContent.
class CenterAttractScrollableArea : public HorizontalScrollableArea {
 public:
  void Created() override;
  void Scroll(Vec2 touchPosition) override;
  void ScrollContentToStart() override;
  void ScrollToEntry(int index);
  int GetClosestEntryIndexToAttractionPoint() const;

 protected:
  // The first and the last entry stand on the attraction point.
  float LowEnd() const override { return PositionOf(EntryCount() - 1); }
  float HighEnd() const override { return PositionOf(0); }
  void StartScroll(Vec2 touchPosition) override;
  void EndScroll(Vec2 touchPosition, bool hasScrolled) override;

  int EntryCount() const { return _content->EntryCount(); }
  int _nextStep = 1;  // where it goes by itself: 1 to the following entry, -1 back

 private:
  float PositionOf(int index) const;
  void UpdatePageIndicators(int selectedIndex);

  Ref<SceneObject> _attractionPoint;  // has the same parent as the content
  Ref<SceneObject> _bubbleIndexIndicator;
  std::shared_ptr<Sprite> _selectedIndexSprite, _normalIndexSprite;
  float _bubbleSpacing = 0.4f;
  Vec3 _bubbleScale{1};

  std::vector<Ref<SpriteRenderer>> _pageIndicators;
  int _touchedEntry = 0;
  float _touchStart = 0;
  double _touchStartTime = 0;
  Subscription _entryAdded;
  FIELDS(HorizontalScrollableArea, _attractionPoint, _bubbleIndexIndicator, _selectedIndexSprite, _normalIndexSprite,
         _bubbleSpacing, _bubbleScale)
};

// A carousel that moves on by itself every few seconds, to the end and back, as long as nobody touches it.
class AutoScrollCenterAttractScrollableArea : public CenterAttractScrollableArea {
 public:
  void Enabled() override;
  void Scroll(Vec2 touchPosition) override;
  void EnableAutoScroll();

 protected:
  void EndScroll(Vec2 touchPosition, bool hasScrolled) override;

 private:
  Routine ScrollOn();
  bool _playOnAwake = true;
  RoutineHandle _scrollingOn;
  FIELDS(CenterAttractScrollableArea, _playOnAwake)
};
}  // namespace game
