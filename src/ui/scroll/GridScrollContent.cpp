#include "ui/scroll/GridScrollContent.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace game {
struct GridScrollContent::Box {
  std::string Id;
  Ref<RectFrame> View;
  bool IsMade;            // the view was made by the grid, for a box that holds others
  Vec2 FrameSize, Scale;  // of the view when it was added; a press may shrink it later
  GridStylingBehavior Style;
  int Priority;
  std::vector<std::unique_ptr<Box>> Inner{};
  Vec2 Size{0};

  // Sizes this box and all boxes inside. `around` is the room in the box around it.
  void Arrange(Vec2 around);

 private:
  struct Row {
    std::vector<Box*> Boxes{};
    Vec2 Size{0};
  };
  void Place(const std::vector<Row>& rows, Vec2 room, float height) const;
};
COMPONENT(GridScrollContent);

static std::optional<float> FixedSize(std::optional<float> size, std::optional<float> percentage, float of) {
  return size || !percentage ? size : of * *percentage / 100;
}

void GridScrollContent::Box::Arrange(Vec2 around) {
  around -= 2.f * Vec2(Style.MarginX, Style.MarginY);
  const auto width = FixedSize(Style.Width, Style.WidthPercentage, around.x);
  const auto height = FixedSize(Style.Height, Style.HeightPercentage, around.y);
  const Vec2 room(width.value_or(around.x), height.value_or(around.y));

  std::vector<Row> rows;
  Vec2 content(0);
  for (const auto& box : Inner) {
    box->Arrange(room);
    constexpr float rounding = 0.001f;
    if (rows.empty() || rows.back().Size.x + box->Size.x > room.x + rounding) rows.emplace_back();
    Row& row = rows.back();
    row.Boxes.push_back(box.get());
    row.Size = {row.Size.x + box->Size.x, std::max(row.Size.y, box->Size.y)};
    content.x = std::min(room.x, std::max(content.x, row.Size.x));
  }
  for (const Row& row : rows) content.y += row.Size.y;
  const Vec2 own = FrameSize * Scale;
  Size = {width.value_or(std::max(content.x, own.x)), height.value_or(std::max(content.y, own.y))};
  Size += 2.f * Vec2(Style.PaddingX, Style.PaddingY);
  if (View) View->SetSize(Size / Scale);
  Place(rows, room, content.y);
}

void GridScrollContent::Box::Place(const std::vector<Row>& rows, Vec2 room, float height) const {
  if (rows.empty()) return;
  using enum game::HorizontalAlignment;
  const bool isSpread = Style.VerticalAlignment == game::VerticalAlignment::EquallySpaced;
  const float rowGap = isSpread ? (room.y - height) / float(rows.size()) : 0;
  float y = Size.y / 2 - rowGap / 2;
  for (const Row& row : rows) {
    const float left = room.x - row.Size.x;
    const float gap = Style.HorizontalAlignment == EquallySpaced ? left / float(row.Boxes.size()) : 0;
    float x = (Style.HorizontalAlignment == NoGapEquallySpaced ? left : gap) / 2 - room.x / 2;
    for (const Box* box : row.Boxes) {
      if (box->View) box->View->Object().SetLocalPosition({x + box->Size.x / 2, y - row.Size.y / 2, 0});
      x += box->Size.x + gap;
    }
    y -= row.Size.y + rowGap;
  }
}

GridScrollContent::~GridScrollContent() = default;

static RectFrame& MakeView(const std::string& id, SceneObject& parent) {
  auto& view = SceneObject::Create("GridEntry_" + id, &parent).Add<RectFrame>();
  view.SetSize({0, 0});
  return view;
}

GridScrollContent::Box& GridScrollContent::Find(const std::string& id) const {
  const auto found = std::ranges::find(_entries, id, &Box::Id);
  Assert(found != _entries.end(), "the grid has no box " + id);
  return **found;
}

void GridScrollContent::AddChild(const std::string& id, RectFrame* view, const GridStylingBehavior& style,
                                 const std::string& parentId, int priority) {
  Assert(std::ranges::find(_entries, id, &Box::Id) == _entries.end(), "the grid has a box of that name: " + id);
  if (!_mainGrid)
    _mainGrid = std::make_unique<Box>(
        Box{{}, &MakeView("MainGrid", Object()), true, Vec2(0), Vec2(1), {.WidthPercentage = 100}, 0});
  Box& parent = parentId.empty() ? *_mainGrid : Find(parentId);
  SceneObject& place = parent.View->Object();
  const bool isMade = !view;
  if (isMade)
    view = &MakeView(id, place);
  else
    view->Object().SetParent(&place, false);
  const auto next = std::ranges::upper_bound(parent.Inner, priority, {}, [](auto& box) { return box->Priority; });
  const auto added = parent.Inner.insert(
      next, std::make_unique<Box>(Box{id, view, isMade, view->Size(), view->Object().LocalScale(), style, priority}));
  _entries.push_back(added->get());
  _isArranged = false;
}
void GridScrollContent::SetStylingBehavior(const std::string& id, const GridStylingBehavior& style) {
  Find(id).Style = style;
  _isArranged = false;
}
void GridScrollContent::RemoveAllChildren() {
  for (const Box* box : _entries) {
    if (!box->View || box->IsMade) continue;
    box->View->SetSize(box->FrameSize);
    box->View->Object().SetParent(&Object());
  }
  if (_mainGrid) _mainGrid->View->Object().DestroyNow();
  _mainGrid.reset();
  _entries.clear();
  _isArranged = true;
}

void GridScrollContent::Arrange() const {
  if (std::exchange(_isArranged, true)) return;
  _mainGrid->Arrange(_contentRect->Size());
  _mainGrid->View->Object().SetLocalPosition({0, -_mainGrid->Size.y / 2, 0});
}

float GridScrollContent::GetHeight() const {
  Arrange();
  return _mainGrid ? _mainGrid->Size.y : 0;
}
Vec2 GridScrollContent::EntryPosition(int index) const {
  Arrange();
  return Object().ToLocal(_entries.at(size_t(index))->View->Object().Position());
}
Vec2 GridScrollContent::GetLocalPositionOfEntry(const std::string& id) const {
  Arrange();
  return Object().ToLocal(Find(id).View->Object().Position());
}
float GridScrollContent::GetHeightOfEntry(const std::string& id) const {
  Arrange();
  return Find(id).Size.y;
}
}  // namespace game
