/*
 * Turns the stored text into cells, applies moves to them and writes them back as text. A move
 * checks its conditions first, then changes the cells and adds to its story in the same order. A
 * merge opens neighbouring boxes and lets waiting items throw into the cell it has freed. The
 * event's data is kept only as a pointer, so it must outlive the board.
 */
#include "modes/merge/board/MergeBoard.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
using Item = MergeBoard::Item;

namespace {
// Enough to compare distances without a root: a step of (1, 2) gives 5.
int Squared(glm::ivec2 step) {
  return step.x * step.x + step.y * step.y;
}
int LevelOf(const Item& item) {
  return MergeEventUtils::GetItemLevel(item.Id);
}

// "105#2@108#0": two of the items that 105 throws have come, and none of those that 108 throws.
std::vector<MergeBoard::Throws> ReadThrows(std::string_view text) {
  std::vector<MergeBoard::Throws> all;
  for (const std::string_view each : Split(text, "@")) {
    const auto parts = Split(each, "#");
    const int itemId = ParseInt(parts.front()).value_or(0);
    // Entries without a positive id are dropped. A missing, unreadable or negative count becomes
    // 0, so "105" reads like "105#0".
    if (itemId > 0) all.push_back({itemId, std::max(parts.size() > 1 ? ParseInt(parts[1]).value_or(0) : 0, 0)});
  }
  return all;
}
// "203;0;0;105#2;": the item, its box, how often it was tapped, and what it still throws. Items never throw others when
// they are tapped, so the third number is always 0.
Item ReadItem(const std::string& text) {
  const auto parts = Split(text, ";");
  const auto number = [&parts](size_t at, int otherwise) {
    return at < parts.size() ? ParseInt(parts[at]).value_or(otherwise) : otherwise;
  };
  // The throws are read only if a fifth part follows them, so the closing semicolon matters,
  // although nothing comes after it.
  return {number(0, 0), BoxStage(number(1, -1)),
          parts.size() > 4 ? ReadThrows(parts[3]) : std::vector<MergeBoard::Throws>()};
}
// The quotes belong to the result, because Text puts it into a JSON array as it is.
std::string Write(const Item& item) {
  std::string thrown;
  for (const auto& each : item.Left)
    thrown += fmt::format("{}{}#{}", thrown.empty() ? "" : "@", each.ItemId, each.Thrown);
  return fmt::format("\"{};{};0;{};\"", item.Id, int(item.Box), thrown);
}
}  // namespace

std::optional<MergeBoard::Cells> MergeBoard::ReadCells(const std::string& text) {
  const auto board = ServerJson::Parse(text).Elements();
  if (board.empty()) return std::nullopt;
  Cells cells(size_t(GridSize.x * GridSize.y));
  // The text begins with the top row.
  for (size_t at = 0; at < std::min(board.size(), cells.size()); ++at) {
    const std::string item = board[at].Text();
    const size_t x = at % size_t(GridSize.x), row = at / size_t(GridSize.x);
    // Turns the rows upside down. Element 0 has row 0 and goes to index (7 - 1 - 0) * 6 = 36,
    // which is cell (0, 6); element 41 goes to index 5, cell (5, 0). Elements beyond the 42nd are
    // ignored, and cells without one stay empty.
    if (!item.empty() && item != "0") cells[(size_t(GridSize.y) - 1 - row) * size_t(GridSize.x) + x] = ReadItem(item);
  }
  return cells;
}
MergeBoard::MergeBoard(const std::string& text, const MergeEventData& data, bool isTwinDue)
    : _data(&data), _cells(ReadCells(text).value_or(Cells(size_t(GridSize.x * GridSize.y)))), _isTwinDue(isTwinDue) {
  for (auto& cell : _cells) {
    // The rules below look up ids in the event's data without checking them again, so unknown
    // items have to go here.
    if (!cell || (data.IsItem(cell->Id) && cell->Box >= BoxStage::Open && cell->Box <= BoxStage::Closed)) continue;
    LogManager::LogWarning(LogTag::Merge, "The board holds an unknown item: {}", Write(*cell));
    cell.reset();
  }
}
std::string MergeBoard::Text() const {
  std::string text;
  // From the top row down, as ReadCells expects it.
  for (int y = GridSize.y - 1; y >= 0; --y)
    for (int x = 0; x < GridSize.x; ++x) {
      const Item* item = At({x, y});
      text += (text.empty() ? "[" : ",") + (item ? Write(*item) : "null");
    }
  return text + "]";
}

