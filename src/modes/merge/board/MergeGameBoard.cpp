/*
 * Turns touches into moves and keeps the views in step with the stored board. A touch selects a
 * cell and lifts its item; letting go asks the event service for a drop, whose story Show then
 * plays, while a refused item returns home. Initialize builds the cells and hooks up the touch
 * area before Reload fills them with items. What is lifted, boxed, hovered or selected is kept as
 * a cell, not as a view, and looked up again when needed.
 */
#include "modes/merge/board/MergeGameBoard.h"

#include <AudioTags.h>

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/ApplicationStateService.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/board/InteractableMergeBoard.h"
#include "modes/merge/board/MergeBoardOrders.h"
#include "modes/merge/board/MergeCellView.h"
#include "modes/merge/board/MergeEnergyPanel.h"
#include "modes/merge/board/MergeItem.h"
#include "system/AudioService.h"

namespace game {
COMPONENT(MergeGameBoard);

MergeEventService& MergeGameBoard::Game() {
  return MergeEventService::Instance();
}

// Centres the grid on the board's origin: with 7 columns, column 0 lies 3 cell sizes to the left
// and column 3 at 0. ToCells is the inverse and keeps fractions.
Vec3 MergeGameBoard::PlaceOf(glm::ivec2 cell) {
  return Vec3((Vec2(cell) - Vec2(MergeBoard::GridSize - 1) * 0.5f) * CellSize, 0);
}
glm::vec2 MergeGameBoard::ToCells(Vec2 at) const {
  const Vec3 local = Object().ToLocal({at, Object().Position().z});
  return Vec2(local) / CellSize + Vec2(MergeBoard::GridSize - 1) * 0.5f;
}
// With 9 rows, row 0 gets 69 above the base and row 8 gets 61. Fewer than 15 rows keep resting
// items below the flying ones at 75.
int MergeGameBoard::OrderOf(glm::ivec2 cell) const {
  return _baseOrder + MergeBoardOrders::Items + MergeBoard::GridSize.y - cell.y;
}
MergeBoard::IsFree MergeGameBoard::FreeCells() const {
  return [this](glm::ivec2 cell) { return Cell(cell).Busy == 0; };
}
MergeItem* MergeGameBoard::ItemAt(glm::ivec2 cell) const {
  return Cell(cell).Item.Get();
}
SceneObject& MergeGameBoard::CellAt(glm::ivec2 cell) const {
  return Cell(cell).View->Object();
}

void MergeGameBoard::Initialize(SceneObject& button, MergeEnergyPanel& energy) {
  _button = &button;
  _energy = &energy;
  const MergeLook& look = MergeLookService::Instance().Look();
  _cells.resize(MergeBoard::AllCells().size());
  for (const glm::ivec2 cell : MergeBoard::AllCells()) {
    auto& view = Instantiate<MergeCellView>("Dialogs/Merge/MergeCellView", _cellContainer.Get());
    view.Object().SetLocalPosition(PlaceOf(cell));
    view.Initialize(cell, look);
    Cell(cell).View = &view;
  }
  _touchArea->OnTouchStarted = {this, [this](Vec2 at) { TouchStarted(at); }};
  _touchArea->OnTouchMoved = {this, [this](Vec2 at) { TouchMoved(at); }};
  _touchArea->OnTouchEnded = {this, [this](Vec2 at) { TouchEnded(at); }};
  _touchArea->OnTouchCancelled = {this, [this](Vec2) { TouchCancelled(); }};
  _touchArea->SetHolding(false);
  _oneFinger = ApplicationStateService::Instance().DoubleInputLock.Hold();
  _focus = FocusService::Instance().Subscribe({this, [this](bool isAwake) {
    if (!isAwake) TouchCancelled();
  }});
  Reload();
  Start(ShowShine());
}
void MergeGameBoard::Destroyed() {
  _cursorPop.Kill();
}

void MergeGameBoard::Reload() {
  // Before the views are cleared, because a lifted item has to be let go while its cell still
  // holds it.
  TouchCancelled();
  const MergeBoard board = Game().Board();
  for (const glm::ivec2 cell : MergeBoard::AllCells()) {
    Clear(cell);
    Cell(cell).Busy = 0;
    if (const auto* item = board.At(cell)) Put(*item, cell);
  }
  ShowCorners();
  Select(std::nullopt);  // what lies in a closed box cannot be selected, and changes nothing
  if (const glm::ivec2 last = Game().GetLastSeenItemPosition(); MergeBoard::IsInside(last)) Select(last);
  StartHints();
}

// Call this before Initialize, since items take over the base order when they are put on the
// board.
void MergeGameBoard::SetBaseOrder(int order) {
  _baseOrder = order;
  _touchArea->SetOrder(order + MergeBoardOrders::Touch);
}

// Refuses while a finger holds an item or a box. A full board is ruled out before the service is
// asked, so an empty story is answered as a lack of energy.
MergeGameBoard::Answer MergeGameBoard::Generate(bool isForLesson) {
  if (_lifted || _boxed) return Answer::Busy;
  StartHints();
  if (Game().IsInDoubt()) return Answer::TryLater;
  if (Game().Board().IsFull(FreeCells())) return Answer::BoardIsFull;
  const auto move = Game().Generate(FreeCells(), isForLesson);
  if (move.Story.empty()) return Answer::NoEnergy;
  AudioService::Instance().Play(AudioTag::Merge_Event_Item_Throw);
  Show(move);
  return Answer::Thrown;
}

// ---- The finger

void MergeGameBoard::TouchStarted(Vec2 at) {
  if (_touchArea->IsInputLocked()) return;
  TouchCancelled();
  StopHints();
  // Cell centres lie on whole numbers, so rounding finds the nearest cell: 2.4 becomes 2.
  const glm::ivec2 cell(glm::roundEven(ToCells(at)));
  if (!MergeBoard::IsInside(cell) || !IsAllowed(cell)) return StartHints();
  MergeItem* item = ItemAt(cell);
  if (!item) return StartHints();
  Select(cell);
  if (item->Box() != BoxStage::Open) {
    _boxed = cell;
    return;
  }
  _lifted = cell;
  _isTap = true;
  _isDragging = false;
  item->Lift(_baseOrder + MergeBoardOrders::Lifted);
  _touchArea->SetHolding(true);
}

void MergeGameBoard::TouchMoved(Vec2 at) {
  constexpr float dragDistance = 0.2f, tapDistance = 0.7f;
  if (!_lifted) return;
  const glm::vec2 cells = ToCells(at);
  const float distance = glm::distance(cells, glm::vec2(*_lifted)) * CellSize * Object().WorldScale().x;
  // Once the finger has been more than 0.7 away, coming back does not make it a tap again. Between
  // 0.2 and 0.7 the item already follows, but letting go over its own cell still counts as a tap.
  _isTap &= distance <= tapDistance;
  if (!_isDragging && distance <= dragDistance) return;
  if (!std::exchange(_isDragging, true)) _cursor->SetActive(false);
  ItemAt(*_lifted)->Follow(Object().ToLocal({at, Object().Position().z}));
  const auto aimed = Game().Board().Aim(*_lifted, cells, true);
  Hover(aimed && IsAllowed(*aimed) ? aimed : std::nullopt);
}
void MergeGameBoard::Hover(std::optional<glm::ivec2> cell) {
  if (_hovered == cell) return;
  if (const auto last = std::exchange(_hovered, cell))
    if (MergeItem* item = ItemAt(*last)) item->SetHovered(false);
  // The cell has to hold an item here.
  if (cell) ItemAt(*cell)->SetHovered(true);
}

// Ends the touch but leaves the item where the finger had it; the caller has to send it home or
// show its move.
std::optional<glm::ivec2> MergeGameBoard::LetGo() {
  Hover(std::nullopt);
  _touchArea->SetHolding(false);
  _isDragging = false;
  return std::exchange(_lifted, std::nullopt);
}
void MergeGameBoard::ReturnHome(glm::ivec2 cell) {
  if (MergeItem* item = ItemAt(cell)) item->MoveTo(PlaceOf(cell), OrderOf(cell));
  Select(cell);
}
// May be called without a touch: LetGo then returns nothing, and neither the item nor the hints
// are disturbed.
void MergeGameBoard::TouchCancelled() {
  _boxed.reset();
  if (const auto home = LetGo()) {
    ReturnHome(*home);
    StartHints();
  }
}

void MergeGameBoard::TouchEnded(Vec2 at) {
  if (const auto boxed = std::exchange(_boxed, std::nullopt)) {
    if (MergeItem* item = ItemAt(*boxed)) item->PlayWobble();
    return StartHints();
  }
  const bool isTap = _isTap;
  const auto home = LetGo();
  if (!home) return;
  const auto aimed = Game().Board().Aim(*home, ToCells(at));
  if (!aimed || !IsAllowed(*aimed)) {
    ReturnHome(*home);
  } else if (*aimed == *home) {
    ReturnHome(*home);
    if (isTap) Tap(*home);
  } else if (const auto move = Game().Drop(*home, *aimed, FreeCells()); move.Story.empty()) {
    ReturnHome(*home);
  } else {
    Show(move);
  }
  StartHints();
}

// The first tap selects; a second one opens what can be opened.
void MergeGameBoard::Tap(glm::ivec2 cell) {
  constexpr double patience = 4;
  const double now = Clock::Instance().GameTime();
  const MergeBoard board = Game().Board();
  const auto* item = board.At(cell);
  if (!item) return;
  // After a tap at 10 s, one at 13 s opens the item, while one at 14.5 s counts as a first tap
  // again.
  const bool isSecond = _selectedAt >= 0 && now - _selectedAt < patience;
  const bool canOpen = Game().CurrentEventData()->ItemTypeOf(item->Id) != MergeItemType::Main;
  if (isSecond && canOpen && _canClaim) return Claim(cell);
  ItemAt(cell)->PlaySelected();
  _selectedAt = now;
}

// A secret leaves the former selection as it is, whereas an empty cell clears it. Reselecting the
// same cell neither pops the cursor nor stores the position again, but OnItemSelected is still
// called, with 0 for no item.
void MergeGameBoard::Select(std::optional<glm::ivec2> cell) {
  const auto board = Game().Board();
  const auto* item = cell ? board.At(*cell) : nullptr;
  // What a closed box hides stays a secret.
  const bool isSecret =
      item && item->Box == BoxStage::Closed && Game().CurrentEventData()->ItemTypeOf(item->Id) == MergeItemType::Main;
  if (isSecret) return;
  if (!item) cell.reset();
  // Forgets the last tap when the selection changes, so the first tap on another item cannot open
  // it. This has to compare before the exchange below.
  if (_selected != cell) _selectedAt = -1;
  const bool isNew = std::exchange(_selected, cell) != cell;
  _cursor->SetActive(bool(cell));
  if (cell) {
    _cursor->SetLocalPosition(PlaceOf(*cell));
    if (isNew) {
      Game().SetLastSeenItemPosition(*cell);
      _cursorPop.Kill();
      _cursor->SetLocalScale(1.2f);
      _cursorPop = Tween::ScaleTo(*_cursor, 1, 0.125f);
    }
  }
  OnItemSelected(item ? item->Id : 0);
}
}  // namespace game
