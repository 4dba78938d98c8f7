/*
 * Asks the listed modes one after another and takes the level kind of the first that says yes;
 * without one, a match level comes next.
 */
#include "levels/NextLevel.h"

#include <algorithm>

namespace game {
static LevelKind FirstThat(bool (*NextLevel::*comesNext)()) {
  const auto& all = Listed<NextLevel>::All();
  const auto found = std::ranges::find_if(all, [comesNext](const NextLevel& each) { return (each.*comesNext)(); });
  return found == all.end() ? LevelKind::Match : found->At;
}

LevelKind NextLevel::Pending() {
  return FirstThat(&NextLevel::IsPending);
}
LevelKind NextLevel::Ready() {
  return FirstThat(&NextLevel::IsReady);
}
}  // namespace game
