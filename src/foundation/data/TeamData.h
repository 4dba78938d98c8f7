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
  // The first one, with a warning, for a badge that is not there.
  Colour GetBadgeColor(int badgeId) const;
  static std::shared_ptr<TeamBadgeColorDictionary> Read(const std::string& path);

  std::vector<Colour> ColorData;
  FIELDS(Record, ColorData)
};

// Where the balls of a team chest lie, left and right of it.
struct TeamChestPredeterminedPositions : Record {
  // The side's first place for an index beyond its last. Only left and right have places.
  Vec3 GetPosition(Direction side, int index) const;
  static std::shared_ptr<TeamChestPredeterminedPositions> Read(const std::string& path);

  std::vector<Vec3> PredeterminedLeftPositions, PredeterminedRightPositions;
  FIELDS(Record, PredeterminedLeftPositions, PredeterminedRightPositions)
};
}  // namespace game
