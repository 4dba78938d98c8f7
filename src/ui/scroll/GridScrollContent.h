#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/RectFrame.h"
#include "ui/scroll/ScrollContent.h"

namespace game {
// How the boxes of one row share what is left of its width.
enum class HorizontalAlignment { EquallySpaced, AlignToStart, NoGapEquallySpaced };
enum class VerticalAlignment { AlignToStart, EquallySpaced };

// How large a box of a grid is, and how it places the boxes inside it. Without a width or height it is as large as its
// view or as what lies in it.
struct GridStylingBehavior {
  // Percentages are those of the box around this one. A fixed size takes precedence.
  std::optional<float> WidthPercentage{}, Width{}, HeightPercentage{}, Height{};
  float MarginX = 0, MarginY = 0;    // what the percentages leave out on both sides
  float PaddingX = 0, PaddingY = 0;  // added on both sides
  game::HorizontalAlignment HorizontalAlignment = game::HorizontalAlignment::EquallySpaced;
  game::VerticalAlignment VerticalAlignment = game::VerticalAlignment::AlignToStart;
};

// Boxes in rows, like words in a text: a row that is full goes on below. Boxes can hold boxes.
//   grid.AddChild("cards", nullptr, {.WidthPercentage = 100});
//   for (auto& card : cards) grid.AddChild(card.Id, &card.Frame(), {.WidthPercentage = 33.3f}, "cards");
class GridScrollContent : public ScrollContent {
 public:
  ~GridScrollContent() override;
  void LateUpdate() override { Arrange(); }

  // Adds a box inside the box `parentId`, or directly to the grid if that is empty. Without a view, the box is there to
  // hold others. A view becomes a child of the outer box's view, and takes the size of its own box before it is drawn.
  // Boxes of a lower priority come first, those of equal priority in the order in which they were added.
  void AddChild(const std::string& id, RectFrame* view, const GridStylingBehavior& style = {},
                const std::string& parentId = {}, int priority = 0);
  void SetStylingBehavior(const std::string& id, const GridStylingBehavior& style);
  // Gives the views back their original size and leaves them as children of the content. The code that made them must
  // remove them.
  void RemoveAllChildren();

  // The middle of the entry, relative to the content.
  Vec2 GetLocalPositionOfEntry(const std::string& id) const;
  float GetHeightOfEntry(const std::string& id) const;

  float GetHeight() const override;
  int EntryCount() const override { return int(_entries.size()); }
  Vec2 EntryPosition(int index) const override;

 private:
  struct Box;
  Box& Find(const std::string& id) const;
  // Lays the grid out if boxes were added or changed since the last call.
  void Arrange() const;

  Ref<RectFrame> _contentRect;  // its width is that of the grid
  std::unique_ptr<Box> _mainGrid;
  std::vector<Box*> _entries;  // in the order in which they were added
  mutable bool _isArranged = true;
  FIELDS(ScrollContent, _contentRect)
};
}  // namespace game
