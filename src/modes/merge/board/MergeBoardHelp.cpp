// What the merge board does while nobody touches it: it shows what can be merged, and what can be opened.
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/board/MergeItem.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
// Routines end whenever another dialog hides this one, so they are started again here.
void MergeGameBoard::Enabled() {
  if (_cells.empty()) return;
  StartHints();
  Start(ShowShine());
}
void MergeGameBoard::SetHasHints(bool hasHints) {
  _hasHints = hasHints;
  hasHints ? StartHints() : StopHints();
}

void MergeGameBoard::StopHints() {
  _hints.Stop();
  for (const glm::ivec2 cell : std::exchange(_leaning, {}))
    if (MergeItem* item = ItemAt(cell)) item->StopLeaning();
}
void MergeGameBoard::StartHints() {
  StopHints();
  if (_hasHints && IsAwake()) _hints = Start(ShowHints());
}

// Two items lean towards each other, then the next two. Only a touch changes the pairs, and it starts the hints anew.
Routine MergeGameBoard::ShowHints() {
  constexpr float patience = 5;
  co_await Seconds(patience);
  const auto pairs = Game().Board().Hints();
  for (size_t at = 0; !pairs.empty(); at = (at + 1) % pairs.size()) {
    const bool isCovered = !dynamic_cast<MergeInfoDialog*>(DialogService::Instance().CurrentDialog());
    const auto [one, other] = pairs[at];
    if (!isCovered && ItemAt(one) && ItemAt(other)) {
      ItemAt(one)->LeanTo(PlaceOf(other));
      ItemAt(other)->LeanTo(PlaceOf(one));
      _leaning = {one, other};
    }
    co_await Seconds(patience);
  }
}

// Chests and energy that cannot grow any more shine in turn, because they wait to be opened.
Routine MergeGameBoard::ShowShine() {
  constexpr float pause = 2;
  for (size_t turn = 0;; ++turn) {
    co_await Seconds(pause);
    const auto* data = Game().CurrentEventData();
    if (!data) continue;
    std::vector<MergeItem*> waiting;
    const MergeBoard board = Game().Board();
    for (const glm::ivec2 cell : MergeBoard::AllCells())
      if (const auto* item = board.At(cell); item && item->Box == BoxStage::Open && data->IsTop(item->Id) &&
                                             data->ItemTypeOf(item->Id) != MergeItemType::Main && ItemAt(cell))
        waiting.push_back(ItemAt(cell));
    if (!waiting.empty()) waiting[turn % waiting.size()]->PlayShine();
  }
}
}  // namespace game
