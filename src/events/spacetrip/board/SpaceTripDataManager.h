#pragma once
#include <climits>

#include "analytics/events/SpaceTripRecords.h"

namespace game {
// Where the board takes its balls from, and brings its points to. This base class has endless balls and no last step:
// enough to try the board out, and for tests.
class SpaceTripSimulationDataManager {
 public:
  virtual ~SpaceTripSimulationDataManager() = default;

  virtual bool IsPlayable() { return true; }
  virtual int GetBallCount() { return 9999; }
  virtual void SetBallCount(int /*count*/) {}
  virtual int GetLastBallMultiplierIndex() { return 0; }
  virtual void SetLastBallMultiplierIndex(int /*index*/) {}
  // The shot has ended: its score, the steps that it reaches and their rewards count from now on.
  virtual void SetTotalProgressAndClaimSteps(const SpaceTripShot& /*shot*/) {}

  // The steps, counted from 0. `stage` may be past the last one.
  virtual int GetTotalStepCount() { return 9999; }
  virtual int GetCurrentTargetProgress(int /*stage*/) { return INT_MAX; }
  virtual RewardData GetStepReward(int /*stage*/) { return {InventoryType::SpaceTripBall, 9999}; }
  virtual int GetLastClaimedStep() { return 0; }
  virtual int GetCurrentRelativeProgress() { return 0; }
  virtual bool IsAllStepsCompleted() { return false; }

  // Opens the list of rewards. With `forTutorial` it shows all of them.
  virtual void ShowMarathonView(bool /*forTutorial*/) {}
  // The bar has been seen to fill: `stage` steps are done.
  virtual void OnStepFinishedVisually(int /*stage*/) {}
};

// The live event.
class SpaceTripEventDataManager final : public SpaceTripSimulationDataManager {
 public:
  bool IsPlayable() override;
  int GetBallCount() override;
  void SetBallCount(int count) override;
  int GetLastBallMultiplierIndex() override;
  void SetLastBallMultiplierIndex(int index) override;
  void SetTotalProgressAndClaimSteps(const SpaceTripShot& shot) override;
  int GetTotalStepCount() override;
  int GetCurrentTargetProgress(int stage) override;
  RewardData GetStepReward(int stage) override;
  int GetLastClaimedStep() override;
  int GetCurrentRelativeProgress() override;
  bool IsAllStepsCompleted() override;
  void ShowMarathonView(bool forTutorial) override;
  void OnStepFinishedVisually(int stage) override;
};
}  // namespace game
