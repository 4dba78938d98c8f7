/*
 * Builds one row for each reward and scrolls the list. Show adds rows and removes none, so it is
 * meant for one call, and ShowWhole needs at least one row from it.
 */
#include "mainscene/rewards/RewardRoad.h"

#include <algorithm>

#include "engine/core/Routines.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/rewards/MarathonDialogRewardEntry.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(RewardRoad);

void RewardRoad::Show(const std::vector<RewardData>& rewards, int claimedCount) {
  const int last = int(rewards.size()) - 1;
  // Rows are added from the top, so the last reward comes first and row 0 is the greatest.
  for (int step = last; step >= 0; --step) {
    auto& entry = Instantiate<MarathonDialogRewardEntry>(step == last ? _lastEntry : _entry, &_rows->Object());
    entry.Initialize(step + 1, rewards[size_t(step)], step < claimedCount, step == last, *_area);
    _rows->AddChild(*entry.Object().Get<RectFrame>());
  }
  _area->FitHeight(_around);
  // With five rewards and two claimed, this is row 4 - 2 = 2, which holds the third reward. If all
  // are claimed, it stays at row 0.
  if (last >= 0)
    _area->ScrollContentToPositionImmediate(-_rows->EntryPosition(last - std::clamp(claimedCount, 0, last)).y);
}

Routine RewardRoad::ShowWhole() {
  constexpr float secondsPerUnit = 0.056f, pause = 0.4f;
  const int first = _rows->EntryCount() - 1;
  const float seconds = secondsPerUnit * std::abs(_rows->EntryPosition(first).y - _rows->EntryPosition(0).y);
  _area->ScrollContentToBottom();
  co_await Seconds(pause);
  _area->ScrollContentToSide(seconds, true, {}, Ease::InOutSine);
  co_await Seconds(seconds);
}
}  // namespace game
