/*
 * Turns a level and its layout into a pile on the board. PrepareLevelLayout draws candidates from
 * the given generator, lets FillSolver decide which of them lie where, and keeps both the
 * candidates and the result. RebuildBoard can then run as often as needed: it clears the board,
 * spawns what was placed from the pools, and refreshes the path area and the world paths. The
 * solver's indexes point into _items and _rocks, so these lists must not change between solving
 * and rebuilding.
 */
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/ShuffleUtils.h"
#include "foundation/logging/LogManager.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueGameplayPoolingService.h"
#include "modes/rescue/pile/RescueLayers.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "modes/rescue/pile/RescueMatchItemCatalog.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(RescueLevelLayoutBuilder);

// More than any board has room for.
static constexpr int RockCandidatePool = 1000;

// Solve needs both lists of candidates, and things are chosen before rocks because they share the
// generator. The walls are built here and not in RebuildBoard; a second call would add a second
// set.
void RescueLevelLayoutBuilder::PrepareLevelLayout(std::shared_ptr<const RescueLevelLayoutData> layout,
                                                  const RescueLevelData& level, IRandom& random) {
  _layout = std::move(layout);
  PlaceOnScreen();
  ChooseItems(level, random);
  ChooseRocks(level, random);
  Solve();
  BuildWalls();
}

void RescueLevelLayoutBuilder::PlaceOnScreen() {
  const auto& camera = CameraService::Instance();
  const float bottom = camera.GetBottomPosition(false), top = camera.GetTopPosition(false);
  // The board's offset comes first, as the cover's is worked out from it.
  const float board = _layout->PivotOffsetY(bottom, top);
  _layoutRoot->SetLocalPosition({0, board, 0});
  _visualsContainer->SetLocalPosition({0, _layout->CoverOffsetY(board, bottom, top), 0});
}

// All draws come from one generator in a fixed order: the same seed gives the same pile.
void RescueLevelLayoutBuilder::ChooseItems(const RescueLevelData& level, IRandom& random) {
  std::vector<const RescueLevelItemData*> all;
  const auto counts = RescueMatchItemCatalog::Instance().ResolveItems(level, RescueMatchItemCatalog::Entries::Items);
  // Holds pointers into `counts`, which therefore has to outlive `all`. A count of 6 enters the
  // same data six times; ResolveItems lets no count below 0 through, so the cast cannot wrap.
  for (const auto& [data, count] : counts) all.insert(all.end(), size_t(count), &data);
  if (all.empty())
    LogManager::LogWarning(LogTag::RescueLevel,
                           "[RescueLayout] The level asks for no items — check its item types and counts.");
  ShuffleUtils::Shuffle(random, all);
  _items.clear();
  for (const RescueLevelItemData* data : all) {
    // Two declarators, so the angle is drawn before the spin. As arguments of one function call,
    // their order would be open.
    const int angle = random.Next(0, data->AngleCount()), spin = random.Next(0, RescueLevelItemData::SpinSteps);
    _items.push_back({*data, angle, spin});
  }
}
void RescueLevelLayoutBuilder::ChooseRocks(const RescueLevelData& level, IRandom& random) {
  _rocks.clear();
  const auto types = RescueMatchItemCatalog::Instance().ResolveRockTypes(level);
  const float total = RescueRockTypeWeight::TotalWeight(types);
  // Without a usable type there are no rocks; PickIndex would return -1 below, which is no valid
  // index.
  if (total <= 0) return;
  for (int i = 0; i < RockCandidatePool; ++i) {
    const int type = RescueRockTypeWeight::PickIndex(types, total * random.Next(0.f, 1.f));
    const RescueLevelItemData& data = types[size_t(type)].Data;
    // The spin stays 0 and costs no draw: a rock's collider is a circle, which spinning does not
    // change.
    _rocks.push_back({data, random.Next(0, data.AngleCount()), 0});
  }
}

