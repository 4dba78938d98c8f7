#include "foundation/pools/PoolingServices.h"

#include <LevelData.pb.h>

#include "levels/data/LevelDataService.h"

namespace game {
using enum ServiceScopeType;

namespace {
struct First {
  const char* Path;
  int Count;
};

constexpr First ApplicationPools[] = {
    {"UI/Shop/ShopMoreOffersProtoform", 1},
    {"UI/Shop/ShopCoinProtoform", 6},
    {"UI/Shop/ShopBundleProtoform", 6},
    {"Dialogs/CoinFrenzy/CoinFrenzyCoin", 15},
    {"Profile/LoadingAvatarView", 5},
    {"Particles/BundleParticles/BundleParticle00", 1},
    {"Particles/BundleParticles/BundleParticle01", 1},
    {"Particles/BundleParticles/BundleParticle02", 1},
    {"Particles/BundleParticles/BundleParticle03", 1},
    {"Particles/BundleParticles/BundleParticle04", 1},
    {"Particles/BundleParticles/BundleParticle05", 1},
    {"Particles/BundleParticles/BundleParticleLimitedOffer", 1},
};

constexpr First GameplayPools[] = {
    {GameplayPoolingService::UndoParticlePath, 3},
    {GameplayPoolingService::ExplodeParticlePath, 5},
    {GameplayPoolingService::FreezeGunParticlePath, 3},
    {GameplayPoolingService::FreezeGunHitParticlePath, 3},
    {GameplayPoolingService::MergeParticlePath, 5},
    {GameplayPoolingService::TimeTrailParticlePath, 3},
    {GameplayPoolingService::RocketExplodeParticlePath, 6},
    {GameplayPoolingService::GoalCompletedParticlePath, 1},
    {GameplayPoolingService::GoalCountUpdateParticlePath, 1},
};

constexpr First SocialPagePools[] = {
    {"UI/MainScene/Page/SocialPage/TeamChatEntry", 7},
    {"UI/MainScene/Page/SocialPage/TeamChatEntryPlayer", 3},
    {"UI/MainScene/Page/SocialPage/TeamMemberEntry", 7},
    {"UI/MainScene/Page/SocialPage/TeamMemberEntryPlayer", 1},
    {"UI/MainScene/Page/SocialPage/TeamBroadcastMessageEntry", 2},
    {"UI/MainScene/Page/SocialPage/TeamLifeRequestEntry", 2},
    {"UI/MainScene/Page/SocialPage/TeamLifeRequestEntryPlayer", 1},
    {"UI/MainScene/Page/SocialPage/TeamLifeRequestEntry_Premium", 2},
    {"UI/MainScene/Page/SocialPage/TeamLifeRequestEntryPlayer_Premium", 1},
    {"UI/MainScene/Page/SocialPage/TeamRivetGiftEntry", 2},
    {"UI/MainScene/Page/SocialPage/TeamRivetGiftEntryNonClaimable", 1},
    {"UI/MainScene/Page/SocialPage/CardRequestEntry", 2},
    {"UI/MainScene/Page/SocialPage/CardRequestEntryPlayer", 1},
    {"UI/MainScene/Page/SocialPage/TeamCollectionGiftEntry", 2},
    {"UI/MainScene/Page/SocialPage/TeamCollectionGiftEntryPlayer", 1},
    {"Collection/DuckPanelHitParticle", 6},
    {"Collection/Packages/PackOpenSkipParticle", 1},
    {"Collection/NewCardDisappearParticle", 6},
};

template <size_t N>
void FillAll(PoolingManager& pools, const First (&all)[N]) {
  for (const First& first : all) pools.InitializePool(first.Path, first.Count);
}

// Bonus items may join those of the level.
constexpr int SpareMatchItems = 9;
int GetMatchItemCount() {
  const auto* level = LevelDataService::Instance().LevelData();
  Assert(level, "pools are filled for a level that is not loaded");
  int count = SpareMatchItems;
  for (const auto& entry : level->board()) count += entry.count();
  for (const auto& entry : level->goals()) count += entry.count();
  return count;
}
}  // namespace

ApplicationPoolingService::ApplicationPoolingService() : PoolingManager(ApplicationScope, "PooledObjectContainer") {}
void ApplicationPoolingService::Initialize() {
  FillAll(*this, ApplicationPools);
}

GameplayPoolingService::GameplayPoolingService() : PoolingManager(GameplayScope, "PooledObjectContainer") {}
void GameplayPoolingService::Initialize() {
  InitializePool("Items/MatchItem", GetMatchItemCount());
  // PENDING(events): Items/MarathonMatchItem, Items/TeamChestMatchItem and Items/TeamBattleMatchItem by the counts of
  // their events, each where it is above 0
  FillAll(*this, GameplayPools);
  // PENDING(events): while the treasure cave is on a challenge, 3 each of
  // Particles/TreasureCave/TokenFloatingTrailParticle and Particles/TreasureCave/TreasureCaveWaterSplashParticle
  // PENDING(gameplay): while the super ball is active, Items/SuperBall/SuperBallItem 2,
  // Items/SuperBall/SuperBallThunder 30 and ThunderImpactParticlePath 30
}

MainScenePoolingService::MainScenePoolingService() : PoolingManager(MainSceneScope, "PooledObjectContainer") {}
void MainScenePoolingService::InitializeSocialPagePools() {
  // PENDING(social): for a player without a team, UI/MainScene/Page/SocialPage/TeamSearchEntry by the screen's shape:
  // RatioLow 9, Ratio3X4 9, Ratio9X16 8, Ratio9X21 10, RatioHigh 12, any other 7
  FillAll(*this, SocialPagePools);
}
void MainScenePoolingService::InitializeLeaderboardPagePools() {
  InitializePool("UI/MainScene/Page/LeaderboardPage/UserLeaderboardEntry", 7);
}

RescueGameplayPoolingService::RescueGameplayPoolingService()
    : PoolingManager(RescueGameplayScope, "RescuePooledObjectContainer") {}
void RescueGameplayPoolingService::Initialize() {
  // PENDING(modes/rescue): RescueLevel/RescueMatchItem by the counts of the level's items and items to spawn (negative
  // ones add nothing), and RescueLevel/Rock 200 where the level has rock types
}
}  // namespace game
