#pragma once
#include <algorithm>
#include <initializer_list>

#include "foundation/logging/LogManager.h"

namespace game {
// What the status of an answer means to an event. Each command has numbers of its own: `meanings` are those of 0 and
// up, and all others are refusals. `command` is what the log calls it.
template <class Status>
Status ReadStatus(LogTag tag, const char* command, int status, std::initializer_list<Status> meanings) {
  const bool isKnown = status >= 0 && size_t(status) < meanings.size();
  const Status meaning = isKnown ? meanings.begin()[status] : Status::Refused;
  if (!isKnown)
    LogManager::LogError(tag, "Unexpected status in {0} command. Status: {1}", command, status);
  else if (meaning == Status::Refused)
    LogManager::LogWarning(tag, "{0} command failed. Status: {1}", command, status);
  return meaning;
}

// Of whatever an answer counts. Nobody collects more than a million of anything; beyond that, sums might not fit.
inline int SaneCount(int number) {
  return std::clamp(number, 0, 1'000'000);
}
}  // namespace game
