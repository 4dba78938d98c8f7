#pragma once
#include "events/races/RaceJoinSection.h"
#include "events/races/RaceProgressSection.h"

namespace game {
// The strips of the duck race below the dialogs of levels. This one invites to the next race.
class DuckRaceJoinBottomDialogSection final : public RaceJoinSection {
 public:
  void Initialize(float dialogHeight) override;
};

// Shows how the race stands.
class DuckRaceProgressBottomDialogSection final : public RaceProgressSection {
 public:
  void Initialize(float dialogHeight) override;
};
}  // namespace game
