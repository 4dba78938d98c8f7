#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "modes/merge/MergeEventData.h"

namespace game {
// The rules of the merge board. It has no pictures, and stores and pays nothing. Each move is worked out at once and
// returns a Story of what has happened, which is shown afterwards while the player plays on. Cell (0, 0) is the lower
// left one.
//
// MergeEventService makes a new one from the stored text for each move: the next catalogue may bring other data.
class MergeBoard {
 public:
  static constexpr glm::ivec2 GridSize{6, 7};

  // How many of the items that `ItemId` throws have been thrown already.
  struct Throws {
    int ItemId = 0, Thrown = 0;
    bool operator==(const Throws&) const = default;
  };
  struct Item {
    int Id = 0;
    BoxStage Box{};
    std::vector<Throws> Left = {};  // what it still has to throw, as soon as cells are free
    bool operator==(const Item&) const = default;
  };

  struct Happening {
    enum Kind {
      Moved,       // From one cell To another. Two that change places are two happenings.
      Merged,      // the item From there and the one at To are Now one
      BoxOpened,   // the closed box at To is half open
      Thrown,      // by the item at From into the cell To
      TwinThrown,  // the same, as the second of the two chests that the lesson of the chests is about
      Generated,   // by the button into the cell To
      Taken        // the chest or energy at To, which was as Now says, has left the board
    };
    Kind What{};
    glm::ivec2 From{}, To{};
    Item Now{};
    bool operator==(const Happening&) const = default;
  };
  using Story = std::vector<Happening>;  // in the order in which it is shown

  // False for cells that are empty but still busy on the screen: nothing may land there.
  using IsFree = std::function<bool(glm::ivec2)>;
  using Pair = std::pair<glm::ivec2, glm::ivec2>;  // the first can be dropped onto the second

  // `text` is in the format of the event's data and of the server. Items that the event does not know are left out.
  // `isTwinDue`: the next chest is thrown twice, for the lesson of the chests, as soon as it can be merged and two
  // cells are free.
  MergeBoard(const std::string& text, const MergeEventData& data, bool isTwinDue = false);
  std::string Text() const;
  // All items of such a text, known to the event or not, row by row from below. None if the text is no board.
  using Cells = std::vector<std::optional<Item>>;
  static std::optional<Cells> ReadCells(const std::string& text);

  static bool IsInside(glm::ivec2 cell);
  // Column by column from the left, each from below.
  static const std::vector<glm::ivec2>& AllCells();
  // Null if the cell is empty.
  const Item* At(glm::ivec2 cell) const;
  bool CanLift(glm::ivec2 cell) const;
  bool CanMerge(glm::ivec2 lifted, glm::ivec2 onto) const;
  bool HasPair() const;
  // An open chest or energy, which the player can take.
  bool HasClaimable() const;
  // Nothing can come onto the board now.
  bool IsFull(const IsFree& isFree) const { return FreeCells(isFree).empty(); }
  // The highest level of the main tree that lies open; 0 for none.
  int Stage() const;

  // The cell in which the lifted item lands if the finger lets go at this point or, with `isHovering`, the cell that
  // lights up below it. `finger` is measured in cells: (1, 0) is the middle of the second one in the lowest row. A twin
  // in a neighbouring cell attracts the item. None outside the board.
  std::optional<glm::ivec2> Aim(glm::ivec2 lifted, glm::vec2 finger, bool isHovering = false) const;
  // Drops an item onto a cell: it merges, changes places, moves, or nothing happens.
  Story Drop(glm::ivec2 from, glm::ivec2 onto, const IsFree& isFree);
  // The button throws an item. The story is empty if no cell is free.
  Story Generate(const MergeEventData::Newcomer& item, const IsFree& isFree);
  // An open chest or energy leaves the board.
  Story Take(glm::ivec2 cell);
  // All open chests leave the board, and then all open energy.
  Story TakeAll();
  // Items go on throwing what had no room before. Call this whenever a cell has become free.
  Story ThrowWaiting(const IsFree& isFree);
  // Repairs a board of another device on which nothing is left to do: the smallest open item that can grow becomes a
  // twin of the next one. Does nothing if the board is fine.
  void Revive();

  // The pairs that a hint shows one after the other, preferably those that open boxes.
  std::vector<Pair> Hints() const;

 private:
  std::optional<Item>& Cell(glm::ivec2 cell) { return _cells[size_t(cell.y * GridSize.x + cell.x)]; }
  // The cells whose items meet the condition, in the order of AllCells.
  std::vector<glm::ivec2> Find(const std::function<bool(const Item&)>& condition) const;
  std::vector<glm::ivec2> FreeCells(const IsFree& isFree) const;
  bool CanGrow(const Item& item) const { return !_data->IsTop(item.Id); }
  bool IsMain(const Item& item) const { return _data->ItemTypeOf(item.Id) == MergeItemType::Main; }
  // The lowest item of the main and side trees that can grow. Null if there is none.
  const Item* Smallest() const;
  void Merge(glm::ivec2 from, glm::ivec2 onto, Story& story);
  bool ThrowOne(glm::ivec2 source, const IsFree& isFree, Story& story);

  const MergeEventData* _data;
  Cells _cells;
  bool _isTwinDue;
};
}  // namespace game
