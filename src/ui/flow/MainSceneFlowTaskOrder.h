#pragma once
#include "foundation/helpers/EnumName.h"

// In which order the home screen shows what it has to show, when the player comes home: lower ones first.
// The gaps between the numbers are for tasks that come later.
// clang-format off
#define MAIN_SCENE_FLOW_TASKS(Task) \
  /* What must be answered before anything else */ \
  Task(Unknown, 0) \
  Task(InstantDelay, 10) \
  Task(AgeRestrictionNativeCall, 20) \
  Task(AgeRestrictionDialog, 30) \
  Task(AgeGateDialog, 40) \
  Task(AccountDeletionInProgress, 50) \
  Task(ForcedUpdate, 60) \
  Task(SoftUpdate, 70) \
  Task(TimeHack, 80) \
  Task(LoginResult, 90) \
  Task(TermsOfServiceAccept, 100) \
  Task(TermsOfServiceWarning, 110) \
  Task(OnLaneStartedCall, 120) \
  Task(LockLaneUntil, 130) \
  /* What has arrived, and the level that was won */ \
  Task(WelcomeBackReward, 140) \
  Task(SupportGiftClaim, 150) \
  Task(LevelWonAnimation, 160) \
  Task(RescueLevelWonAnimation, 170) \
  Task(PurchaseRetryClaim, 180) \
  Task(CollectionCardsReceived, 190) \
  /* The progress that the level has brought for each event */ \
  Task(MarathonProgress, 200) \
  Task(MissionCenterProgressBanners, 210) \
  Task(StarChestProgress, 220) \
  Task(LevelChestProgress, 230) \
  Task(MergeProgress, 240) \
  Task(TeamChestProgress, 250) \
  Task(TeamBattleProgress, 260) \
  Task(JetpackRideProgress, 270) \
  Task(SpaceTripProgress, 280) \
  Task(SuperBallProgress, 290) \
  Task(RivetPassProgress, 300) \
  Task(CoinFrenzyProgress, 310) \
  Task(HelmetRushProgress, 320) \
  Task(ItemHuntProgress, 330) \
  Task(DuckRaceProgress, 340) \
  Task(RiriDudaProgress, 350) \
  Task(OnProgressFlowEnd, 360) \
  /* Claims and results */ \
  Task(PackJourneyShowItemUnlocked, 370) \
  Task(MilestoneClaim, 380) \
  Task(SuperBallClaim, 390) \
  Task(RivetPassPurchaseSuccess, 400) \
  Task(CollectionSetCompleted, 410) \
  Task(CollectionStageEndPopup, 420) \
  Task(CollectionEndPopup, 430) \
  Task(CollectionStartPopup, 440) \
  Task(MissionCenterForceClaim, 450) \
  Task(TeamBattleRewardRestorationFlowTask, 460) \
  Task(RivetPassResult, 470) \
  Task(CoinFrenzyResult, 480) \
  Task(JetpackRideResult, 490) \
  Task(JetpackRideFail, 500) \
  Task(SpaceTripResult, 510) \
  Task(TeamChestResult, 520) \
  Task(TeamBattleResult, 530) \
  Task(ItemHuntResult, 540) \
  Task(HelmetRushResult, 550) \
  Task(MergeResult, 560) \
  Task(DuckRaceResult, 570) \
  Task(RiriDudaResult, 580) \
  Task(TreasureCaveResult, 590) \
  /* Invitations, explanations and lessons */ \
  Task(RivetPassJoin, 600) \
  Task(MergeJoin, 610) \
  Task(MergeInfo, 620) \
  Task(HelmetRushInfo, 630) \
  Task(ItemHuntForceShow, 640) \
  Task(DuckRaceInfo, 650) \
  Task(BoosterUnlocked, 660) \
  Task(CollectionTutorial, 670) \
  Task(ProfileTutorial, 690) \
  Task(TeamTutorial, 700) \
  Task(DisplayTutorial, 710) \
  Task(TeamChestJoin, 720) \
  Task(TeamChestInfo, 730) \
  Task(HelmetRushJoin, 740) \
  Task(DuckRaceJoin, 750) \
  Task(TeamBattleInfo, 760) \
  Task(RivetPassInfo, 770) \
  Task(SpaceTripInfo, 780) \
  Task(JetpackRideInfo, 790) \
  Task(SingleOfferInfo, 800) \
  Task(CoinFrenzyInfo, 810) \
  Task(NoAdsOfferInfo, 820) \
  Task(SpaceTripJoin, 830) \
  Task(RiriDudaJoin, 840) \
  Task(TreasureCaveJoin, 850) \
  Task(MissionCenterInfo, 860) \
  Task(TeamBattleJoin, 870) \
  Task(MissionCenterJoin, 880) \
  Task(DailyBonusForceShow, 890) \
  Task(ReviewDialog, 900) \
  Task(MainSceneIdleAnimStart, 910)
// clang-format on

namespace game {
#define AS_ENUMERATOR(name, number) name = number,
enum class MainSceneFlowTaskOrder { MAIN_SCENE_FLOW_TASKS(AS_ENUMERATOR) };
#undef AS_ENUMERATOR
}  // namespace game

template <>
struct engine::EnumNames<game::MainSceneFlowTaskOrder> {
#define AS_TEXT(name, number) {number, #name},
  static constexpr auto Names = game::SparseNames<1000>({MAIN_SCENE_FLOW_TASKS(AS_TEXT)});
#undef AS_TEXT
};
#undef MAIN_SCENE_FLOW_TASKS
