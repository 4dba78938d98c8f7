#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace game {
enum class LevelEndReason { Win, FailTime, FailSpace, FailQuit, FailUnknown };

// How often the player has failed at his current level. All rules about what counts as a failed try stand here; the
// counts themselves are stored in UserPropertiesDao.
class FailCounts {
 public:
  // A failure within the first seconds of a level does not count.
  static void Count(LevelEndReason reason, float elapsedSeconds);
  // A level that goes to the background may never come back. If it does not, the next home screen counts it as given
  // up.
  static void MarkAsLeft(float elapsedSeconds);
  static void MarkAsPlaying();
  static void CountKilledLevel();
  // Called after a won level. Also resets the counts of unbought offers to go on.
  static void Reset();
};
}  // namespace game

template <>
struct engine::EnumNames<game::LevelEndReason> {
  static constexpr std::string_view Names[] = {"Win", "FailTime", "FailSpace", "FailQuit", "FailUnknown"};
};