bool MergeBoard::IsInside(glm::ivec2 cell) {
  return cell.x >= 0 && cell.x < GridSize.x && cell.y >= 0 && cell.y < GridSize.y;
}
const std::vector<glm::ivec2>& MergeBoard::AllCells() {
  // Built once and shared. The order matters: Find and FreeCells keep it, so it decides between
  // equals in several searches below.
  static const auto all = [] {
    std::vector<glm::ivec2> cells;
    for (int x = 0; x < GridSize.x; ++x)
      for (int y = 0; y < GridSize.y; ++y) cells.push_back({x, y});
    return cells;
  }();
  return all;
}
// The pointer leads into the board itself. It shows later changes of the cell, and must not be
// used once the cell has been emptied.
const Item* MergeBoard::At(glm::ivec2 cell) const {
  if (!IsInside(cell)) return nullptr;
  const auto& item = _cells[size_t(cell.y * GridSize.x + cell.x)];
  return item ? &*item : nullptr;
}
std::vector<glm::ivec2> MergeBoard::Find(const std::function<bool(const Item&)>& condition) const {
  std::vector<glm::ivec2> found;
  found.reserve(AllCells().size());
  std::ranges::copy_if(AllCells(), std::back_inserter(found), [&](glm::ivec2 cell) {
    const Item* item = At(cell);
    return item && condition(*item);
  });
  return found;
}
std::vector<glm::ivec2> MergeBoard::FreeCells(const IsFree& isFree) const {
  std::vector<glm::ivec2> free;
  free.reserve(AllCells().size());
  // Without `isFree`, every empty cell counts.
  std::ranges::copy_if(AllCells(), std::back_inserter(free),
                       [&](glm::ivec2 cell) { return !At(cell) && (!isFree || isFree(cell)); });
  return free;
}

bool MergeBoard::CanLift(glm::ivec2 cell) const {
  const Item* item = At(cell);
  return item && item->Box == BoxStage::Open;
}
bool MergeBoard::CanMerge(glm::ivec2 lifted, glm::ivec2 onto) const {
  // The target may lie in a half-open box, but the lifted item must be open. An item is not its
  // own twin, hence the comparison of the cells.
  const Item* target = At(onto);
  return lifted != onto && CanLift(lifted) && target && target->Box != BoxStage::Closed &&
         target->Id == At(lifted)->Id && CanGrow(*target);
}
bool MergeBoard::HasPair() const {
  const auto& all = AllCells();
  // Tries both directions, because an item in a half-open box can be the target but cannot be
  // lifted.
  return std::ranges::any_of(all, [&](glm::ivec2 one) {
    return CanLift(one) && std::ranges::any_of(all, [&](glm::ivec2 other) { return CanMerge(one, other); });
  });
}
bool MergeBoard::HasClaimable() const {
  return !Find([this](const Item& item) { return item.Box == BoxStage::Open && !IsMain(item); }).empty();
}
// Boxed items do not count. With levels 2 and 4 open and level 5 in a half-open box, the stage is
// 4.
int MergeBoard::Stage() const {
  int stage = 0;
  for (const auto& item : _cells)
    if (item && item->Box == BoxStage::Open && MergeEventUtils::GetTreeId(item->Id) == MergeEventData::MainTreeId)
      stage = std::max(stage, LevelOf(*item));
  return stage;
}
const Item* MergeBoard::Smallest() const {
  const auto cells =
      Find([this](const Item& item) { return item.Box != BoxStage::Closed && IsMain(item) && CanGrow(item); });
  // Among items of the same level, the first in the order of AllCells wins.
  const auto smallest = std::ranges::min_element(cells, {}, [this](glm::ivec2 cell) { return LevelOf(*At(cell)); });
  return smallest == cells.end() ? nullptr : At(*smallest);
}

