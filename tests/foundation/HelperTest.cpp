/*
 * Checks small helpers with worked values: directions and their mirrors, Bezier paths, number
 * mapping, bits, and the place where a collected thing appears. Tables pair an input with the
 * expected results, so a new case is one more row. The last test alone sets up a world.
 */
#include <gmock/gmock.h>

#include "foundation/helpers/BezierUtils.h"
#include "foundation/helpers/Direction.h"
#include "foundation/helpers/DisplayUtils.h"
#include "foundation/helpers/MathUtils.h"
#include "tests/support/World.h"

namespace game {
namespace {
using D = DirectionExtensions;

TEST(Directions, KnowTheirMirrorsPartsAndAngles) {
  using enum Direction;
  struct Row {
    Direction Itself, Opposite, HorizontalMirror, VerticalMirror, Horizontal, Vertical;
    int Angle, Index;
  };
  // The horizontal mirror swaps up and down, so Left stays Left under it, and the vertical mirror
  // swaps left and right. Diagonals split into two parts but have no orthogonal index. A value
  // that names no direction, such as 12, behaves like None.
  for (const Row& row : {Row{Up, Down, Down, Up, None, Up, 90, 0},
                         {UpRight, DownLeft, DownRight, UpLeft, Right, Up, 45, -1},
                         {Left, Right, Left, Right, Left, None, 180, 3},
                         {DownLeft, UpRight, UpLeft, DownRight, Left, Down, -135, -1},
                         {None, None, None, None, None, None, 0, -1},
                         {Direction(12), None, None, None, None, None, 0, -1}}) {
    SCOPED_TRACE(int(row.Itself));
    EXPECT_EQ(D::Opposite(row.Itself), row.Opposite);
    EXPECT_EQ(D::HorizontalMirror(row.Itself), row.HorizontalMirror);
    EXPECT_EQ(D::VerticalMirror(row.Itself), row.VerticalMirror);
    EXPECT_EQ(D::HorizontalComponent(row.Itself), row.Horizontal);
    EXPECT_EQ(D::VerticalComponent(row.Itself), row.Vertical);
    EXPECT_EQ(D::Angle(row.Itself), row.Angle);
    EXPECT_EQ(D::OrthogonalIndex(row.Itself), row.Index);
  }
  // The length of the step must not matter, just where it points.
  for (const Direction direction : D::AllDirections) EXPECT_EQ(D::FindDirection(D::Step(direction) * 5), direction);
  // This lies between Right and UpRight, and the answer is None instead of the nearest one.
  EXPECT_EQ(D::FindDirection({2, 1}), None);
}

TEST(Bezier, RunsFromStartToEnd) {
  const Vec3 start(0), bend(0, 4, 0), end(4, 0, 0);
  const auto path = BezierUtils::CalculateCubicBezierPath(start, bend, end, 4);
  ASSERT_EQ(path.size(), 5u);
  EXPECT_EQ(path.front(), start);
  EXPECT_EQ(path.back(), end);
  // The values fit a cubic curve whose first control point is the bend and whose second is the
  // end. Halfway, x is 3/8 of 4 plus 1/8 of 4, which is 2, and y is 3/8 of 4, which is 1.5.
  EXPECT_EQ(path[2], Vec3(2, 1.5f, 0));
  EXPECT_EQ(BezierUtils::CalculateLength({{0, 0, 0}, {0, 3, 0}, {4, 3, 0}}), 7);
}

TEST(Numbers, AreMappedAndCounted) {
  EXPECT_EQ(MathUtils::MapValue(15, 0, 10, 0, 100), 150);
  // The target range may run backwards; 15 is past the end of the source range and stops at 0.
  EXPECT_EQ(MathUtils::MapValueClamped(15, 0, 10, 1, 0), 0);
  // A ring of eight steps whose first and last take a quarter each.
  const std::pair<float, float> fills[] = {{-1, 0},           {0, 0}, {0.125f, 0.25f}, {0.5f, 0.5f}, {0.875f, 0.75f},
                                           {0.9375f, 0.875f}, {2, 1}};
  // Between the end steps the fill runs evenly from 0.25 to 0.75. A share of 0.9375 is halfway
  // through the last step, so it gives 0.75 + 0.25 / 2 = 0.875.
  for (const auto& [share, fill] : fills)
    EXPECT_FLOAT_EQ(MathUtils::GetFillRatio(share, 0.125f, 0.125f, 0.25f, 0.25f), fill) << share;

  // Bit numbers wrap at 32, so 32 means bit 0.
  EXPECT_TRUE(BitwiseUtils::IsBitSet(1, 32));
  int flags = 0;
  // Bit 31 is the sign bit. Setting and clearing it again must leave bit 1 alone, which is the
  // value 2.
  BitwiseUtils::ChangeBit(flags, 31, true);
  BitwiseUtils::ChangeBit(flags, 1, true);
  BitwiseUtils::ChangeBit(flags, 31, false);
  EXPECT_EQ(flags, 2);
  EXPECT_EQ(BitwiseUtils::GetNumberOfSetBits(7), 3);
  EXPECT_EQ(BitwiseUtils::GetNumberOfSetBits(-1), 0);
}

TEST(CollectedThings, ComeOutTowardsTheMiddle) {
  World world;
  EXPECT_EQ(DisplayUtils::GetCollectObjectPosition(2, 1, -1), Vec3(-2.48f, -0.198f, 0));
  EXPECT_EQ(DisplayUtils::GetCollectObjectPosition(10, 9, 1), Vec3(1.91f, 0.28f, 0));
  // Neither pair has an exact place: index 2 is past the last of two, for one. The result may lie
  // within half a unit of (2, 0).
  for (const auto& [total, index] : {std::pair{5, 0}, {2, 2}}) {
    const Vec3 anywhere = DisplayUtils::GetCollectObjectPosition(total, index, -1);
    EXPECT_TRUE(std::abs(anywhere.x - 2) <= 0.5f && std::abs(anywhere.y) <= 0.5f);
  }
}
}  // namespace
}  // namespace game
