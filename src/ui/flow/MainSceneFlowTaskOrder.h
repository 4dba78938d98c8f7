#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

// In which order the home screen shows what it has to show, when the player comes home: lower ones first.
// clang-format off
#define MAIN_SCENE_FLOW_TASKS(Task) \
  /* What must be answered before anything else */ \
  Task(Unknown) Task(InstantDelay) Task(AgeRestrictionNativeCall) Task(AgeRestrictionDialog) Task(AgeGateDialog) \
  Task(AccountDeletionInProgress) Task(ForcedUpdate) Task(SoftUpdate) Task(TimeHack) Task(LoginResult) \
  Task(TermsOfServiceAccept) Task(TermsOfServiceWarning) Task(OnLaneStartedCall) Task(LockLaneUntil) \
  /* What has arrived, and the level that was won */ \
  Task(WelcomeBackReward) Task(SupportGiftClaim) Task(LevelWonAnimation) Task(RescueLevelWonAnimation) \
  Task(PurchaseRetryClaim) Task(CollectionCardsReceived) \
  /* How far each event has come by it */ \
  Task(MarathonProgress) Task(MissionCenterProgressBanners) Task(StarChestProgress) Task(LevelChestProgress) \
  Task(MergeProgress) Task(TeamChestProgress) Task(TeamBattleProgress) Task(JetpackRideProgress) \
  Task(SpaceTripProgress) Task(SuperBallProgress) Task(RivetPassProgress) Task(CoinFrenzyProgress) \
  Task(HelmetRushProgress) Task(ItemHuntProgress) Task(DuckRaceProgress) Task(RiriDudaProgress) \
  Task(OnProgressFlowEnd) \
  /* Claims and results */ \
  Task(PackJourneyShowItemUnlocked) Task(MilestoneClaim) Task(SuperBallClaim) Task(RivetPassPurchaseSuccess) \
  Task(CollectionSetCompleted) Task(CollectionStageEndPopup) Task(CollectionEndPopup) Task(CollectionStartPopup) \
  Task(MissionCenterForceClaim) Task(TeamBattleRewardRestorationFlowTask) Task(RivetPassResult) \
  Task(CoinFrenzyResult) Task(JetpackRideResult) Task(JetpackRideFail) Task(SpaceTripResult) Task(TeamChestResult) \
  Task(TeamBattleResult) Task(ItemHuntResult) Task(HelmetRushResult) Task(MergeResult) Task(DuckRaceResult) \
  Task(RiriDudaResult) Task(TreasureCaveResult) \
  /* Invitations, explanations and lessons */ \
  Task(RivetPassJoin) Task(MergeJoin) Task(MergeInfo) Task(HelmetRushInfo) Task(ItemHuntForceShow) \
  Task(DuckRaceInfo) Task(BoosterUnlocked) Task(CollectionTutorial) Task(MergeTutorial) Task(ProfileTutorial) \
  Task(TeamTutorial) Task(DisplayTutorial) Task(TeamChestJoin) Task(TeamChestInfo) Task(HelmetRushJoin) \
  Task(DuckRaceJoin) Task(TeamBattleInfo) Task(RivetPassInfo) Task(SpaceTripInfo) Task(JetpackRideInfo) \
  Task(SingleOfferInfo) Task(CoinFrenzyInfo) Task(NoAdsOfferInfo) Task(SpaceTripJoin) Task(RiriDudaJoin) \
  Task(TreasureCaveJoin) Task(MissionCenterInfo) Task(TeamBattleJoin) Task(MissionCenterJoin) \
  Task(DailyBonusForceShow) Task(ReviewDialog) Task(MainSceneIdleAnimStart)
// clang-format on

namespace game {
#define AS_ENUMERATOR(name) name,
enum class MainSceneFlowTaskOrder { MAIN_SCENE_FLOW_TASKS(AS_ENUMERATOR) };
#undef AS_ENUMERATOR
static_assert(int(MainSceneFlowTaskOrder::MainSceneIdleAnimStart) == 91, "stored logs speak of these numbers");
}  // namespace game

template <>
struct engine::EnumNames<game::MainSceneFlowTaskOrder> {
#define AS_TEXT(name) #name,
  static constexpr std::string_view Names[] = {MAIN_SCENE_FLOW_TASKS(AS_TEXT)};
#undef AS_TEXT
};
#undef MAIN_SCENE_FLOW_TASKS
