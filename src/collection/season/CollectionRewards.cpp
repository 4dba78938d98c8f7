// What a season gives beside cards: its start, sets, stages and end.
#include "analytics/attribution/AppsFlyerService.h"
#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionAnalytics.h"
#include "collection/season/CollectionService.h"
#include "player/ClaimService.h"
#include "player/PaidClaims.h"
#include "social/profile/ProfileService.h"

namespace game {
using enum CollectionState;

namespace {
// Which rewards for sets were paid in a season: a bit for each set in each stage. Joining the albums of two devices can
// make a complete set incomplete again, but its reward is paid only once.
struct Paid {
  explicit Paid(int season) : Claims("collection", season) {}
  static int64_t BitOf(SetId set, int stage) { return int64_t(1) << (stage * SetId::Count + set.Index()); }
  bool Has(int64_t bit) const { return (Claims.Kept() & bit) != 0; }
  void Add(int64_t bit) const { Claims.Keep(Claims.Kept() | bit); }
  const PaidClaims Claims;
};
}  // namespace

void CollectionService::SawStartDialog() {
  const CollectionState state = State();
  if (state != WaitingForStart && state != WaitingForTutorial) return;
  const InventoryType pack = state == WaitingForStart ? InventoryType::Pack4 : InventoryType::TutorialPack;
  GameAnalytics::SendCollectionStart();
  Change([&](CollectionMetaEntity& meta) {
    // Packs can be opened only when the season no longer waits for the tutorial.
    ClaimService::Instance().ClaimReward({pack, 1}, [&] { meta.IsWaitingForTutorial = false; },
                                         {.Reason = ClaimReason{StartClaim}});
    meta.HasSeenStartDialog = true;
  });
}

// A set is paid together with its last card, and the server is told of both at once: each phone has both or neither.
bool CollectionService::OnSetCompleted(SetId set) {
  if (!TryPaySet(set)) return false;
  _meta->CompletedButNotSeenAnimationSetIds |= set.Bit();
  _news.Sets.push_back(set);
  return true;
}
bool CollectionService::TryPaySet(SetId set) {
  const Paid paid(_meta->Id);
  const int64_t bit = Paid::BitOf(set, CurrentPrestige());
  if (paid.Has(bit)) return false;
  ClaimService::Instance().ClaimReward(GetSetRewardData(set), [&] { paid.Add(bit); },
                                       {.Reason = ClaimReason{SetClaim, set.Number}, .IsSeenArriving = true});
  return true;
}
bool CollectionService::IsSetWaiting(SetId set) const {
  return set.IsSound() && _meta && !IsSettling() && (_meta->CompletedButNotSeenAnimationSetIds & set.Bit()) != 0;
}
bool CollectionService::OnSetCompletedAnimationStarted(SetId set) {
  if (!IsSetWaiting(set)) return false;
  Change([&](CollectionMetaEntity& meta) {
    TryPaySet(set);  // an earlier version of the game paid only now
    meta.CompletedButNotSeenAnimationSetIds &= ~set.Bit();
  });
  return true;
}

// Called after the album was joined with that of the server, which has `serverCards`. If the server's album has
// replaced ours, sets that were completed only here can be won again.
void CollectionService::MarkSets(const std::map<int, int>& serverCards, bool isOvertaken) {
  const Paid paid(_meta->Id);
  const int64_t paidBefore = paid.Claims.Kept();
  if (isOvertaken) paid.Claims.Keep(0);
  for (SetId set(1); set.IsSound(); ++set.Number) {
    int missing = 0;
    for (int place = 1; place <= SetId::Cards; ++place) missing += !serverCards.contains(set.CardId(place));
    const int64_t bit = Paid::BitOf(set, CurrentPrestige());
    // An earlier version of the game paid the prize only with the celebration.
    const bool isOwed = (_meta->CompletedButNotSeenAnimationSetIds & set.Bit()) != 0 && (paidBefore & bit) == 0;
    // A set that is complete on the server was paid, and is not paid again if it becomes incomplete.
    if (missing == 0 && !isOwed) paid.Add(bit);
    if (!CollectionCardService::Instance().CheckAllCardsInSetOwned(set))
      _meta->CompletedButNotSeenAnimationSetIds &= ~set.Bit();
    else if (missing > 0)
      OnSetCompleted(set);
  }
}

bool CollectionService::IsStageWaiting() const {
  const CollectionState state = State();
  return (state == Playing || state == WaitingForFinish) &&
         !CollectionCardService::Instance().AreThereAnyMissingCards();
}
auto CollectionService::EndStage(bool isSeenArriving) -> std::optional<StageEnd> {
  // These sets are not celebrated any more, and an earlier version of the game may not have paid them.
  for (SetId set(1); set.IsSound(); ++set.Number) OnSetCompletedAnimationStarted(set);
  if (!IsStageWaiting()) return std::nullopt;
  const int stage = CurrentPrestige();
  const bool isFirst = stage == 0;
  StageEnd end{.Stage = stage, .BadgeId = CardLooks::BadgeId(stage), .Rewards = GetPrestigeRewardData(stage)};
  const auto mark = [&] {
    if (isFirst) {
      auto& cards = CollectionCardService::Instance();
      _meta->ZombieDuckCounter += cards.GetDuplicateCardDuckAmount();
      cards.RemoveAllCards();
      ForgetNewCards();
      ++_meta->PrestigeCounter;
      _news.IsFirstStageOver = true;
    } else {
      _meta->IsCollectionCompleted = true;
    }
    GameAnalytics::SendCollectionResult(isFirst ? 1 : 2, end.BadgeId);
    if (end.BadgeId != 0) ProfileService::Instance().TryUnlockBadge(end.BadgeId);
  };
  Change([&](auto&) {
    auto& claims = ClaimService::Instance();
    claims.ClaimRewards(end.Rewards, mark, {.Reason = ClaimReason{StageClaim}, .IsSeenArriving = isSeenArriving});
    end.HasFreePack = isFirst && IsPlaying();
    if (end.HasFreePack) claims.ClaimReward({InventoryType::Pack4, 1}, [] {}, {.Reason = ClaimReason{StageStartClaim}});
  });
  AppsFlyerService::Instance().SendEvent(
      {.Name = isFirst ? "collection_stage1_complete" : "collection_stage2_complete", .IsOnce = true});
  return end;
}
// The content that names a badge may come after the stage was over.
void CollectionService::GrantLateBadges() {
  if (!_meta) return;
  for (int stage = 0; stage < _meta->PrestigeCounter + int(_meta->IsCollectionCompleted); ++stage)
    if (const int badge = CardLooks::BadgeId(stage)) ProfileService::Instance().TryUnlockBadge(badge);
}

void CollectionService::FinishCurrentCollection() {
  if (!IsSurelyOver() || !_meta || _meta->IsFinished) return;
  EndStage(false);
  if (!_meta->IsCollectionCompleted) GameAnalytics::SendCollectionResult(CurrentPrestige() == 0 ? -1 : -2, -1);
  Change([&](CollectionMetaEntity& meta) {
    meta.IsFinished = true;
    CollectionCardService::Instance().RemoveAllCards();
  });
  ChooseSeason();
}
}  // namespace game
