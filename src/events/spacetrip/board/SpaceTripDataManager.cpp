#include "events/spacetrip/board/SpaceTripDataManager.h"

#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripRewardDialog.h"
#include "events/spacetrip/SpaceTripWinDialog.h"
#include "system/ApplicationActionService.h"

namespace game {
static SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}

bool SpaceTripEventDataManager::IsPlayable() {
  const auto state = Trip().GetState();
  return state == SpaceTripEventState::Playing || state == SpaceTripEventState::FinishedWithExtraBall;
}
// Balls that have just been turned into a reward stay in sight until the player hears of it.
int SpaceTripEventDataManager::GetBallCount() {
  const auto state = Trip().GetState();
  return state == SpaceTripEventState::Completed || state == SpaceTripEventState::ShowingFinished
             ? Trip().ConvertedBallCount()
             : Trip().CurrentBallCount();
}
void SpaceTripEventDataManager::SetBallCount(int count) {
  Trip().SetBallCount(count);
}
int SpaceTripEventDataManager::GetLastBallMultiplierIndex() {
  return Trip().LastSetBallMultiplierIndex;
}
void SpaceTripEventDataManager::SetLastBallMultiplierIndex(int index) {
  Trip().LastSetBallMultiplierIndex = index;
}
void SpaceTripEventDataManager::SetTotalProgressAndClaimSteps(const SpaceTripShot& shot) {
  GameAnalytics::SendSpaceTripProgressData(Trip().Info(), shot);  // before the shot changes Info()
  Trip().SetTotalProgressAndClaimSteps(Trip().CurrentTotalProgress() + shot.Score);
}

int SpaceTripEventDataManager::GetTotalStepCount() {
  return Trip().TotalStepCount();
}
int SpaceTripEventDataManager::GetCurrentTargetProgress(int stage) {
  return Trip().GetStepTarget(stage);
}
RewardData SpaceTripEventDataManager::GetStepReward(int stage) {
  return Trip().GetStepReward(stage);
}
int SpaceTripEventDataManager::GetLastClaimedStep() {
  return Trip().LastClaimedStep();
}
int SpaceTripEventDataManager::GetCurrentRelativeProgress() {
  return Trip().CurrentRelativeProgress();
}
bool SpaceTripEventDataManager::IsAllStepsCompleted() {
  return Trip().IsAllStepsCompleted();
}

void SpaceTripEventDataManager::ShowMarathonView(bool forTutorial) {
  SpaceTripRewardDialog::Open(forTutorial);
}
void SpaceTripEventDataManager::OnStepFinishedVisually(int stage) {
  if (stage == Trip().TotalStepCount()) SpaceTripWinDialog::OpenSoon();
  ApplicationActionService::Instance().OnProgressActionTriggered({ProgressActionType::SpaceTripStageReached, stage});
}
}  // namespace game
