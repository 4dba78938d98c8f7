#include "modes/merge/lessons/MergeRewardTutorialController.h"

#include "foundation/texts/FastLocalize.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/board/MergeItem.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "modes/merge/trees/MergeItemTreeDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
void MergeRewardTutorialController::Destroy() {
  MergeLesson::Destroy();
  if (auto* event = MergeEventService::Find()) event->EndRewardTutorial();
}

Routine MergeRewardTutorialController::Start() {
  TakeBoard();
  co_await Until([this] {
    const MergeItem* twin = _dialog->Board().ItemAt(_twin);
    return !twin || !twin->IsFlying();
  });
  co_await Seconds(0.25);
  co_await WaitForBoard();
  if (MergeEventService::Instance().Board().CanMerge(_gift, _twin)) {
    Show(Around(_gift, _gift), "merge_reward_tutorial_1");
    co_await WaitForTap();
    co_await Hide();
    co_await WaitForMerge(_gift, _twin, "merge_reward_tutorial_2");
    co_await TeachTree();
    co_await TeachOpening();
  }
  Destroy();
}

Routine MergeRewardTutorialController::TeachTree() {
  constexpr Vec2 size{2.6f, 2.2f};
  const SceneObject& button = _dialog->SelectedItemButton();
  Show(Around(button, size), "merge_reward_tutorial_3");
  Point(button.Position());
  const auto tree = [] { return DialogService::Instance().GetOpenedTopDialog<MergeItemTreeDialog>(); };
  co_await Until([tree] { return tree() != nullptr; });
  co_await Hide();
  Ref<TutorialBubble> bubble;
  if (MergeItemTreeDialog* opened = tree()) {
    opened->ScrollToEnd();
    bubble = &InstantiateTutorialBubble();
    bubble->SetData(_dialog->GeneratorButton().Position() + Vec3(0, 0.5f, 0), {6, 1.8f},
                    FastLocalize::Get("merge_reward_tutorial_4"));
    bubble->EnableArrow(false);
    _treeInput = opened->AnyInputTriggered.Subscribe({this, [bubble] {
      if (bubble) bubble->Destroy();
    }});
  }
  // The bubble goes as soon as another dialog covers the tree.
  co_await Until([tree] { return !tree() || DialogService::Instance().CurrentDialog() != tree(); });
  if (bubble) bubble->Destroy();
  co_await Until([tree] { return !tree(); });
}

Routine MergeRewardTutorialController::TeachOpening() {
  MergeGameBoard& board = _dialog->Board();
  board.SetCanClaim(true);
  Allow({_merged});
  Show(Around(_merged, _merged), "merge_reward_tutorial_5");
  Point(board.CellAt(_merged).Position());
  _isOpened = false;
  _opening = board.OnChestOpened.Subscribe({this, [this] { _isOpened = true; }});
  co_await Until([this] { return _isOpened; });
  co_await Hide();
}
}  // namespace game