std::optional<glm::ivec2> MergeBoard::Aim(glm::ivec2 lifted, glm::vec2 finger, bool isHovering) const {
  static constexpr glm::ivec2 around[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
  // Rounds to the nearest middle: (1.4, 0) lies in cell (1, 0).
  const glm::ivec2 cell(int(std::nearbyint(finger.x)), int(std::nearbyint(finger.y)));
  if (!IsInside(cell) || (isHovering && cell == lifted)) return std::nullopt;
  if (CanMerge(lifted, cell)) return cell;
  // How far from the finger the middle of a twin may be.
  const float reach = isHovering ? 0.6f : cell == lifted ? 0.51f : At(cell) ? 0.55f : 0.53f;
  // Sides come before corners, and the first twin within reach wins. With the finger at (1.48, 0),
  // a twin at (2, 0) is 0.52 away. It attracts the item if cell (1, 0) is empty, where the reach
  // is 0.53, but not if the item was lifted there, where it is 0.51. Corners are farther away by
  // the root of two, so their reach grows alike.
  for (const glm::ivec2 step : around) {
    const float diagonal = step.x != 0 && step.y != 0 ? std::numbers::sqrt2_v<float> : 1;
    const glm::ivec2 beside = cell + step;
    if (CanMerge(lifted, beside) && glm::distance(finger, glm::vec2(beside)) < reach * diagonal) return beside;
  }
  // Only twins light up. On release the cell below the finger is returned even if Drop will refuse
  // it.
  return isHovering ? std::nullopt : std::optional(cell);
}

MergeBoard::Story MergeBoard::Drop(glm::ivec2 from, glm::ivec2 onto, const IsFree& isFree) {
  if (from == onto || !CanLift(from) || !IsInside(onto)) return {};
  Story story;
  if (CanMerge(from, onto)) {
    Merge(from, onto, story);
    for (const Happening& each : ThrowWaiting(isFree)) story.push_back(each);
    return story;
  }
  const bool isEmpty = !At(onto);
  // An empty cell must not be busy on the screen; an occupied one must hold an open item, since
  // boxed items cannot change places.
  if (isEmpty ? isFree && !isFree(onto) : !CanLift(onto)) return {};
  std::swap(Cell(from), Cell(onto));
  // The cells are already swapped, so At(onto) is the dropped item and At(from) the one that gave
  // way.
  story.push_back({Happening::Moved, from, onto, *At(onto)});
  if (!isEmpty) story.push_back({Happening::Moved, onto, from, *At(from)});
  return story;
}
void MergeBoard::Merge(glm::ivec2 from, glm::ivec2 onto, Story& story) {
  // The next level has the next id: two of 105 make 106. CanMerge has made sure that it exists.
  // The item is built before the cells change, because it takes over what both still have to
  // throw.
  Item made{At(from)->Id + 1, BoxStage::Open, At(from)->Left};
  made.Left.insert(made.Left.end(), At(onto)->Left.begin(), At(onto)->Left.end());
  // Its own throws queue up behind the inherited ones.
  if (!_data->ThrownBy(made.Id).empty()) made.Left.push_back({made.Id});
  Cell(from).reset();
  Cell(onto) = made;
  story.push_back({Happening::Merged, from, onto, made});
  for (const glm::ivec2 step : {glm::ivec2(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
    // At gives null beyond the edge, so cells at the border need no check of their own.
    const Item* beside = At(onto + step);
    if (!beside || beside->Box != BoxStage::Closed) continue;
    Cell(onto + step)->Box = BoxStage::HalfOpen;
    story.push_back({Happening::BoxOpened, onto, onto + step, *beside});
  }
}

// An empty row fills in the order x = 2, 3, 1, 4, 0, 5: the distance |2x - 5| is 1 for 2 and 3, 3
// for 1 and 4, and 5 for the ends, and the left one comes first among equals.
MergeBoard::Story MergeBoard::Generate(const MergeEventData::Newcomer& item, const IsFree& isFree) {
  const auto free = FreeCells(isFree);
  if (free.empty()) return {};
  // The lowest row is filled first, and each row from its middle.
  const glm::ivec2 cell = *std::ranges::min_element(
      free, {}, [](glm::ivec2 each) { return std::pair(each.y, std::abs(2 * each.x - (GridSize.x - 1))); });
  // The last free cell must not lock the board. If there is no pair, a twin of the smallest item
  // comes instead of the given one.
  const Item* twin = free.size() == 1 && !HasPair() ? Smallest() : nullptr;
  Cell(cell) = twin ? Item{twin->Id} : Item{item.ItemId, item.Box};
  return {{Happening::Generated, cell, cell, *At(cell)}};
}

MergeBoard::Story MergeBoard::ThrowWaiting(const IsFree& isFree) {
  Story story;
  // The sources can be listed beforehand, because thrown items have nothing to throw themselves;
  // only a merge adds that. Each successful throw fills a cell, so the loop ends.
  for (const glm::ivec2 source : Find([](const Item& item) { return !item.Left.empty(); }))
    while (ThrowOne(source, isFree, story)) continue;
  return story;
}
// False when this item can throw nothing more now.
bool MergeBoard::ThrowOne(glm::ivec2 source, const IsFree& isFree, Story& story) {
  auto& left = Cell(source)->Left;
  // Removes entries that are used up: after 3 throws of 3, nothing is left. This also keeps the
  // index into ThrownBy below within range if the event's data has become shorter.
  std::erase_if(left, [this](const Throws& each) {
    return std::cmp_greater_equal(each.Thrown, _data->ThrownBy(each.ItemId).size());
  });
  auto free = FreeCells(isFree);
  if (left.empty() || free.empty()) return false;
  // The nearest cell comes first, then the lower, then the left one. Around (2, 2) that is (2, 1),
  // (1, 2), (3, 2), (2, 3).
  std::ranges::sort(free, {}, [source](glm::ivec2 each) { return std::tuple(Squared(each - source), each.y, each.x); });
  const auto put = [&](glm::ivec2 cell, Happening::Kind what, const Item& item) {
    Cell(cell) = item;
    story.push_back({what, source, cell, item});
  };
  // As in Generate, the last free cell gets a twin if there is no pair. The count stays as it is,
  // so the item that was due still waits for the next free cell.
  if (const Item* twin = free.size() == 1 && !HasPair() ? Smallest() : nullptr) {
    put(free[0], Happening::Thrown, {twin->Id});
    return false;
  }
  const auto& next = _data->ThrownBy(left[0].ItemId)[size_t(left[0].Thrown)];
  const Item item{next.ItemId, next.Box};
  const bool isTwice = _isTwinDue && _data->ItemTypeOf(item.Id) == MergeItemType::Chest && CanGrow(item);
  // Nothing is counted yet, so the chest stays first in the queue until two cells are free.
  if (isTwice && free.size() < 2) return false;
  // Goes up once even if the chest lands twice, because the twin is extra.
  ++left[0].Thrown;
  put(free[0], Happening::Thrown, item);
  if (isTwice) {
    put(free[1], Happening::TwinThrown, item);
    _isTwinDue = false;
  }
  return true;
}

MergeBoard::Story MergeBoard::Take(glm::ivec2 cell) {
  if (!CanLift(cell) || IsMain(*At(cell))) return {};
  // Copied, because emptying the cell would destroy what At points to.
  const Item taken = *At(cell);
  Cell(cell).reset();
  return {{Happening::Taken, cell, cell, taken}};
}
// Take refuses items in boxes, so those stay on the board.
MergeBoard::Story MergeBoard::TakeAll() {
  Story story;
  for (const MergeItemType type : {MergeItemType::Chest, MergeItemType::Energy})
    for (const glm::ivec2 cell : Find([&](const Item& item) { return _data->ItemTypeOf(item.Id) == type; }))
      for (const Happening& taken : Take(cell)) story.push_back(taken);
  return story;
}

void MergeBoard::Revive() {
  // A free cell, a pair or something to take means that the player can still go on.
  if (!IsFull({}) || HasPair() || HasClaimable()) return;
  auto cells = Find([this](const Item& item) { return item.Box != BoxStage::Closed && IsMain(item) && CanGrow(item); });
  // Sorted by level, then by cell, so that the choice does not depend on chance.
  std::ranges::sort(cells, {}, [this](glm::ivec2 cell) { return std::tuple(LevelOf(*At(cell)), cell.x, cell.y); });
  const auto smallest = std::ranges::find_if(cells, [this](glm::ivec2 cell) { return CanLift(cell); });
  if (smallest == cells.end() || cells.size() < 2)
    return LogManager::LogError(LogTag::Merge, "Nothing is left to do on the board: {}", Text());
  const glm::ivec2 changed = *smallest;
  cells.erase(smallest);
  // Only the id changes; the item stays open and keeps its throws. The twin is the smallest of the
  // others and may lie in a half-open box. With level 2 half open and level 3 open, the open item
  // drops to level 2.
  Cell(changed)->Id = At(cells.front())->Id;
}
}  // namespace game
