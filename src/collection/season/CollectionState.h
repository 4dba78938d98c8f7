#pragma once
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// In this order a player gets through a season.
enum class CollectionState {
  NotAvailable,
  WaitingForJoin,  // for the server to say how far he is
  WaitingForLevelRequirement,
  WaitingForDLC,       // for the cards and their pictures
  WaitingForTutorial,  // his first season: the album has to be explained
  WaitingForStart,     // he has not seen the start dialog
  Playing,             // both stages
  Completed,           // the second stage is done
  WaitingForFinish,    // the time is up, and he has not been told
  Finished
};
}  // namespace game

template <>
struct engine::EnumNames<game::CollectionState> {
  static constexpr std::string_view Names[] = {"NotAvailable",  "WaitingForJoin",     "WaitingForLevelRequirement",
                                               "WaitingForDLC", "WaitingForTutorial", "WaitingForStart",
                                               "Playing",       "Completed",          "WaitingForFinish",
                                               "Finished"};
};
