// The arithmetic below the board of a rescue level: curves, cells, and where things find their place.
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/drawing/PackedPicture.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "modes/rescue/layout/CatmullRom.h"
#include "modes/rescue/layout/DangerChain.h"
#include "modes/rescue/layout/DangerPathUtil.h"
#include "modes/rescue/layout/FillSolver.h"
#include "modes/rescue/layout/RescuePathArea.h"
#include "modes/rescue/scenery/RescueDanger.h"
#include "modes/rescue/scenery/RescueGameplayWallRockBreaker.h"
#include "tests/support/World.h"

namespace game {
namespace {
TEST(CatmullRomPath, IsWalkedEvenlyAndThroughAllKnots) {
  const CatmullRomPath line({{0, 0}, {4, 0}});
  EXPECT_EQ(line.Points().size(), 17u);
  EXPECT_EQ(line.Points().back(), Vec2(4, 0));
  EXPECT_NEAR(line.GetPosition(0.5f).x, 2, 1e-4);
  EXPECT_NEAR(line.GetPosition(7).x, 4, 1e-4);
  EXPECT_EQ(line.NearestT({9, 3}), 1);

  const CatmullRomPath bend({{0, 0}, {2, 0}, {2, 0}, {2, 3}});  // with one knot twice
  EXPECT_NEAR(bend.GetPosition(0).x, 0, 1e-4);
  EXPECT_NEAR(bend.GetPosition(1).y, 3, 1e-4);
  for (const Vec2 point : bend.Points()) EXPECT_TRUE(std::isfinite(point.x + point.y));
  const auto end = bend.GetFrame(1);
  EXPECT_NEAR(end.Tangent.y, 1, 0.05);
  EXPECT_NEAR(end.Normal.x, -1, 0.05);

  const CatmullRomPath knot({{3, 1}});
  EXPECT_FALSE(knot.IsValid());
  EXPECT_EQ(knot.GetPosition(0.5f), Vec2(3, 1));
}

TEST(FillGrid, KnowsHowFarEachCellLiesFromTheEdgeAndAlongThePath) {
  CellMask inside(9 * 5, true);
  inside[9 * 2 + 6] = false;
  FillGrid grid({9, 5, 1, {0, 0}}, inside);
  grid.BuildClearance(0);
  EXPECT_NEAR(grid.Clearance[9 * 2 + 2], 2.5, 1e-4) << "the rim counts as edge";
  EXPECT_NEAR(grid.Clearance[9 * 2 + 5], 0.5, 1e-4);
  EXPECT_EQ(grid.Clearance[9 * 2 + 6], 0);
  grid.BuildPathParam({{0.5f, 0.5f}, {8.5f, 0.5f}});
  EXPECT_LT(grid.PathParam[9 * 4], 0.1);
  EXPECT_GT(grid.PathParam[9 * 4 + 8], 0.9);
  EXPECT_FALSE(grid.IsReachable(9 * 2 + 6));

  const auto way = FindCenterline(grid, {0.5f, 2.5f}, {8.5f, 2.5f}, 1, 0.1f);
  ASSERT_GE(way.size(), 3u) << "around the hole";
  EXPECT_EQ(way.front(), Vec2(0.5f, 2.5f));
  EXPECT_EQ(way.back(), Vec2(8.5f, 2.5f));
}

TEST(RescuePathArea, CountsWhatLiesBetweenTwoPlaces) {
  RescuePathArea area;
  area.SetData({.WorldKnots = {{0, 0}, {10, 0}}, .CumulativeArea = {0, 1, 3, 6, 10}});
  EXPECT_NEAR(area.AreaBetween(0, 0.5f), 3, 1e-4);
  EXPECT_NEAR(area.AreaBetween(0, 0.625f), 4.5, 1e-4);
  EXPECT_NEAR(area.AreaBetween(0.75f, 0.25f), 5, 1e-4);
  EXPECT_NEAR(area.AreaBetween(0, 2), 10, 1e-4);
  EXPECT_FALSE(area.HasCell({5, 0}));
  EXPECT_NEAR(area.ProjectToT({5, 3}), 0.5, 0.05);
}

// A pit ten wide and ten deep, with squares and rocks for it.
FillRequest Pit(int squares) {
  FillRequest request;
  request.Grid = {100, 100, 0.1f, {0, 0}};
  request.Inside.assign(100 * 100, true);
  request.ItemPath = request.RockPath = request.WallPath = {{5, 0.2f}, {5, 9.8f}};
  const std::vector<Vec2> square{{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}};
  request.ItemPolygons.assign(size_t(squares), square);
  for (int i = 0; i < squares; ++i) request.ItemMatchGroups.push_back(i % 2);
  return request;
}

TEST(FillSolver, FillsFromTheStartAndKeepsRocksBeyondAGap) {
  const World world;
  FillRequest request = Pit(30);
  request.RockRadii.assign(200, 0.4f);
  request.SealRadius = 0.3f;
  request.AreaSliceCount = 4;
  const FillResult result = FillSolver::Solve(request);
  EXPECT_NEAR(result.CumulativeArea.back(), 100, 0.1);
  float highestItem = 0, lowestRock = 10;
  int rocks = 0;
  for (const PlacedCell& placed : result.Placed) {
    const float reach = placed.Kind == FillItemKind::Rock ? placed.Radius - 0.06f : 0.44f;
    EXPECT_GE(std::min(placed.Local.x, placed.Local.y), reach);
    EXPECT_LE(std::max(placed.Local.x, placed.Local.y), 10 - reach);
    if (placed.Kind == FillItemKind::Rock) {
      ++rocks;
      lowestRock = std::min(lowestRock, placed.Local.y);
    } else {
      EXPECT_EQ(rocks, 0) << "items come first";
      highestItem = std::max(highestItem, placed.Local.y);
    }
  }
  EXPECT_EQ(result.Placed.size() - size_t(rocks), 30u);
  EXPECT_GT(rocks, 20);
  EXPECT_LT(highestItem, 5) << "three rows, and what slides between";
  EXPECT_GE(lowestRock, highestItem);
  const FillResult again = FillSolver::Solve(request);
  EXPECT_TRUE(std::ranges::equal(result.Placed, again.Placed, {}, &PlacedCell::Cell, &PlacedCell::Cell));
}

TEST(FillSolver, LeavesNoKindThatCannotBeMatched) {
  World world;
  world.ExpectError("were removed again");
  FillRequest request = Pit(200);  // more than have room
  const FillResult result = FillSolver::Solve(request);
  std::map<int, int> counts;
  for (const PlacedCell& placed : result.Placed) ++counts[placed.ItemIndex % 2];
  EXPECT_GT(counts[0] + counts[1], 60);
  EXPECT_EQ(counts[0] % 3, 0);
  EXPECT_EQ(counts[1] % 3, 0);
  EXPECT_TRUE(FillSolver::Solve({}).Placed.empty());
}

// How much of a picture is seen at a point of the world.
float AlphaAt(const SpriteRenderer& picture, Vec2 point) {
  static std::map<std::string, std::pair<int, std::vector<uint8_t>>> pages;  // their width and pixels
  const Sprite& sprite = *picture.Sprite();
  const Vec2 place = Vec2(picture.Object().ToLocal({point, 0})) / sprite.Size + sprite.Pivot;
  if (std::min(place.x, place.y) < 0 || std::max(place.x, place.y) >= 1) return 0;
  auto& [width, pixels] = pages[sprite.Page];
  if (pixels.empty()) {
    const std::string file = ReadFile(std::filesystem::path(CONTENT_MADE) / (sprite.Page + ".page")).value();
    const PackedPicture page({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
    width = page.Sizes()[0].Width;
    pixels = PackedPicture::Unpack(page.Sizes()[0]);
  }
  const int x = int(sprite.Area.X + place.x * sprite.Area.Width),
            y = int(sprite.Area.Y + (1 - place.y) * sprite.Area.Height);
  return float(pixels[size_t(4 * (x + y * width) + 3)]) / 255;
}

TEST(ARescueLayout, HidesNothingThatMustBeTapped) {
  const World world({}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}});
  for (int type = 0; type < 4; ++type) {
    const auto layout = RescueLevelLayoutData::Read(RescueLevelLayoutType(type));
    const std::string name = RescueLevelDataUtils::NameOf(RescueLevelLayoutType(type));
    const auto pictures = Instantiate("RescueLevel/" + name + "/InnerVisual1").GetAllInTree<SpriteRenderer>();
    const CellGrid cells = layout->Grid();
    CellMask hidden = layout->BuildMask(layout->Areas.Item);
    for (int cell = 0; cell < cells.CellCount(); ++cell)
      hidden[cell] = hidden[cell] && std::ranges::any_of(pictures, [&](const SpriteRenderer* picture) {
        return picture->Object().Position().z < 0 && AlphaAt(*picture, cells.CellToLocal(cell)) > 0.5f;
      });
    FillGrid grid(cells, hidden);
    grid.BuildClearance(0);
    EXPECT_LT(std::ranges::max(grid.Clearance), 0.2) << name << ": half of a thing has room behind a picture";
  }
}

TEST(ARescueLayout, IsRefusedWhereNoPhoneCouldBuildIt) {
  const std::string good = ReadFile(std::filesystem::path(CONTENT_SOURCES) / "RescueS/Layout.json").value();
  const struct {
    std::string Part, Other;
  } cases[] = {{"[-0.92, 3.12]", "[2147483647, 3.12]"},
               {R"("VelocityIterations": 8)", R"("VelocityIterations": 100000)"},
               {R"("AreaSliceCount": 64)", R"("AreaSliceCount": 500000000)"},
               {R"("SealRadius": 0.3)", R"("SealRadius": 2147483647)"},
               {R"("SpawnAreaTolerance": 0.3)", R"("SpawnAreaTolerance": 1000000000)"},
               {R"("SpawnBoxSize": [2.5,)", R"("SpawnBoxSize": [1e308,)"}};
  for (const auto& [part, other] : cases) {
    World world({{"RescueS/Layout.json", std::string(good).replace(good.find(part), part.size(), other)}});
    world.ExpectError("cannot be played");
    EXPECT_FALSE(RescueLevelLayoutData::Read(RescueLevelLayoutType::S)) << other;
  }
}

TEST(DangerChainSolver, KeepsEachPieceAsLongAsItIsOnTheRoute) {
  const CatmullRomPath route({{0, 0}, {6, 0}, {8, 3}, {6, 6}, {0, 6}});
  const std::vector<DangerChainSolver::Bone> bones(6, {1, 180});
  const DangerSwerve::Shape still{.Amplitude = 0};
  const DangerChainSolver straight(route, DangerSwerve(still, route.Length()), bones);
  DangerChainSolver::Pose pose;
  for (const float head : {0.f, 7.f, 12.f, route.Length()}) {
    straight.Solve(head, true, pose);
    ASSERT_EQ(pose.JointPositions.size(), 7u);
    for (size_t i = 1; i < pose.JointPositions.size(); ++i) {
      EXPECT_NEAR(glm::distance(pose.JointPositions[i - 1], pose.JointPositions[i]), 1, 1e-3);
      if (head > 6) {
        const float t = route.NearestT(pose.JointPositions[i]);
        EXPECT_LT(glm::distance(route.GetPosition(t), pose.JointPositions[i]), 0.3) << head << " " << i;
      }
    }
  }
  straight.Solve(0, true, pose);
  EXPECT_LT(glm::distance(pose.JointPositions.back(), -6.f * route.GetTangent(0)), 0.01)
      << "straight on behind the route's start";

  const DangerSwerve swerve({}, route.Length()), again({}, route.Length());
  EXPECT_EQ(swerve.Evaluate(0), 0);
  EXPECT_EQ(swerve.Evaluate(route.Length()), 0);
  float most = 0;
  for (float way = 0; way < route.Length(); way += 0.1f) {
    EXPECT_EQ(swerve.Evaluate(way), again.Evaluate(way));
    most = std::max(most, std::abs(swerve.Evaluate(way)));
  }
  EXPECT_GT(most, 0.05);
  EXPECT_LE(most, 0.6);
  EXPECT_NEAR(DangerLean::Lean(10, 2, 55), 19.2, 0.1);
  EXPECT_NEAR(DangerLean::Lean(90, 2, 55), 54.8, 0.1);
}

TEST(DangerPathUtil, DrawsARouteEvenly) {
  const std::vector<Vec2> corner{{0, 0}, {1, 0}, {1, 0}, {1, 3}};
  EXPECT_THAT(DangerPathUtil::ResampleByArcLength(corner, 5),
              testing::ElementsAre(Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(1, 2), Vec2(1, 3)));
  EXPECT_EQ(DangerPathUtil::ResampleByArcLength(corner, 1).size(), 2u);
  EXPECT_EQ(DangerPathUtil::ResampleByArcLength({{2, 2}}, 5).size(), 1u);
  EXPECT_EQ(DangerPathUtil::NearestSegment(corner, {2, 2}), 2);
  EXPECT_EQ(DangerPathUtil::NearestSegment(corner, {1, -1}), 0) << "the first of several";
  EXPECT_EQ(DangerPathUtil::NearestSegment({{2, 2}}, {2, 2}), -1);
  EXPECT_EQ(DangerPathUtil::ClosestOnSegment({1, 0}, {1, 3}, {2, 9}), Vec2(1, 3));
}

TEST(DangerChase, IsAtTheWallWhenTheTimeIsUp) {
  const auto target = [](float wallT, float progress) {
    return DangerChase::TargetT(0.9f, wallT, 0.1f, false, progress);
  };
  EXPECT_NEAR(target(0.3f, 0), 0.9, 1e-5);
  EXPECT_NEAR(target(0.3f, 0.5f), 0.65, 1e-5);
  EXPECT_NEAR(target(0.3f, 1), 0.4, 1e-5);
  EXPECT_NEAR(target(0.85f, 1), 0.9, 1e-5) << "never away from a wall that is near";

  const RescueDangerConfig config;
  const auto [t, speed] = DangerChase::Advance(0.9f, 0.4f, config, 20, 0.5f);
  EXPECT_NEAR(0.9f - t, 0.1 * config.ChaseMaxSpeed / 20, 1e-4) << "a long frame is no leap";
  EXPECT_NEAR(speed, 1, 1e-4);
  EXPECT_EQ(DangerChase::Advance(0.4f, 0.4f, config, 20, 0.02f).SpeedRatio, 0);
}

TEST(AWall, BreaksWhatItsBoxTouches) {
  const FlatPose upright{{10, 0}, 90};
  const auto touches = [&](Vec2 point, float radius) {
    return RescueGameplayWallRockBreaker::Overlaps(upright, {2, 0.5f}, point, radius);
  };
  EXPECT_TRUE(touches({10, 2.4f}, 0.5f));
  EXPECT_FALSE(touches({12, 0}, 0.5f)) << "it stands";
  EXPECT_TRUE(touches({10.8f, 2.3f}, 0.45f)) << "its corner";
  EXPECT_FALSE(touches({10.8f, 2.4f}, 0.45f));
}
}  // namespace
}  // namespace game
