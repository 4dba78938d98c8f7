#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/physics2d/Collider2D.h"
#include "engine/scene/Fields.h"
#include "modes/rescue/layout/FillGrid.h"

namespace Data::RescueLevel {
class RescueLevelItemGenerationRule;
}
namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace game {
// The numbers stand in level files.
enum class RescueLevelLayoutType { None = -1, S, ArcWall, WallBridge, Atlas };
enum class RescueLevelLayoutPivot { Center, Bottom, Top };
enum class RescueLevelWallType { None, Directional, Arc };
enum class RescueLevelPathType { Item, Rock, Wall, ItemDirection, Danger };
enum class RescueLevelWinConditionType { None, WallProgress, RockProgress, ItemPercentage };
}  // namespace game

template <>
struct engine::EnumNames<game::RescueLevelLayoutPivot> {
  static constexpr std::string_view Names[] = {"Center", "Bottom", "Top"};
};
template <>
struct engine::EnumNames<game::RescueLevelPathType> {
  static constexpr std::string_view Names[] = {"Item", "Rock", "Wall", "ItemDirection", "Danger"};
};
template <>
struct engine::EnumNames<game::RescueLevelWinConditionType> {
  static constexpr std::string_view Names[] = {"None", "WallProgress", "RockProgress", "ItemPercentage"};
};

namespace game {
// When the level is won: when the wall, or the last rock, has come that far along its path, or when that share of all
// things is matched.
struct RescueLevelWinConfig : Record {
  RescueLevelWinConditionType Type = RescueLevelWinConditionType::None;
  float TargetT = 0;
  FIELDS(Record, Type, TargetT)
};
// How the pile is laid out; FillRequest explains it.
struct RescueLevelFillerConfig : Record {
  float ItemOverlap = 0, RockOverlap = 0, SealRadius = 0, GravityBlend = 0, EdgePadding = 0;
  Vec2 GravityDir{0, -1};
  int AreaSliceCount = 0;
  FIELDS(Record, ItemOverlap, RockOverlap, SealRadius, GravityBlend, EdgePadding, GravityDir, AreaSliceCount)
};
// How fast the wall is pushed, how densely things may fill the space before it, and how much room it needs to start.
struct RescueLevelWallPushConfig : Record {
  float PushSpeed = 0, PackingDensity = 1, MinFreeArea = 0;
  FIELDS(Record, PushSpeed, PackingDensity, MinFreeArea)
};
// A box beside the board, out of which new things are thrown.
struct RescueSpawnerData : Record {
  Vec2 SpawnPosition{0};
  float SpawnInterval = 0.15f;        // seconds from one throw to the next
  Vec2 SpawnBoxSize{0};               // width of its mouth, and depth
  Vec2 SpawnBoxDirection{0};          // towards its mouth
  bool SpawnRandomPlacement = false;  // not always from its middle
  FIELDS(Record, SpawnPosition, SpawnInterval, SpawnBoxSize, SpawnBoxDirection, SpawnRandomPlacement)
};
struct RescueLevelSpawnConfig : Record {
  std::vector<RescueSpawnerData> ItemSpawners, RockSpawners;  // only the first of each is used
  float SpawnAreaTolerance = 0, SpawnRetryInterval = 0, SpawnRetryForce = 0;
  FIELDS(Record, ItemSpawners, RockSpawners, SpawnAreaTolerance, SpawnRetryInterval, SpawnRetryForce)
};
struct RescueLevelPhysicsMaterialConfig : Record {
  float Friction = 0, Bounciness = 0;
  Combine2D FrictionCombine = Combine2D::Mean, BounceCombine = Combine2D::Maximum;
  FIELDS(Record, Friction, Bounciness, FrictionCombine, BounceCombine)

