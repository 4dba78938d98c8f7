#include "modes/merge/lessons/MergeTutorialController.h"

#include "modes/merge/MergeEventService.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/board/MergeItem.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "modes/merge/dialogs/MergeMarathonContent.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
Routine MergeTutorialController::Start() {
  MergeGameBoard& board = _dialog->Board();
  TakeBoard();
  co_await Seconds(0.25);
  co_await TeachThrowing();
  const glm::ivec2 first = board.LastGenerated();
  co_await TeachThrowing();
  const glm::ivec2 second = board.LastGenerated();
  if (MergeEventService::Instance().Board().CanMerge(first, second)) {
    co_await WaitForMerge(first, second, "merge_main_tutorial_2");
    if (const auto box = FindBoxFor(_merged)) {
      const glm::ivec2 made = _merged;
      co_await WaitForMerge(made, *box, "merge_main_tutorial_3");
    }
  }
  co_await TeachRoad();
  Destroy();
}

// Ends when the item has landed and its step on the road has been celebrated.
Routine MergeTutorialController::TeachThrowing() {
  constexpr Vec2 size{3, 2.9f};
  const SceneObject& button = _dialog->GeneratorButton();
  Show(Around(button, size), "merge_main_tutorial_1");
  Point(button.Position() + Vec3(0, 0.4f, 0));
  _isPressed = false;
  _dialog->SetCanGenerate(true);
  _pressing = _dialog->TutorialGeneratorButtonClicked.Subscribe({this, [this] { _isPressed = true; }});
  co_await Until([this] { return _isPressed; });
  _pressing = {};
  _dialog->SetCanGenerate(false);
  co_await Hide();
  co_await Until([this] {
    const MergeItem* thrown = _dialog->Board().ItemAt(_dialog->Board().LastGenerated());
    return !thrown || !thrown->IsFlying();
  });
  co_await WaitForBoard();
}

std::optional<glm::ivec2> MergeTutorialController::FindBoxFor(glm::ivec2 cell) {
  const MergeBoard board = MergeEventService::Instance().Board();
  std::optional<glm::ivec2> nearest;
  const auto distance = [cell](glm::ivec2 other) { return glm::distance(glm::vec2(cell), glm::vec2(other)); };
  for (const glm::ivec2 other : MergeBoard::AllCells())
    if (board.CanMerge(cell, other) && board.At(other)->Box == BoxStage::HalfOpen &&
        (!nearest || distance(other) < distance(*nearest)))
      nearest = other;
  return nearest;
}

Routine MergeTutorialController::TeachRoad() {
  constexpr Vec2 size{30, 3.1f};
  Show(Around(_dialog->MiddleSection(), size), "merge_main_tutorial_4");
  co_await _dialog->Track().ScrollToEnd();
  co_await WaitForTap();
  HideBubble();  // the prize takes its place
  const Ref<GenericTooltipDisplay> prize = &_dialog->ShowGrandPrizeTooltip(SortingLayer::Tutorial, false);
  co_await Seconds(0.25);  // so that a double tap does not close it at once
  co_await WaitForTap();
  if (prize) prize->DestroyTooltip();
  co_await Hide();
  co_await _dialog->Track().ScrollTo(std::max(MergeEventService::Instance().CurrentStage(), 1));
}
}  // namespace game
