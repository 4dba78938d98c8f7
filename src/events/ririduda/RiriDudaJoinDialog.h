#pragma once
#include "events/races/RaceJoinDialog.h"

namespace game {
class EventStageChestReward;

// One of the three stages: how long it lasts, and what is in its chest.
class RiriDudaJoinDialogStage final : public RaceStageCard {
 public:
  // `look` is its place in the dialog, from 0.
  void Initialize(int look, int stage, const std::string& duration);

 private:
  Ref<EventStageChestReward> _eventStageChestReward;
  FIELDS(RaceStageCard, _eventStageChestReward)
};

// Invites to the next stage of the star race.
class RiriDudaJoinDialog final : public RaceJoinDialog {
 public:
  void Initialize();

 private:
  std::vector<Ref<RiriDudaJoinDialogStage>> _ririDudaStages;  // from the first one
  FIELDS(RaceJoinDialog, _ririDudaStages)
};
}  // namespace game
