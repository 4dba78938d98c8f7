#pragma once
#include <optional>
#include <set>

#include "collection/season/CollectionAlbum.h"
#include "collection/season/CollectionFeatureData.h"
#include "collection/season/CollectionState.h"
#include "database/dao/CollectionDaos.h"
#include "database/dao/CollectionMetaDao.h"
#include "player/ControllerInjectorBase.h"

namespace card::protobuf::messages {
class CollectionInfoMeta;
}

namespace game {
enum class CollectionResponseStatus { Success, NeedSync, NeedFeatureFullSync, NotJoined, Joined, Refused };

// The season of the card collection that runs now, and how far the player is in it.
//
// Whatever changes cards, ducks, stage or marks is one write, with the rewards and the report to the server in it. What
// is shown afterwards grants nothing.
class CollectionService final : public ControllerInjectorBase<CollectionService, ServiceScopeType::ApplicationScope> {
 public:
  // Only computes the state. StateChanged tells of a change, a second later at most.
  CollectionState State() const { return IsSettling() ? CollectionState::WaitingForJoin : SeenState(); }
  // Another phone may have been faster, and the server decides which cards and prizes hold. Until it has answered, the
  // player can look at the album, but not do anything with it.
  bool IsSettling() const;
  // The term of the message for a player who wants to do something that is not possible now.
  const char* GetRefusal() const { return IsSettling() ? "try_again_message" : "collection_has_finished"; }
  Event<> StateChanged;
  // Another season, or none; or the server's answer has changed the album.
  Event<> OnCurrentFeatureChanged;
  Event<> OnFirstStageCompleted;     // the album is empty again
  Event<SetId> OnSetCompletedEvent;  // nobody has celebrated it yet
  Event<SetId> OnNewCardsSeenForSet;

  // ---- What can be seen and done
  bool IsPlaying() const { return State() == CollectionState::Playing; }
  bool CanOpenPack() const;  // also while the start of the season waits to be shown
  bool CanSendCard() const;  // and whether received cards can be shown
  bool CanRequestCards() const;
  bool CanAskForReceivedCards() const;
  // Whether the chat can show the cards that others ask for.
  bool CanShowCardRequest() const { return State() >= CollectionState::WaitingForTutorial; }
  bool ShouldShowDuckPanelInPage() const;
  bool ShouldShowComingSoonDialog() const;
  bool ShouldShowDownloadingCollectionPage() const;
  bool ShouldMakeCollectionPageAvailable() const;
  // Whether the profile shows the badge of the present stage as locked.
  bool ShouldShowLockedCollectionBadge() const;
  bool IsLevelRequirementHasPassed() const;
  // The second stage of newer seasons is a golden one.
  bool IsCollectionEligibleForEliteRound() const { return IsEligibleForEliteRound(GetCollectionKeyName()); }
  static bool IsEligibleForEliteRound(const std::string& seasonKey);

  // ---- The season. Without one there are defaults, and no rewards.
  int CurrentCollectionId() const { return _season ? _season->Id : 0; }
  std::string GetCollectionKeyName() const { return _season ? _season->DlcKey : ""; }
  // Null without a season.
  const CollectionFeatureData* CurrentCollectionData() const;
  int CurrentStartLevel() const;
  int DailyCardSendLimit() const;
  int64_t RemainingTime() const;  // in seconds; below 0 when it is over, 0 without a season
  bool IsSurelyOver() const;      // TimeService::IsSurelyPast
  int GetDaysPassedSinceCurrentCollectionStart() const;
  // 0 or 1; -1 before the player has joined.
  int CurrentPrestige() const { return _meta ? _meta->PrestigeCounter : -1; }
  int PityPackCounter() const { return _meta ? _meta->PityPackCounter : 0; }
  // The player's ducks, without those that his second cards are worth.
  int GetZombieDuckAmount() const { return _meta ? _meta->ZombieDuckCounter : 0; }
  int RemainingCardSendLimit() const { return _meta ? _meta->RemainingCardSendLimit : 0; }
  int64_t CardSendLimitWindowStartedAt() const { return _meta ? _meta->CardSendLimitWindowStartedAt : 0; }
  RewardData GetSetRewardData(SetId set) const;
  std::vector<RewardData> GetPrestigeRewardData(int stage) const;
  int GetCurrentPrestigeCoinReward() const;
  RewardData TryGetCrateReward(int difficulty) const;  // IsNothing if the crate has no pack

