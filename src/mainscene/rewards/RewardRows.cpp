/*
 * Computes how many rewards stand in each row, and where each one stands around the common middle.
 */
#include "mainscene/rewards/RewardRows.h"

#include <algorithm>
#include <iterator>

namespace game {
const RewardRows& RowsFor(size_t count) {
  static const RewardRows rows[] = {{1},          {2},          {2, 1},       {2, 2},      {3, 2},    {3, 3},
                                    {4, 3},       {4, 4},       {3, 3, 3},    {4, 3, 3},   {4, 4, 3}, {4, 4, 4},
                                    {4, 4, 3, 2}, {4, 4, 4, 2}, {4, 4, 4, 3}, {4, 4, 4, 4}};
  // Entry n - 1 adds up to n. A count of 0 uses the first entry, and one above 16 the last.
  return rows[std::clamp<size_t>(count, 1, std::size(rows)) - 1];
}
RewardRows EvenRows(int count, int rows) {
  RewardRows lengths;
  // The upper rows take what is left over: 7 in 3 rows gives 3, 2, 2.
  for (int row = 0; row < rows; ++row) lengths.push_back((count + rows - row - 1) / rows);
  return lengths;
}
RewardPlace PlaceInRows(const RewardRows& rows, size_t index) {
  int row = 0, column = int(index);
  while (row + 1 < int(rows.size()) && column >= rows[size_t(row)]) column -= rows[size_t(row++)];
  // With rows {3, 2}, index 4 is column 1 of row 1, at X 0.5 and Y -0.5.
  const int inRow = rows[size_t(row)];
  return {column, row, float(column) - float(inRow - 1) / 2, float(rows.size() - 1) / 2 - float(row), inRow};
}
}  // namespace game
