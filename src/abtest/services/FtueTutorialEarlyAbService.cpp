/*
 * Turns four comma-separated switches into lessons. Only an exact "1" turns a lesson on once there
 * are four parts.
 */
#include "abtest/services/FtueTutorialEarlyAbService.h"

#include "foundation/texts/TextParts.h"

namespace game {
void FtueTutorialEarlyAbService::Initialize(const std::string& data) {
  const auto switches = Split(data, ",");
  _lessons = {};
  if (switches.size() == 4) _lessons = {switches[0] == "1", switches[1] == "1", switches[2] == "1", switches[3] == "1"};
}
}  // namespace game