  // ---- What the player has seen
  bool IsCardNewlyAcquired(int cardId) const { return _newCards.contains(cardId); }
  void RemoveSeenNewlyAcquiredCards(const std::set<int>& cardIds);
  void RemoveAllSeenNewlyAcquiredCards() { _newCards.clear(); }
  void SetNewCardsSeenForSet(SetId set) { OnNewCardsSeenForSet(set); }
  // How many new cards the album's bar has yet to count before his eyes.
  int UncountedCards() const { return _uncountedCards; }
  void OnCardsCounted() { _uncountedCards = 0; }
  // Whether there are enough ducks for the gold chest, and the player has not looked there since.
  bool ShouldShowDuckPanelIndicator() const;
  bool ShouldShowCollectionPageIndicator() const;
  void OnDuckChestDuckCountSeen();
  void OnCollectionPageDuckCountSeen();

  // ---- How a season goes on. When one of these returns, all is stored, and only has to be shown. Card packs that it
  // brings wait in CardPacks under the claim that is named here.
  static constexpr const char *StartClaim = "CollectionStart", *StageStartClaim = "CollectionStageStart",
                              *SetClaim = "CollectionSetCompletion", *StageClaim = "CollectionStageCompletion";

  // The start dialog is on the screen. Grants its free pack, which is a special one for the tutorial. Does nothing
  // unless State() waits for the start or the tutorial.
  void SawStartDialog();
  // Whether the set is complete and its reward granted, but not celebrated yet.
  bool IsSetWaiting(SetId set) const;
  // The celebration begins. False if there is nothing to celebrate.
  bool OnSetCompletedAnimationStarted(SetId set);
  // Whether the album is full, and the prizes of the stage are not granted yet.
  bool IsStageWaiting() const;
  struct StageEnd {
    int Stage = 0;
    int BadgeId = 0;  // 0 if it is unknown yet: the player gets it later
    std::vector<RewardData> Rewards = {};
    bool HasFreePack = false;  // for the second stage, under StageStartClaim
  };
  // Grants all that belongs to the end of the stage, and begins the second one. Once for each stage.
  std::optional<StageEnd> ClaimPrestigeCompletionRewards() { return EndStage(true); }
  // Ends the season. The dialog about its end must be open and filled, because the next season may begin now.
  void FinishCurrentCollection();

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelEnd() override { Refresh(); }
  void OnFullSync() override { GetInfo(); }
  void OnTimeHack() override { GetInfo(); }
  void OnGameStateLoaded() override { ChooseSeason(); }
  // Finds out which season is played now. To be called when the time or the catalogue may have changed that.
  void ChooseSeason();
  // A test of the server that governs the season has begun, or has ended.
  void OnAbTestReceived() { ChooseSeason(); }
  void OnAbTestTerminated() { ChooseSeason(); }

  // ---- For the collection's own services
  // All changes of the album are made in here: they are stored in one write, with the report to the server. May be
  // nested, and stand in the write of a claim. Only for a player who has joined.
  void Change(const std::function<void(CollectionMetaEntity&)>& change);
  // Called inside a change. OnNewCardsAdded follows when the change is done.
  void OnNewCardAcquired(int cardId);
  // A set has got its last card. Grants its reward; false if that was granted before.
  bool OnSetCompleted(SetId set);
  // For commands. `info` is null if the answer has none.
  void OnAnswer(CollectionResponseStatus status, const card::protobuf::messages::CollectionInfoMeta* info, int syncId);
  // A copy was given to another player, and the server has taken it out of the album.
  void OnCardSent(int collectionId, int cardId, int syncId);
  // -1 if nothing is known of the season, or if another phone was faster.
  static int GetMostRecentSyncId(int64_t collectionId);

 private:
  using Season = CollectionFeatureDao::Row;
  using Meta = CollectionMetaDao::Row;

  void Refresh();
  void KeepSeen(int CollectionMetaEntity::* count);
  // The season as the player sees it, even while IsSettling().
  CollectionState SeenState() const;
  void Take(Season season, Meta meta);
  static bool IsUsable(const Season& season);
  static bool IsOverForPlayer(const CollectionFeatureEntity& season, const CollectionMetaEntity& meta);
  void SettleLostSeason();
  bool TryPaySet(SetId set);
  void GrantLateBadges();
  std::optional<StageEnd> EndStage(bool isSeenArriving);
  void TellNews();
  void ForgetNewCards();

  void Join();
  void GetInfo();
  void SendState();
  void TakeOver(int id, const CollectionAlbum& server, int syncId);
  void MarkSets(const std::map<int, int>& serverCards, bool isOvertaken);

  Season _season;  // null without one
  Meta _meta;      // null before the player has joined
  CollectionState _state{};
  std::set<int> _newCards;
  int _uncountedCards = 0;

  int _changes = 0;  // calls of Change that are running, one in the other
  struct News {
    std::vector<int> Cards = {};
    std::vector<SetId> Sets = {};
    bool IsFirstStageOver = false;
  } _news;
  Subscription _secondPassed, _contentReady;
};
}  // namespace game