  Surface2D Surface() const { return {Friction, Bounciness, FrictionCombine, BounceCombine}; }
};
struct RescueLevelItemPhysicsConfig : Record {
  RescueLevelPhysicsMaterialConfig MatchItem, Rock;
  float MatchItemMass = 1, RockMass = 0.2f;
  RescueLevelItemPhysicsConfig() {
    MatchItem.Friction = 0.05f;
    MatchItem.FrictionCombine = Combine2D::Minimum;
    Rock.Friction = 0.25f;
  }
  FIELDS(Record, MatchItem, Rock, MatchItemMass, RockMass)
};
struct RescueLevelPath : Record {
  RescueLevelPathType Type{};
  std::vector<Vec2> Points;
  FIELDS(Record, Type, Points)
};
// The areas where things may lie, where rocks may lie, and over which the wall sweeps. Each may have several outlines.
struct RescueLevelAreas : Record {
  std::vector<std::vector<Vec2>> Item, Rock, Wall;
  FIELDS(Record, Item, Rock, Wall)
};

// The board of rescue levels of one type: the file Rescue<type>/Layout. Units are those of the world, around the middle
// of the board.
struct RescueLevelLayoutData : Record {
  RescueLevelLayoutPivot Pivot{};  // which edge of the screen the board keeps inside
  float ReferenceHeight = 20.6f;   // of the pictures behind the board
  float StopPhysicsWait = 5;       // seconds after the last touch
  int VelocityIterations = 3, PositionIterations = 1;
  RescueLevelWallPushConfig PushConfig;
  RescueLevelWinConfig WinConfig;
  RescueLevelFillerConfig FillerConfig;
  float CellSize = 0.1f;
  RescueLevelAreas Areas;
  std::vector<RescueLevelPath> Paths;
  std::vector<std::vector<Vec2>> BackgroundColliderPaths;  // what nothing passes through
  RescueLevelSpawnConfig SpawnConfig;
  RescueLevelItemPhysicsConfig ItemPhysics;
  FIELDS(Record, Pivot, ReferenceHeight, StopPhysicsWait, VelocityIterations, PositionIterations, PushConfig, WinConfig,
         FillerConfig, CellSize, Areas, Paths, BackgroundColliderPaths, SpawnConfig, ItemPhysics)

  // Null, with the reason in the log, if there is no such layout or nobody could win on it.
  static std::shared_ptr<RescueLevelLayoutData> Read(RescueLevelLayoutType type);
  // Whether all points are near enough to belong to a board.
  static bool IsNear(const std::vector<Vec2>& points);

  // Covers all areas.
  CellGrid Grid() const;
  CellMask BuildMask(const std::vector<std::vector<Vec2>>& outlines) const;
  // The path of items replaces any other one that the layout lacks. Empty if that is missing, too.
  const std::vector<Vec2>& GetPath(RescueLevelPathType type) const;
  // How far the board moves up or down to stay on the screen, and how far the pictures behind it move to leave no gap.
  float PivotOffsetY(float screenBottom, float screenTop) const;
  float CoverOffsetY(float boardOffsetY, float screenBottom, float screenTop) const;
};

struct RescueLevelDataUtils {
  static constexpr auto RescueTutorialLevelName = "RescueLevel_Tutorial";
  using Rules = google::protobuf::RepeatedPtrField<Data::RescueLevel::RescueLevelItemGenerationRule>;

  // Take the number in a level file, and the name or number in a configuration or table, in which blanks and case do
  // not count. None, with a line in the log, if there is no such layout.
  static RescueLevelLayoutType GetLayoutType(int index);
  static RescueLevelLayoutType ParseLayoutType(const std::string& text);
  static std::string NameOf(RescueLevelLayoutType type);
  // The folder of its content, which is also the name of its download group.
  static std::string FolderOf(RescueLevelLayoutType type) { return "Rescue" + NameOf(type); }
  static RescueLevelWallType GetWallType(RescueLevelLayoutType type);
  // The share of rocks in what is thrown in next, from 0 to 1. `progress` is the share of all things thrown in so far.
  static float GetRockShareAt(const Rules& rules, float progress);
};
}  // namespace game
