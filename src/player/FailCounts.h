#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace game {
enum class LevelEndReason { Win, FailTime, FailSpace, FailQuit, FailUnknown };

// How often the player has failed at his current level. All rules about what counts as a failed try stand here; the
// counts themselves are stored in UserPropertiesDao.
class FailCounts {
 public:
  // Who gives up within the first seconds has not really tried.
  static void Count(LevelEndReason reason, float elapsedSeconds);
  // A level that goes to the background may never come back. If it does not, the next home screen counts it as given
  // up.
  static void MarkAsLeft(float elapsedSeconds);
  static void MarkAsPlaying();
  static void CountKilledLevel();
  // After a won level. The offers to go on begin anew as well.
  static void Reset();
};
}  // namespace game

template <>
struct engine::EnumNames<game::LevelEndReason> {
  static constexpr std::string_view Names[] = {"Win", "FailTime", "FailSpace", "FailQuit", "FailUnknown"};
};
