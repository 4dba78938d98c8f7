#include "modes/merge/lessons/MergeLesson.h"

#include <algorithm>

#include "foundation/texts/FastLocalize.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/board/MergeItem.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
void MergeLesson::TakeBoard() {
  MergeGameBoard& board = _dialog->Board();
  board.SetHasHints(false);
  board.SetCanClaim(false);
  Allow({});
  _dialog->SetCanGenerate(false);
}
void MergeLesson::Destroy() {
  TutorialBase::Destroy();
  if (!_dialog) return;
  MergeGameBoard& board = _dialog->Board();
  board.SetAllowed({});
  board.SetCanClaim(true);
  board.SetHasHints(true);
  _dialog->SetCanGenerate(true);
}

MergeLesson::Window MergeLesson::Around(const SceneObject& object, Vec2 size) {
  return {object.Position(), size};
}
MergeLesson::Window MergeLesson::Around(glm::ivec2 one, glm::ivec2 other) const {
  const MergeGameBoard& board = _dialog->Board();
  const Vec3 from = board.CellAt(one).Position(), to = board.CellAt(other).Position();
  const float cell = MergeGameBoard::CellSize * board.Object().WorldScale().x;
  return {(from + to) * 0.5f, glm::abs(Vec2(from) - Vec2(to)) + Vec2(cell + 0.2f)};
}

void MergeLesson::Show(const Window& window, const std::string& term) {
  constexpr Vec2 bubbleSize{6.6f, 2.1f};
  constexpr float gap = 0.9f, highest = 6.5f;
  _background = &InstantiateTutorialBackground();
  _background->SetTarget(window.Place, window.Size);
  _background->FadeIn();
  const float away = window.Size.y / 2 + gap + bubbleSize.y / 2;
  const bool isAbove = window.Place.y + away < highest;
  _bubble = &InstantiateTutorialBubble();
  _bubble->SetData({0, window.Place.y + (isAbove ? away : -away), window.Place.z}, bubbleSize, FastLocalize::Get(term),
                   {.Direction = isAbove ? Direction::Up : Direction::Down, .CheckScreenBounds = true});
  _bubble->SetArrowXOffset(window.Place.x);
}
void MergeLesson::HideBubble() {
  if (_bubble) _bubble->Destroy();
}
Routine MergeLesson::Hide() {
  if (_hand) _hand->Destroy();
  HideBubble();
  if (_background) _background->FadeOut();
  co_await Seconds(0.25);
  if (_background) _background->Destroy();
}
Routine MergeLesson::WaitForBoard() {
  co_await Until([this] {
    return _dialog->IsNewItemFoundFlowFinished() && DialogService::Instance().CurrentDialog() == _dialog.Get();
  });
}
void MergeLesson::Point(Vec3 place) {
  _hand = &InstantiateTutorialHand();
  _hand->SetTarget(place, -30);
}
void MergeLesson::Allow(std::vector<glm::ivec2> cells) {
  _dialog->Board().SetAllowed(
      [cells = std::move(cells)](glm::ivec2 cell) { return std::ranges::find(cells, cell) != cells.end(); });
}

Routine MergeLesson::WaitForTap() {
  _isDone = false;
  auto& anywhere = InstantiateTutorialScreenwideButton();
  anywhere.Initialize({this, [this] { _isDone = true; }});
  auto& text = Keep(TutorialUtils::InstantiateTutorialTapToContinue(DefaultZ));
  text.SetPosition(_dialog->GeneratorButton().Position() + Vec3(0, 1, 0));
  co_await Until([this] { return _isDone; });
  anywhere.Destroy();
  text.Destroy();
}
Routine MergeLesson::WaitForMerge(glm::ivec2 one, glm::ivec2 other, std::string term) {
  constexpr float seconds = 1.2f, handScale = 0.52f;
  co_await WaitForBoard();  // a double tap may have ended the last step and opened a dialog
  MergeGameBoard& board = _dialog->Board();
  Allow({one, other});
  Show(Around(one, other), term);
  const MergeBoard items = MergeEventService::Instance().Board();
  auto& hand = Keep(TutorialUtils::InstantiateTutorialTargetWithImage(DefaultZ));
  if (const auto* item = items.At(one)) {
    const auto picture = MergeLookService::Instance().Look().Item(item->Id).Picture;
    hand.SetData(picture, 0.7f, handScale);
    if (picture) hand.SetImageLossyScale(Vec3(MergeItem::PictureScale(*picture) * board.Object().WorldScale().x));
  }
  hand.SetFreeMoveBetween(board.CellAt(one).Position(), board.CellAt(other).Position(), seconds, 0);
  _hand = &hand;
  _isDone = false;
  _hearing = board.OnMerged.Subscribe({this, [this](glm::ivec2 cell) {
    _merged = cell;
    _isDone = true;
  }});
  co_await Until([this] { return _isDone; });
  _hearing = {};
  Allow({});
  co_await Hide();
  co_await WaitForBoard();
}
}  // namespace game
