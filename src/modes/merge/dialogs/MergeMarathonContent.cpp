#include "modes/merge/dialogs/MergeMarathonContent.h"

#include "engine/scene/ComponentClass.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/dialogs/MergeMarathonEntry.h"
#include "ui/scroll/HorizontalDefaultScrollContent.h"
#include "ui/scroll/HorizontalScrollableArea.h"

namespace game {
COMPONENT(MergeMarathonContent);

void MergeMarathonContent::Initialize() {
  const auto& event = MergeEventService::Instance();
  const int count = event.CurrentEventData()->StepCount();
  for (int level = 1; level <= count; ++level) {
    auto& entry = Instantiate<MergeMarathonEntry>("Dialogs/Merge/MergeMarathonEntry", &_scrollContent->Object());
    entry.Initialize(level, level <= event.CurrentStage());
    _scrollContent->AddChild(entry.Frame());
    _entries.push_back(&entry);
    if (level < count)
      _scrollContent->AddChild(
          Instantiate<RectFrame>("Dialogs/Merge/MergeMarathonEntrySeparator", &_scrollContent->Object()));
  }
  ShowCurrentStep();
}
void MergeMarathonContent::ShowCurrentStep() {
  const int step = std::max(MergeEventService::Instance().CurrentStage(), 1);
  _scrollableArea->ScrollContentToPositionImmediate(PositionOf(step));
}
void MergeMarathonContent::ShowProgress() {
  for (size_t i = 0; i < _entries.size(); ++i)
    _entries[i]->ShowState(std::cmp_less(i, MergeEventService::Instance().CurrentStage()));
}
void MergeMarathonContent::ResizeContent(float width) {
  BoxCollider& window = _scrollableArea->Window();
  window.SetSize({width, window.Size().y, 0});
  if (!_entries.empty()) ShowCurrentStep();
}

MergeMarathonEntry& MergeMarathonContent::Step(int level) const {
  return *_entries.at(size_t(level - 1));
}
float MergeMarathonContent::Width() const {
  return _scrollableArea->Window().Size().x;
}
float MergeMarathonContent::PositionOf(int level) const {
  const MergeMarathonEntry& entry = Step(level);
  return -Width() / 2 - entry.Object().LocalPosition().x + entry.Frame().Size().x / 2;
}
bool MergeMarathonContent::IsSeen(int level) const {
  const MergeMarathonEntry& entry = Step(level);
  const float place = entry.Object().LocalPosition().x + _scrollContent->Object().LocalPosition().x;
  return std::abs(place) + 0.48f * entry.Frame().Size().x <= Width() / 2;
}

// The step before it stays in sight, too.
Routine MergeMarathonContent::ScrollTo(int level) {
  constexpr float wholeRoad = 4, shortest = 1;
  const float from = _scrollContent->Object().LocalPosition().x, to = PositionOf(std::max(level - 1, 1));
  const float seconds = std::max(std::abs(from - to) / _scrollContent->GetHeight() * wholeRoad, shortest);
  _scrollableArea->ScrollContentWithTween(to, seconds);
  co_await Seconds(seconds);
}
Routine MergeMarathonContent::ScrollToEnd() {
  constexpr float seconds = 1;
  _scrollableArea->ScrollContentToSide(seconds, true);
  co_await Seconds(seconds);
}
}  // namespace game
