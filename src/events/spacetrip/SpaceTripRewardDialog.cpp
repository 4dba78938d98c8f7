#include "events/spacetrip/SpaceTripRewardDialog.h"

#include <cmath>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "mainscene/rewards/MarathonDialogRewardEntry.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(SpaceTripRewardDialog);

void SpaceTripRewardDialog::Open(bool forTutorial) {
  auto& dialog = DialogService::Instance().CreateDialog<SpaceTripRewardDialog>(
      "Dialogs/SpaceTrip/RewardPopUp/SpaceTripRewardDialog");
  dialog.Initialize(forTutorial);
  dialog.Show(true, true);
}
void SpaceTripRewardDialog::Initialize(bool forTutorial) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  CreateEntries();
  if (forTutorial) Start(ShowWholeRoad());
}
void SpaceTripRewardDialog::CreateEntries() {
  const auto& event = SpaceTripEventService::Instance();
  const std::string folder = "Dialogs/SpaceTrip/RewardPopUp/SpaceTripRewardDisplayEntry";
  const int last = event.TotalStepCount() - 1;
  for (int step = last; step >= 0; --step) {
    auto& entry =
        Instantiate<MarathonDialogRewardEntry>(folder + (step == last ? "Gold" : ""), &_scrollContent->Object());
    entry.Initialize(step + 1, event.GetStepReward(step), step < event.LastClaimedStep(), step == last,
                     *_scrollableArea);
    _scrollContent->AddChild(*entry.Object().Get<RectFrame>());
  }
  const int current = std::min(event.LastClaimedStep(), last);
  if (last >= 0) _scrollableArea->ScrollContentToPositionImmediate(-_scrollContent->EntryPosition(last - current).y);
}
// From the first reward up to the greatest one.
Routine SpaceTripRewardDialog::ShowWholeRoad() {
  constexpr float secondsPerUnit = 0.065f, pause = 0.4f;
  const int first = _scrollContent->EntryCount() - 1;
  const float way = std::abs(_scrollContent->EntryPosition(first).y - _scrollContent->EntryPosition(0).y);
  _scrollableArea->ScrollContentToBottom();
  co_await Seconds(pause);
  _scrollableArea->ScrollContentToSide(way * secondsPerUnit, true, {}, Ease::InOutSine);
}
}  // namespace game
