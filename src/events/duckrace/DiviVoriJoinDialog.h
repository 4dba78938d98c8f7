#pragma once
#include "events/races/RaceJoinDialog.h"

namespace game {
class MultipleRewardView;

// The card of one of the three stages: how many levels it takes, and what it pays.
class DiviVoriJoinDialogStage final : public RaceStageCard {
 public:
  // `look` is the card's place in the dialog, from 0.
  void Initialize(int look, int stage);

 private:
  Ref<MultipleRewardView> _rewardView;
  FIELDS(RaceStageCard, _rewardView)
};

// Invites to the next duck race.
class DiviVoriJoinDialog final : public RaceJoinDialog {
 public:
  void Initialize();

 private:
  std::vector<Ref<DiviVoriJoinDialogStage>> _diviVoriStages;
  FIELDS(RaceJoinDialog, _diviVoriStages)
};
}  // namespace game
