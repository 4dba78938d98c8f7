#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "modes/merge/MergeEventData.h"

namespace game {
// The merge board without its pictures: it knows the rules, and stores and pays nothing. A move is worked out whole,
// and says what has happened as a story, which is shown afterwards while the player plays on. Cell (0, 0) is the lower
// left one.
//
// It is made from the stored text for each move (MergeEventService.h), and is not kept: the next catalogue may bring
// other data.
class MergeBoard {
 public:
  static constexpr glm::ivec2 GridSize{6, 7};

  // What an item has thrown so far of all that the item of that id throws.
  struct Throws {
    int ItemId = 0, Thrown = 0;
    bool operator==(const Throws&) const = default;
  };
  struct Item {
    int Id = 0;
    BoxStage Box{};
    std::vector<Throws> Left = {};  // what it still has to throw waits for free cells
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

  // False for cells that are empty but still busy on the screen: nothing comes to lie there.
  using IsFree = std::function<bool(glm::ivec2)>;
  using Pair = std::pair<glm::ivec2, glm::ivec2>;  // the first can be dropped onto the second

  // `text` as the event and the server write it; what the event does not know is left out. `isTwinDue`: for the lesson
  // of the chests the next one that is thrown comes twice. It waits for a chest that can be merged, and for two free
  // cells.
  MergeBoard(const std::string& text, const MergeEventData& data, bool isTwinDue = false);
  std::string Text() const;
  // All that such a text says, known or not, row by row from below; none where it is no board.
  using Cells = std::vector<std::optional<Item>>;
  static std::optional<Cells> ReadCells(const std::string& text);

  static bool IsInside(glm::ivec2 cell);
  // Column by column from the left, each from below.
  static const std::vector<glm::ivec2>& AllCells();
  // Null where the cell is empty.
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

  // Where a lifted item lands, or which cell lights up below it, with the finger at that point: measured in cells, so
  // that (1, 0) is the middle of the second one in the lowest row. A twin beside that cell draws it in. None outside
  // the board.
  std::optional<glm::ivec2> Aim(glm::ivec2 lifted, glm::vec2 finger, bool isHovering = false) const;
  // What becomes of an item that is dropped there: it merges, changes places, moves, or nothing happens.
  Story Drop(glm::ivec2 from, glm::ivec2 onto, const IsFree& isFree);
  // The button throws an item. Nothing where no cell is free.
  Story Generate(const MergeEventData::Newcomer& item, const IsFree& isFree);
  // An open chest or energy leaves the board.
  Story Take(glm::ivec2 cell);
  // All of them: first chests, then energy.
  Story TakeAll();
  // Items go on throwing what they could not throw before. For whenever a cell has become free.
  Story ThrowWaiting(const IsFree& isFree);
  // A board of another maker may leave nothing to do. Then the smallest open item of the main tree becomes a twin of
  // the next one. Nothing where the board is fine.
  void Revive();

  // Pairs that a hint may show, one after the other. First those that open boxes.
  std::vector<Pair> Hints() const;

 private:
  std::optional<Item>& Cell(glm::ivec2 cell) { return _cells[size_t(cell.y * GridSize.x + cell.x)]; }
  // Those for which the condition holds, in the order of AllCells.
  std::vector<glm::ivec2> Find(const std::function<bool(const Item&)>& condition) const;
  std::vector<glm::ivec2> FreeCells(const IsFree& isFree) const;
  bool CanGrow(const Item& item) const { return !_data->IsTop(item.Id); }
  bool IsMain(const Item& item) const { return _data->ItemTypeOf(item.Id) == MergeItemType::Main; }
  // Of the main and side trees, the lowest item that can be merged. Null for none.
  const Item* Smallest() const;
  void Merge(glm::ivec2 from, glm::ivec2 onto, Story& story);
  bool ThrowOne(glm::ivec2 source, const IsFree& isFree, Story& story);

  const MergeEventData* _data;
  Cells _cells;
  bool _isTwinDue;
};
}  // namespace game
