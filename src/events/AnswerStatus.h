#pragma once
#include <algorithm>
#include <initializer_list>

#include "foundation/logging/LogManager.h"

namespace game {
// Translates the status number in an answer of the server. Each command has numbers of its own: `meanings` lists those
// of 0, 1 and so on, and any other number counts as refused. `command` is its name in the log. Whoever acts on a
// few numbers only, and passes over all others in silence, names these where he reads them.
template <class Status>
Status ReadStatus(LogTag tag, const char* command, int status, std::initializer_list<Status> meanings) {
  const bool isKnown = status >= 0 && size_t(status) < meanings.size();
  const Status meaning = isKnown ? meanings.begin()[status] : Status::Refused;
  if (!isKnown)
    LogManager::LogError(tag, "Unexpected status in {0} command. Status: {1}", command, status);
  else if (meaning == Status::Refused)
    LogManager::LogWarning(tag, "{0} command failed. Status: {1}", command, status);
  if constexpr (requires { Status::NotJoined; })
    if (meaning == Status::NotJoined) LogManager::LogInfo(tag, "User tried {0} without joining.", command);
  return meaning;
}

// Limits a count from the server. Nobody collects more than a million of anything, and sums of larger numbers might
// overflow.
inline int SaneCount(int number) {
  return std::clamp(number, 0, 1'000'000);
}
}  // namespace game
