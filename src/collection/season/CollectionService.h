#pragma once
#include <optional>
#include <set>

#include "collection/season/CollectionFeatureData.h"
#include "collection/season/CollectionState.h"
#include "database/dao/CollectionDaos.h"
#include "database/dao/CollectionMetaDao.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// The season of the card collection that runs now, and how far the player is in it.
//
// Whatever changes cards, ducks, stage or marks goes through Change, which keeps it in one write with the rewards and
// the report to the server. What is shown afterwards grants nothing.
class CollectionService final : public ControllerInjectorBase<CollectionService, ServiceScopeType::ApplicationScope> {
 public:
  // Tells nobody; a change is told by StateChanged, a second later at most.
  CollectionState State() const;
  Event<> StateChanged;
  Event<> OnCurrentFeatureChanged;   // another season, or none
  Event<> OnFirstStageCompleted;     // the album is empty again
  Event<SetId> OnSetCompletedEvent;  // nobody has celebrated it yet
  Event<SetId> OnNewCardsSeenForSet;

  // ---- What can be seen and done
  bool IsPlaying() const { return State() == CollectionState::Playing; }
  bool CanOpenPack() const;  // also while the start of the season waits to be shown
  bool CanShowTutorial() const;
  bool CanSendCard() const;  // also CanOpenCardReceivedDialog
  bool CanRequestCards() const;
  bool CanAskForReceivedCards() const;
  // Where cards that others ask for can be drawn.
  bool CanShowCardRequest() const { return State() >= CollectionState::WaitingForTutorial; }
  bool ShouldShowDuckPanelInPage() const;
  bool ShouldShowComingSoonDialog() const;
  bool ShouldShowDownloadingCollectionPage() const;
  bool ShouldMakeCollectionPageAvailable() const;
  bool IsLevelRequirementHasPassed() const;
  bool IsCollectionEligibleForEliteRound() const;

  // ---- The season. Without one there are defaults, and no rewards.
  int CurrentCollectionId() const { return _season ? _season->Id : 0; }
  std::string GetCollectionKeyName() const { return _season ? _season->DlcKey : ""; }
  // Null without a season.
  const CollectionFeatureData* CurrentCollectionData() const;
  int CurrentStartLevel() const;
  int DailyCardSendLimit() const;
  int64_t RemainingTime() const;  // in seconds; below 0 when it is over, 0 without a season
  int GetDaysPassedSinceCurrentCollectionStart() const;
  // 0 or 1; -1 before the player has joined.
  int CurrentPrestige() const { return _meta ? _meta->PrestigeCounter : -1; }
  RewardData GetSetRewardData(SetId set) const;
  std::vector<RewardData> GetPrestigeRewardData(int stage) const;
  int GetCurrentPrestigeCoinReward() const;
  RewardData TryGetCrateReward(int difficulty) const;  // IsNothing where the crate has no pack

  // ---- What the player has seen
  bool IsCardNewlyAcquired(int cardId) const { return _newCards.contains(cardId); }
  void RemoveSeenNewlyAcquiredCards(const std::set<int>& cardIds);
  void RemoveAllSeenNewlyAcquiredCards() { _newCards.clear(); }
  void SetNewCardsSeenForSet(SetId set) { OnNewCardsSeenForSet(set); }
  // Whether the album has counted the cards that came last.
  bool DidSeenNewlyAcquiredCardProgress() const { return _hasSeenProgress; }
  void OnCollectionPageOpened() { _hasSeenProgress = true; }
  // There are ducks for the gold chest, and the player has not been there since.
  bool ShouldShowDuckPanelIndicator() const;
  bool ShouldShowCollectionPageIndicator() const;
  void OnDuckChestDuckCountSeen();
  void OnCollectionPageDuckCountSeen();

  // ---- Sets and stages
  // Completed, with its reward still to be had.
  bool IsSetWaiting(SetId set) const;
  // Grants the set's reward, once. Call it when the celebration begins. False where there is nothing to celebrate.
  bool OnSetCompletedAnimationStarted(SetId set);
  // Every card is there, and the stage's prizes still to be had.
  bool IsStageWaiting() const;
  struct StageEnd {
    int Stage = 0;
    std::vector<RewardData> Rewards = {};  // to be shown
    bool HasFreePack = false;              // for the second stage; it waits in CardPacks under StageStartClaim
  };
  // Grants all that belongs to the end of the stage, and begins the second one. Once for each stage.
  std::optional<StageEnd> ClaimPrestigeCompletionRewards(int badgeId);
  // The packs of the season's start and lesson, and of the second stage, wait in CardPacks under these claims.
  static constexpr const char *StartClaim = "CollectionStart", *StageStartClaim = "CollectionStageStart",
                              *SetClaim = "CollectionSetCompletion", *StageClaim = "CollectionStageCompletion";

  void Initialize() override;
  void OnMainSceneInitialize() override;

 private:
  using Season = CollectionFeatureDao::Row;
  using Meta = CollectionMetaDao::Row;

  Season _season;  // null without one
  Meta _meta;      // null before the player has joined
  CollectionState _state{};
  std::set<int> _newCards;
  bool _hasSeenProgress = true;
};
}  // namespace game
