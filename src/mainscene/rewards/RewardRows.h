#pragma once
#include <cstddef>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// How rewards stand in rows: how many are in each, from above.
using RewardRows = std::vector<int>;
// The usual rows for that many rewards. If there are too many, the last row takes the rest.
const RewardRows& RowsFor(size_t count);
// Divides the rewards into that many rows of nearly the same length.
RewardRows EvenRows(int count, int rows);

struct RewardPlace {
  int Column, Row;
  float X, Y;  // from the middle of all rows, in columns and rows
  int InRow;   // how many stand in this row
};
RewardPlace PlaceInRows(const RewardRows& rows, size_t index);
}  // namespace game