FillRequest RescueLevelLayoutBuilder::RequestFor(const RescueLevelLayoutData& layout) {
  FillRequest request;
  request.Grid = layout.Grid();
  const auto maskOf = [&](const std::vector<std::vector<Vec2>>& outlines) {
    return outlines.empty() ? CellMask() : layout.BuildMask(outlines);
  };
  request.ItemRegion = layout.BuildMask(layout.Areas.Item);
  // A layout without an area for rocks lets them lie wherever things may.
  request.RockRegion = layout.Areas.Rock.empty() ? request.ItemRegion : maskOf(layout.Areas.Rock);
  request.WallRegion = maskOf(layout.Areas.Wall);
  request.Inside = request.ItemRegion;
  // Joins both regions cell by cell. This relies on the two masks having the same size, which is
  // why both are built from the same layout.
  for (size_t i = 0; i < request.Inside.size(); ++i) request.Inside[i] |= request.RockRegion[i];
  request.ItemPath = layout.GetPath(RescueLevelPathType::Item);
  request.RockPath = layout.GetPath(RescueLevelPathType::Rock);
  request.WallPath = layout.GetPath(RescueLevelPathType::Wall);
  const RescueLevelFillerConfig& filler = layout.FillerConfig;
  // A direction of almost no length cannot be normalized, so it becomes straight down. The
  // projection below grows the further a cell lies along this direction: with (0, -1), a cell at
  // (2, -3) gets 3 and one at (2, 1) gets -1.
  const Vec2 down = glm::length(filler.GravityDir) > 1e-4f ? glm::normalize(filler.GravityDir) : Vec2(0, -1);
  for (int cell = 0; cell < request.Grid.CellCount(); ++cell)
    request.GravityProj.push_back(glm::dot(down, request.Grid.CellToLocal(cell)));
  request.GravityBlend = filler.GravityBlend;
  request.SealRadius = filler.SealRadius;
  request.EdgePadding = filler.EdgePadding;
  request.ItemOverlap = filler.ItemOverlap;
  request.RockOverlap = filler.RockOverlap;
  request.AreaSliceCount = filler.AreaSliceCount;
  return request;
}
void RescueLevelLayoutBuilder::Solve() {
  FillRequest request = RequestFor(*_layout);
  // Pushed in the order of the list, so that an index from the solver finds its candidate again in
  // RebuildBoard; the same holds for the rocks below. Things with the same ItemId share a match
  // group.
  for (const Candidate& item : _items) {
    request.ItemPolygons.push_back(item.Data.Footprint(item.AngleIndex, item.SpinStep));
    request.ItemMatchGroups.push_back(item.Data.ItemId);
  }
  // A radius of 2 goes in as 2 * 0.65 = 1.3, with the same factor that ColliderScale gives a rock
  // in play.
  for (const Candidate& rock : _rocks)
    request.RockRadii.push_back(rock.Data.AngleRadius(rock.AngleIndex) * RescueLevelRockItem::RadiusScale);
  _result = FillSolver::Solve(request);
}

void RescueLevelLayoutBuilder::BuildWalls() {
  SceneObject& walls = SceneObject::Create("Walls", &LayoutRoot());
  for (const auto& outline : _layout->BackgroundColliderPaths) {
    SceneObject& wall = SceneObject::Create("Wall", &walls);
    wall.SetLayer(RescueLayers::Wall);
    wall.Add<PolygonCollider2D>().SetOutline(outline);
  }
}

std::vector<Vec2> RescueLevelLayoutBuilder::ToWorld(const std::vector<Vec2>& points) const {
  std::vector<Vec2> world;
  for (const Vec2 point : points) world.emplace_back(LayoutRoot().ToWorld({point, 0}));
  return world;
}

void RescueLevelLayoutBuilder::RebuildBoard() {
  auto& area = RescueGameplayAreaService::Instance();
  auto& pools = RescueGameplayPoolingService::Instance();
  // Has to come before the loop, since Initialize registers each new item with this area.
  area.ClearBoard();
  _itemCounts.clear();
  for (const PlacedCell& placed : _result.Placed) {
    const bool isRock = placed.Kind == FillItemKind::Rock;
    // ItemIndex counts within the list of its own kind: thing 4 and rock 4 are different
    // candidates.
    const Candidate& candidate = (isRock ? _rocks : _items)[size_t(placed.ItemIndex)];
    const char* path = isRock ? RescueGameplayPoolingService::RockPath : RescueGameplayPoolingService::MatchItemPath;
    auto& item = static_cast<RescueLevelItem&>(pools.Spawn(path, &LayoutRoot()));
    item.Object().SetLocalPosition({placed.Local, 0});
    item.Initialize(candidate.Data, candidate.AngleIndex, candidate.SpinStep);
    // Counts what the solver placed, not what the level asked for, and leaves rocks out.
    if (!isRock) ++_itemCounts[candidate.Data.ItemId];
  }
  // The knots and the matrix are taken from the root as it stands now. If the root is moved later,
  // they and the world paths below are out of date until the next call.
  _pathArea.SetData({.WorldKnots = ToWorld(_layout->GetPath(RescueLevelPathType::Wall)),
                     .CumulativeArea = _result.CumulativeArea,
                     .CellT = _result.CellT,
                     .WallCell = _result.WallCell,
                     .Grid = _layout->Grid(),
                     .WorldToLocal = glm::inverse(LayoutRoot().WorldMatrix())});
  for (const RescueLevelPath& path : _layout->Paths) area.SetWorldPath(path.Type, CatmullRomPath(ToWorld(path.Points)));
}
}  // namespace game
