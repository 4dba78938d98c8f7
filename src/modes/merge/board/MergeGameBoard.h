#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/containers/LockCounter.h"
#include "modes/merge/MergeEventService.h"
#include "system/FocusService.h"

namespace game {
class InteractableMergeBoard;
class MergeCellView;
class MergeEnergyPanel;
class MergeItem;

// The merge board under the player's fingers. MergeEventService makes and stores each move before it is shown here, so
// the player never waits for an animation: items that still move can be taken, dropped on, or left behind.
class MergeGameBoard final : public Component {
 public:
  static constexpr float CellSize = 1.3f;

  // New items come out of `button`, and energy flies to `energy`.
  void Initialize(SceneObject& button, MergeEnergyPanel& energy);
  // Shows the board as it is now, whatever was shown before.
  void Reload();
  // The first order of the dialog in which it lies.
  void SetBaseOrder(int order);

  enum class Answer { Thrown, BoardIsFull, NoEnergy, TryLater, Busy };
  // The button was pressed. For a lesson it throws what the lesson explains.
  Answer Generate(bool isForLesson = false);
  // Shows one after the other what has left the board at the end of the event.
  Routine ShowTaken(MergeEventService::Finale finale);

  // The id of the item under the cursor, or 0.
  Event<int> OnItemSelected;
  // That level of the main tree was reached for the first time, by the item in that cell.
  Event<int, glm::ivec2> OnStepReached;
  // For lessons: the cell of an item that was just merged; a chest was opened; the cells of the two chests with which
  // the lesson of the chests begins.
  Event<glm::ivec2> OnMerged;
  Event<> OnChestOpened;
  Event<glm::ivec2, glm::ivec2> OnTwinsThrown;

  // Cells that can be touched and dropped on during a lesson; all of them without one.
  using Allowed = std::function<bool(glm::ivec2)>;
  void SetAllowed(Allowed allowed) { _allowed = std::move(allowed); }
  void SetCanClaim(bool canClaim) { _canClaim = canClaim; }
  void SetHasHints(bool hasHints);

  // Null for an empty cell.
  MergeItem* ItemAt(glm::ivec2 cell) const;
  SceneObject& CellAt(glm::ivec2 cell) const;
  // The cell of the last item that came out of the button.
  glm::ivec2 LastGenerated() const { return _lastGenerated; }

  void Enabled() override;
  void Destroyed() override;

 private:
  struct CellState {
    Ref<MergeCellView> View;
    Ref<MergeItem> Item;
    int Busy = 0;  // claimed items that are still seen leaving; until then nothing else may land here
  };
  const CellState& Cell(glm::ivec2 cell) const { return _cells[size_t(cell.y * MergeBoard::GridSize.x + cell.x)]; }
  CellState& Cell(glm::ivec2 cell) { return _cells[size_t(cell.y * MergeBoard::GridSize.x + cell.x)]; }
  static MergeEventService& Game();
  MergeBoard::IsFree FreeCells() const;
  static Vec3 PlaceOf(glm::ivec2 cell);
  int OrderOf(glm::ivec2 cell) const;

  void TouchStarted(Vec2 at);
  void TouchMoved(Vec2 at);
  void TouchEnded(Vec2 at);
  void TouchCancelled();
  // Lets go of what is held, and returns its cell.
  std::optional<glm::ivec2> LetGo();
  glm::vec2 ToCells(Vec2 at) const;
  bool IsAllowed(glm::ivec2 cell) const { return !_allowed || _allowed(cell); }
  void Hover(std::optional<glm::ivec2> cell);
  void ReturnHome(glm::ivec2 cell);

  void Tap(glm::ivec2 cell);
  void Claim(glm::ivec2 cell);
  void ShowClaim(glm::ivec2 cell, const MergeBoard::Item& taken, const std::vector<RewardData>& rewards,
                 Callback<> onSeen);
  void OnCellFree(glm::ivec2 cell);

  void Show(const MergeEventService::Move& move);
  void ShowMoves(const MergeBoard::Story& story);
  void ShowMerge(const MergeBoard::Happening& merge);
  void ShowBoxOpened(const MergeBoard::Happening& opened);
  void ShowThrow(const MergeBoard::Happening& thrown, int turn);
  void Cheer(glm::ivec2 cell);
  MergeItem& Put(const MergeBoard::Item& item, glm::ivec2 cell);
  void Clear(glm::ivec2 cell);
  void ShowCorners();

  // The cursor frames the item that the dialog tells more about.
  void Select(std::optional<glm::ivec2> cell);

  void StartHints();
  void StopHints();
  Routine ShowHints();
  Routine ShowShine();

  Ref<InteractableMergeBoard> _touchArea;
  Ref<SceneObject> _cellContainer, _itemContainer, _cursor;
  Ref<SceneObject> _button;
  Ref<MergeEnergyPanel> _energy;

  std::vector<CellState> _cells;
  int _baseOrder = 0, _flights = 0;
  glm::ivec2 _lastGenerated{0};
  double _cheeredAt = -1;

  std::optional<glm::ivec2> _lifted, _boxed, _hovered, _selected;
  bool _isDragging = false, _isTap = false;
  double _selectedAt = -1;  // game time of the last tap on the selected item, or negative; a second tap opens it
  Allowed _allowed;
  bool _canClaim = true, _hasHints = true;
  RoutineHandle _hints;
  std::vector<glm::ivec2> _leaning;
  Tween _cursorPop;
  LockHold _oneFinger;
  FocusService::FocusSubscription _focus;
  FIELDS(Component, _touchArea, _cellContainer, _itemContainer, _cursor)
};
}  // namespace game
