#include "foundation/data/TeamData.h"

#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
template <class T>
const T& AtOrFirst(const std::vector<T>& all, int index) {
  Assert(!all.empty(), "a list of data is empty");
  return all[size_t(index) < all.size() ? size_t(index) : 0];
}
}  // namespace

std::shared_ptr<TeamBadgeColorDictionary> TeamBadgeColorDictionary::Read(const std::string& path) {
  return ReadRecordFile<TeamBadgeColorDictionary>(path);
}
Colour TeamBadgeColorDictionary::GetBadgeColor(int badgeId) const {
  if (size_t(badgeId) >= ColorData.size())
    LogManager::LogWarning(LogTag::Social, "Couldn't find color data for badge id {}. Returning default color.",
                           badgeId);
  return AtOrFirst(ColorData, badgeId);
}

std::shared_ptr<TeamChestPredeterminedPositions> TeamChestPredeterminedPositions::Read(const std::string& path) {
  return ReadRecordFile<TeamChestPredeterminedPositions>(path);
}
Vec3 TeamChestPredeterminedPositions::GetPosition(Direction side, int index) const {
  if (side == Direction::Left) return AtOrFirst(PredeterminedLeftPositions, index);
  if (side == Direction::Right) return AtOrFirst(PredeterminedRightPositions, index);
  return Vec3(0);
}
}  // namespace game
