#include "modes/merge/trees/MergeItemTreeDialog.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "modes/merge/MergeAnalytics.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/trees/MergeItemTreeEntry.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/GridScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(MergeItemTreeDialog);

static MergeItemType TypeOf(int itemId) {
  return MergeEventService::Instance().CurrentEventData()->ItemTypeOf(itemId);
}

MergeItemTreeDialog& MergeItemTreeDialog::Open(int itemId, bool isForLesson) {
  static constexpr const char* templates[] = {"Dialogs/Merge/MergeMainItemTreeDialog",
                                              "Dialogs/Merge/MergeGiftboxItemTreeDialog",
                                              "Dialogs/Merge/MergeEnergyItemTreeDialog"};
  auto& dialog = DialogService::Instance().CreateDialog<MergeItemTreeDialog>(templates[int(TypeOf(itemId))]);
  dialog.Initialize(itemId, isForLesson);
  dialog.Show(true, true);
  return dialog;
}

void MergeItemTreeDialog::Initialize(int itemId, bool isForLesson) {
  _isForLesson = isForLesson;
  const auto close = [this] {
    AnyInputTriggered();
    Close(true);
  };
  _closeButton->AssignAction({this, close});
  // The second of two quick taps on the button of the tree closes nothing.
  OnModalBackdropClickAction = {this, [close, soon = Clock::Instance().GameTime() + 0.5] {
    if (Clock::Instance().GameTime() > soon) close();
  }};
  _scrolled = _scrollableArea->OnScrollStarted.Subscribe({this, [this] { AnyInputTriggered(); }});
  // The others have their titles from the template.
  if (TypeOf(itemId) == MergeItemType::Main) _title->SetText(MergeLookService::Instance().Look().Text("MainTreeTitle"));
  Fill(itemId);
  GameAnalytics::SendMergeItemInfoDialogOpenEvt(itemId);
}

void MergeItemTreeDialog::Fill(int itemId) {
  auto& game = MergeEventService::Instance();
  const auto& event = *game.CurrentEventData();
  const int tree = MergeEventUtils::GetTreeId(itemId), length = event.TreeLength(tree);
  const int known = game.GetLastSeenItemIndex(tree);
  const GridStylingBehavior style{.WidthPercentage = 100.f / float(_columns), .PaddingY = 0.08f};
  for (int level = 1; level <= length; ++level) {
    const int each = MergeEventUtils::GetItemId(tree, level);
    auto& entry = Instantiate<MergeItemTreeEntry>(_entry, &_gridScrollContent->Object());
    entry.Initialize({.ItemId = each,
                      .IsSelected = each == itemId,
                      .IsKnown = level <= known,
                      .IsLast = level == length || level % _columns == 0,
                      // RewardsOf knows the special rewards of the lesson's chest.
                      .Rewards = each == itemId ? game.RewardsOf(each) : event.RewardsOf(each)});
    for (auto* button : entry.Object().GetAllInTree<ActionButton>()) button->SetTargetMask(_scrollableArea.Get());
    _gridScrollContent->AddChild(std::to_string(each), &entry.Frame(), style);
  }
  _scrollableArea->ScrollContentToStart();
  _scrollableArea->ScrollContentToPositionImmediate(
      -_gridScrollContent->GetLocalPositionOfEntry(std::to_string(itemId)).y);
}

Routine MergeItemTreeDialog::WaitAndScroll() {
  co_await Seconds(0.5);
  _scrollableArea->ScrollContentToSide(1.2f, false);
}
}  // namespace game
