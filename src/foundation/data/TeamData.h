#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"
#include "foundation/helpers/Direction.h"

namespace game {
// The colour that goes with each team badge, by the badge's number.
struct TeamBadgeColorDictionary : Record {
  // Logs a warning and returns the first colour when there is no such badge.
  Colour GetBadgeColor(int badgeId) const;
  static std::shared_ptr<TeamBadgeColorDictionary> Read(const std::string& path);

  std::vector<Colour> ColorData;
  FIELDS(Record, ColorData)
};

// Where the balls of a team chest lie, left and right of it.
struct TeamChestPredeterminedPositions : Record {
  // Returns the first position of that side when the index is too high. Only Left and Right have positions.
  Vec3 GetPosition(Direction side, int index) const;
  static std::shared_ptr<TeamChestPredeterminedPositions> Read(const std::string& path);

  std::vector<Vec3> PredeterminedLeftPositions, PredeterminedRightPositions;
  FIELDS(Record, PredeterminedLeftPositions, PredeterminedRightPositions)
};
}  // namespace game
